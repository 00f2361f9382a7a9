/*
 * Counts the players struck down by the local player in one run and shows the number on a badge
 * that beats, tilts and fades. HandleRemoteDeath filters the deaths, raises the count and restarts
 * the animation; OnFrame then drives Show with the time since the last kill until the badge hides
 * itself at five seconds.
 */
#include "hud/HitCounterUI.h"

#include <cmath>
#include <numbers>

#include "engine/Chance.h"
#include "engine/Palette.h"
#include "engine/Widgets.h"
#include "protocol/Players.h"
#include "session/GameManager.h"

// Seconds since the last one struck down.
constexpr float fadeStartSeconds = 3, hideSeconds = 5;

// A name alone counts only where the server does not say which player it was: monsters can be called anything.
static bool KilledByMe(const PlayerDeathMessage& death) {
    const PlayerObject* me = GameManager::PlayerData();
    if (!me || me->username.empty()) return false;
    // If the server names a username, that settles it, even when the display name would match.
    if (death.killerUsername) return *death.killerUsername == me->username;
    return !death.killerName.empty() && death.killerName == me->DisplayNameOrUsername();
}

// From yellow over orange to red.
static Colour ColourOf(int count) {
    constexpr Colour lowColor = Colour::Hex(0xffd91a), midColor = Colour::Hex(0xff800d),
                     highColor = Colour::Hex(0xff1f1f);
    constexpr int redAtCount = 30;
    // 1 gives 0 and pure yellow, 30 gives 1 and red. 16 gives about 0.52, just past orange.
    const float way = float(count - 1) / (redAtCount - 1);
    return way < 0.5f ? Lerp(lowColor, midColor, 2 * way) : Lerp(midColor, highColor, 2 * way - 1);
}

// Beats twice, the second time less.
static float ScaleAt(float way) {
    struct Key {
        float at, scale;
    };
    constexpr Key keys[] = {{0, 1}, {0.22f, 1.6f}, {0.45f, 0.9f}, {0.72f, 1.3f}, {1, 1}};
    size_t next = 1;
    while (next + 1 < std::size(keys) && way > keys[next].at) ++next;
    const Key &from = keys[next - 1], &to = keys[next];
    // Eases within the stretch between two keys. At 0.335, halfway from 0.22 to 0.45, OutQuad
    // makes 0.75 of the half, and the scale is 1.075.
    return Lerp(from.scale, to.scale, Eased(Ease::OutQuad, Clamp01((way - from.at) / (to.at - from.at))));
}

void HitCounterUI::OnSingletonAwake() {
    constexpr float Size = 88;
    _panel = node.Get<Box>()->Layers({.width = Size, .height = Size, .name = "killStreak"});
    _panel->Image("fx/hit/1", {.at = At::Centre});
    _countText = _panel->Text(
        {.size = TextSize::Heading, .bold = true, .wraps = false, .outline = Palette::Ink, .at = At::Centre});
    _panel->Hide();
    Listen(NetworkEvents::OnPlayerRemoteDeath, &HitCounterUI::HandleRemoteDeath);
}

void HitCounterUI::HandleRemoteDeath(const PlayerDeathMessage& death) {
    constexpr float DuplicateWindow = 2;  // the same death told twice
    if (death.username.empty() || !KilledByMe(death)) return;
    if (death.username == _lastVictim && SinceLastKill() < DuplicateWindow) return;
    // An old run is closed only now, when the next kill comes: Count() already says 0 while _count
    // still holds the old number. OnHitReset thus precedes the OnHit of the new run.
    if (Count() == 0 && std::exchange(_count, 0) > 0) OnHitReset();
    ++_count;
    _lastKill = Clock::RealTime();
    _lastVictim = death.username;
    _tilt = Chance::Whole(0, 1) ? 1 : -1;
    _countText->Set(Literal(std::to_string(_count)));
    _countText->SetColour(ColourOf(_count));
    _panel->Show();
    Show(0);
    OnHit(_count);
}

void HitCounterUI::ResetHits() {
    // Asked before the fields are cleared, or it would always be false and no reset would be told.
    const bool wasLive = Count() > 0;
    _count = 0;
    _lastKill = -9999;
    _lastVictim.clear();
    _panel->Hide();
    if (wasLive) OnHitReset();
}

void HitCounterUI::OnFrame() {
    if (_panel->IsShown()) Show(float(SinceLastKill()));
}

void HitCounterUI::Show(float sinceLastKill) {
    constexpr float bumpDuration = 0.36f, shakeAngle = 10, FirstBeat = 0.45f;
    const float way = Clamp01(sinceLastKill / bumpDuration);
    _panel->scale = Vec2{1, 1} * ScaleAt(way);
    // Half a sine wave: out to 10 degrees and back to upright by 0.45 of the beat, about 0.16
    // seconds.
    _panel->rotation = _tilt * shakeAngle * std::sin(std::numbers::pi_v<float> * std::min(1.0f, way / FirstBeat));
    // Full until 3 seconds, half at 4, gone at 5, when the next line hides the panel and OnFrame
    // stops calling.
    _panel->opacity = 1 - Clamp01((sinceLastKill - fadeStartSeconds) / (hideSeconds - fadeStartSeconds));
    _panel->Show(sinceLastKill < hideSeconds);
}
