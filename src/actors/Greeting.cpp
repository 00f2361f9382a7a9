#include "actors/Greeting.h"

#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "actors/PlayerBase.h"
#include "actors/PlayerChatBubble.h"
#include "actors/ProximityButtons.h"
#include "actors/WorldPress.h"
#include "engine/Clock.h"
#include "engine/Widgets.h"
#include "ui/CanvasOrder.h"
#include "ui/MainHudElement.h"

void Greeting::Say() {
    constexpr double Seconds = 8;
    if (!_bubble) Build();
    if (!_bubble->IsShown()) {
        _aside.reset();
        _rise.reset();
        _gaveWay = false;
    }
    OnSaid();
    _bubble->Show();
    Place();
    Later("hush", Seconds, [this] { _bubble->Hide(); });
}

void Greeting::Hush() {
    constexpr double Seconds = 1;  // who only brushes past sees no flash
    if (_bubble && _bubble->IsShown()) Later("hush", Seconds, [this] { _bubble->Hide(); });
}

// It lies on the screen, where nothing covers it, and gives way to panels like the rest of the HUD.
void Greeting::Build() {
    constexpr float Width = 460, TailBelow = 24;
    constexpr At AtItsFoot{{0, 0}, {0, 0}, {0.5f, 1}};
    Canvas& canvas = node.AddChild("Greeting").Add<Canvas>(CanvasOrder::Speech);
    canvas.node.Add<MainHudElement>();
    canvas.catches = false;
    _bubble = canvas.Column({.frame = "ui/bubble", .gap = 4, .at = AtItsFoot, .width = Width, .name = _words});
    _bubble->Text(_name, {.colour = Palette::DarkGold});
    _bubble->Text(_words);
    _tail = _bubble->Image("ui/bubble_tail", {.at = At::Bottom, .margin = {.bottom = -TailBelow}});
    Listen(OnSaid, [this] { _bubble->Hide(); });  // one speaks at a time
    Listen(PlayerChatBubble::OnSaid, [this](const PlayerBase& speaker) {
        if (&speaker == GamePlayerManager::LocalPlayer()) _bubble->Hide();  // it would cover his words
    });
}

void Greeting::OnFrame() {
    if (Pointer::BeganThisFrame() && IsTapped()) Say();
    if (_bubble && _bubble->IsShown()) Place();
}

bool Greeting::IsTapped() const {
    const Rect figure = node.Get<PlayerBase>()->UnitRoot().VisibleBounds();
    return !IsPointerOverRealUI() && figure.Contains(Canvas::ToWorld(Pointer::Position()));
}

// Over its speaker and below the HUD's corners, but a little aside where it would lie on the player, and above his name
// where that isn't enough; its tail stays. When the player passes, it glides to the other side. From a neighbour's
// buttons it rises as high as it can. A low screen has no room there: the words stand in the middle above the quick
// bar.
void Greeting::Place() {
    constexpr float Low = 2200, AboveQuickBar = 180, BesideTalk = 16;
    const Vec2 screen = Canvas::ScreenSize();
    if (screen.y < Low) {
        _tail->Hide();
        _bubble->offset = {screen.x / 2 + BesideTalk, screen.y - AboveQuickBar};
        return;
    }
    const auto glide = [step = 1600 * Clock::Delta()](std::optional<float>& at, float to) {
        at = at ? *at + std::clamp(to - *at, -step, step) : to;
        return *at;
    };
    constexpr float AboveName = 0.25f;  // world units
    // Of the screen: kept free beside the player's name, at the bubble's corners, at the edge, and for the menu's
    // button on the right.
    constexpr float Gap = 16, Corner = 40, Edge = 16, Menu = 128;
    const auto over = [](const PlayerBase& unit) { return Canvas::FromWorld(unit.PopupAnchor() + Vec2{0, AboveName}); };
    const Vec2 speaker = over(*node.Get<PlayerBase>());
    const PlayerBase* player = GamePlayerManager::LocalPlayer();
    const Vec2 listener = player ? over(*player) : speaker;
    const float half = _bubble->Size().x / 2, most = half - Corner;
    const float apart = player ? half + player->GetOverhead()->Names().Size().x / 2 + Gap : 0;
    const float x =
        listener.x > speaker.x ? std::min(speaker.x, listener.x - apart) : std::max(speaker.x, listener.x + apart);
    const float aside = glide(_aside, std::clamp(x - speaker.x, -most, most));
    const float least = half + Edge;
    const float shownAt = std::clamp(std::clamp(speaker.x + aside, least, std::max(least, screen.x - half - Menu)),
                                     speaker.x - most, speaker.x + most);  // it leaves the screen with its speaker

    constexpr float MostRise = 240, BelowCorners = 428;  // of the HUD, whose row of bosses is mostly empty
    const bool isOnName = std::abs(listener.x - shownAt) < apart - 1;
    const float rise = glide(_rise, isOnName ? std::clamp(speaker.y - listener.y, 0.0f, MostRise) : 0);
    const float highest = BelowCorners + _bubble->Size().y;
    _bubble->offset = {shownAt, std::max(speaker.y - rise, highest)};
    _tail->offset.x = speaker.x - shownAt;
    _gaveWay = _gaveWay || ProximityButtons::LieIn(_bubble->ScreenArea());
    if (_gaveWay) _bubble->offset.y = highest;
    _tail->Show(!_gaveWay);
}
