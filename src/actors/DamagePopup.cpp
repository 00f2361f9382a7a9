/*
 * Animates one floating number through a function that sets place, scale and opacity for the
 * seconds passed. Show, Refresh and Vanish each hand such a function to Play, which runs it to its
 * end and then switches the node off; that makes the popup free for another Show. The type stored
 * by Show picks the sign, colours and timing from a table, and Refresh goes on using it.
 */
#include "actors/DamagePopup.h"

#include <cmath>

#include "engine/Image.h"
#include "engine/Numbers.h"
#include "engine/Palette.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "ui/StatIconRegistry.h"

namespace {

constexpr int SORT_ORDER = 9999;  // above all figures, names and lightning

// Distances are world units, times seconds.
constexpr float START_SCALE = 0.3f, POP_UP_DUR = 0.08f, POP_SETTLE_DUR = 0.16f;
constexpr float RISE_BASE = 0.3f, STACK_GAP = 0.5f, RISE_DUR = 0.45f, DRIFT_X = 0.12f;
constexpr float EXIT_DUR = 0.28f, EXIT_RISE = 0.3f, EXIT_SCALE = 0.8f;
constexpr float VANISH_DUR = 0.15f, VANISH_RISE = 0.28f;
constexpr float MERGE_PUNCH_SCALE = 1.3f, MERGE_PUNCH_DUR = 0.18f;

struct Look {
    const char *sign, *icon;
    Colour top, bottom;  // of the digits
    float peak = 1.4f;   // how large it pops up
    float hold = 0.35f;  // how long it stands still
    float wobble = 0;    // degrees
    float size = 1;
};
constexpr Colour HealTop = Colour::Hex(0xe6ffc7), HealBottom = Colour::Hex(0x5cf26b);
// Indexed by DamagePopupType, so the rows must stand in the order of that enum; a new type needs
// its row at the same place.
constexpr Look Looks[] = {
    {"-", "Damage", Colour::Hex(0xffb88c), Colour::Hex(0xf5291f)},
    {"-", "Critical", Colour::Hex(0xfffa8c), Colour::Hex(0xff6b0a), 2, 0.6f, 14, 1.35f},
    {"-", "Counter", Colour::Hex(0xb8f0ff), Colour::Hex(0x3385ff)},
    {"+", "Healing", HealTop, HealBottom},
    {"+", "Healing", HealTop, HealBottom},
    {"-", "Poison", Colour::Hex(0xe6b3ff), Colour::Hex(0x8533db)},
};

// How far something has come that begins at one moment and takes a while.
float Way(float seconds, float from, float duration) { return Clamp01((seconds - from) / duration); }

// Ordinary damage grows from 0.3 to 1.4 in 0.08 seconds and has settled at 1 after 0.24. Both
// parts meet at the peak, so there is no jump between them.
float PoppedUp(float seconds, float peak) {
    if (seconds < POP_UP_DUR) return Lerp(START_SCALE, peak, Eased(Ease::OutQuad, seconds / POP_UP_DUR));
    return Lerp(peak, 1, Eased(Ease::OutBack, Way(seconds, POP_UP_DUR, POP_SETTLE_DUR)));
}

// Swings to both sides, less and less.
float Wobbled(float seconds, float degrees) {
    constexpr float Duration = 0.4f, Swings = 5, Pi = 3.14159265f;
    const float way = Way(seconds, 0, Duration);
    // The factor 1 - way reaches zero after 0.4 seconds, so the number ends upright.
    return degrees * (1 - way) * std::sin(way * Swings * 2 * Pi);
}

}  // namespace

void DamagePopup::OnCreate() {
    WorldCanvas::OnCreate();
    besideGroup = true;
    order = SORT_ORDER;
    auto& line = Content().Row({.gap = 4});
    _icon = line.Image("");
    _number = line.Text({.size = TextSize::Heading,
                         .bold = true,
                         .wraps = false,
                         .outline = Palette::Ink,
                         .letterSpacing = UnitsPerPixel});
    // Switched off means free: it must not count as active before its first Show.
    node.SetActive(false);
}

