#include "actors/DamagePopupSpawner.h"

#include "actors/Chance.h"
#include "engine/Clock.h"
#include "engine/Numbers.h"
#include "engine/Palette.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "ui/YSorter.h"

namespace {

struct Style {
    const char* sign;
    Colour top, bottom;  // of the digits
};
constexpr Style Damage{"-", Colour::Hex(0xffb88c), Colour::Hex(0xf5291f)};
constexpr Style Crit{"-", Colour::Hex(0xfffa8c), Colour::Hex(0xff6b0a)};
constexpr Style Reflect{"-", Colour::Hex(0xb8f0ff), Colour::Hex(0x3385ff)};
constexpr Style Heal{"+", Colour::Hex(0xe6ffc7), Colour::Hex(0x5cf26b)};

// Rises, stands for a moment, rises on and fades.
class DamagePopup : public WorldCanvas {
public:
    DamagePopup(std::string text, const Style& style) : _text(std::move(text)), _style(style) {}

    void OnCreate() override {
        WorldCanvas::OnCreate();
        order = YSorter::ORDER_MAX + 2;
        Content().Text(Literal(_text), {.colour = _style.top,
                                        .lowerColour = _style.bottom,
                                        .size = TextSize::Heading,
                                        .bold = true,
                                        .wraps = false,
                                        .outline = Palette::Ink});
        _start = node.Position();
    }
    void OnFrame() override {
        constexpr float RiseSeconds = 0.45f, HoldSeconds = 0.35f, ExitSeconds = 0.28f;
        constexpr float Rise = 0.5f, ExitRise = 0.3f;
        _age += Clock::Delta();
        const float leaving = Clamp01((_age - RiseSeconds - HoldSeconds) / ExitSeconds);
        if (leaving == 1) return Destroy(node);
        const float height = Rise * Eased(Ease::OutCubic, Clamp01(_age / RiseSeconds));
        node.SetPosition(_start + Vec2{0, height + ExitRise * Eased(Ease::InQuad, leaving)});
        Content().opacity = 1 - Eased(Ease::InQuad, leaving);
    }

private:
    const std::string _text;
    const Style& _style;
    Vec2 _start;
    float _age = 0;
};

void Show(PlayerBase* target, float amount, const Style& style) {
    const int shown = Rounded(amount);
    if (!target || shown < 1) return;
    Node& node = target->node.Parent()->AddChild("DamagePopup");
    constexpr float Spread = 0.22f;  // so that quick blows can be told apart
    node.SetPosition(target->PopupAnchor() + Vec2{Chance::Between(-Spread, Spread), 0});
    node.Add<DamagePopup>(style.sign + std::to_string(shown), style);
}

}  // namespace

void DamagePopupSpawner::ShowDamage(PlayerBase* target, float damage, bool isCrit) {
    Show(target, damage, isCrit ? Crit : Damage);
}
void DamagePopupSpawner::ShowReflect(PlayerBase* target, float damage) { Show(target, damage, Reflect); }
void DamagePopupSpawner::ShowLifesteal(PlayerBase* target, float heal) { Show(target, heal, Heal); }
void DamagePopupSpawner::ShowHeal(PlayerBase* target, float heal) { Show(target, heal, Heal); }