void DamagePopup::Show(float value, DamagePopupType type, int slot, float jitterX) {
    const Look& look = Looks[size_t(type)];
    // Has to be set before Write and Play, because Write and Leave look up sign and size by it.
    _type = type;
    _isVanishing = false;
    const Sprite* icon = StatIconRegistry::GetSmall(look.icon);
    _icon->Set(icon);
    _icon->Show(icon);
    _number->SetColours(look.top, look.bottom);
    Write(value);
    node.SetActive(true);

    // Slot 2 rises to 0.3 + 0.5 * 2 = 1.3 units. The drift leads further to the side on which the
    // number already stands.
    const float top = RISE_BASE + STACK_GAP * float(slot), drift = jitterX < 0 ? -DRIFT_X : DRIFT_X;
    // Ordinary damage begins to leave after 0.45 + 0.35 = 0.8 seconds and is gone after 1.08.
    const float leaves = RISE_DUR + look.hold;
    Play(leaves + EXIT_DUR, [=, this](float seconds) {
        const float risen = Way(seconds, 0, RISE_DUR);
        const Vec2 place{jitterX + drift * Eased(Ease::OutSine, risen), top * Eased(Ease::OutCubic, risen)};
        Leave(place, PoppedUp(seconds, look.peak), Way(seconds, leaves, EXIT_DUR));
        // Set even where the wobble is zero: a critical number that was made to vanish early may
        // have left its tilt on this popup.
        Content().rotation = Wobbled(seconds, look.wobble);
    });
}

void DamagePopup::Refresh(float newTotal) {
    Write(newTotal);
    const float leaves = MERGE_PUNCH_DUR + Looks[size_t(_type)].hold;
    // The place is taken once, so a heal that was still rising stops at this height. Each refresh
    // starts the time anew, 0.81 seconds for a heal, and brings one that was already fading back
    // to full opacity.
    Play(leaves + EXIT_DUR, [=, this, place = node.LocalPosition()](float seconds) {
        const float settled = Eased(Ease::OutBack, Way(seconds, 0, MERGE_PUNCH_DUR));
        Leave(place, Lerp(MERGE_PUNCH_SCALE, 1, settled), Way(seconds, leaves, EXIT_DUR));
    });
}

// One that vanishes already goes on: under blow after blow it would never be gone.
void DamagePopup::Vanish() {
    if (_isVanishing) return;
    _isVanishing = true;
    // Starts from the present place and opacity, so that a number caught while rising or fading
    // does not jump.
    Play(VANISH_DUR, [this, place = node.LocalPosition(), opacity = Content().opacity](float seconds) {
        const float way = seconds / VANISH_DUR;
        node.SetLocalPosition(place + Vec2{0, VANISH_RISE * Eased(Ease::OutQuad, way)});
        Content().opacity = opacity * (1 - Eased(Ease::InQuad, way));
    });
}

void DamagePopup::Write(float value) {
    _number->Set(Literal(Looks[size_t(_type)].sign + std::to_string(Rounded(value))));
}

void DamagePopup::Play(float seconds, std::function<void(float)> motion) {
    // Applied at once, or a reused popup could show for a moment with the place and opacity of its
    // last number.
    motion(0);
    auto show = [this, seconds, motion = std::move(motion)](float way) {
        motion(way * seconds);
        // From here on IsActive is false, and the stack may hand this popup out again.
        if (way == 1) node.SetActive(false);
    };
    Animate(*this, seconds, std::move(show), {.ease = Ease::Linear}, this);
}

void DamagePopup::Leave(Vec2 from, float scale, float way) {
    const float gone = Eased(Ease::InQuad, way);
    node.SetLocalPosition(from + Vec2{0, EXIT_RISE * gone});
    Content().scale = Vec2{1, 1} * Looks[size_t(_type)].size * Lerp(scale, EXIT_SCALE, gone);
    Content().opacity = 1 - gone;
}
