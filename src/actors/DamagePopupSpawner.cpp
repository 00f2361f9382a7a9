#include "actors/DamagePopupSpawner.h"

#include "actors/GamePlayerManager.h"
#include "engine/Chance.h"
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

// Pops up, rises, stands for a moment, rises on and fades.
class DamagePopup : public WorldCanvas {
public:
    DamagePopup(std::string text, const Style& style, Vec2 way) : _text(std::move(text)), _style(style), _way(way) {}

    // A newer number takes its place.
    void Vanish() { _age = std::max(_age, RiseSeconds + HoldSeconds); }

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
        constexpr float ExitSeconds = 0.28f, ExitRise = 0.3f;
        _age += Clock::Delta();
        const float leaving = Clamp01((_age - RiseSeconds - HoldSeconds) / ExitSeconds);
        if (leaving == 1) return Destroy(node);
        node.SetPosition(_start + _way * Eased(Ease::OutCubic, Clamp01(_age / RiseSeconds)) +
                         Vec2{0, ExitRise * Eased(Ease::InQuad, leaving)});
        Content().opacity = 1 - Eased(Ease::InQuad, leaving);
    }

private:
    static constexpr float RiseSeconds = 0.45f, HoldSeconds = 0.35f;

    const std::string _text;
    const Style& _style;
    const Vec2 _way;
    Vec2 _start;
    float _age = 0;
};

// The numbers over one unit. Those of one moment stand one above the other; the next blow sweeps them away.
class DamagePopupStack : public Component {
public:
    static DamagePopupStack& GetOrCreate(PlayerBase& unit) {
        const auto stack = unit.node.Get<DamagePopupStack>();
        return stack ? *stack : unit.node.Add<DamagePopupStack>();
    }

    void Show(Vec2 anchor, std::string text, const Style& style) {
        constexpr float HIT_JITTER_X = 0.22f, RISE_BASE = 0.3f, STACK_GAP = 0.5f;
        if (Clock::Frame() != _frame) {
            for (auto& popup : _popups)
                if (popup) popup->Vanish();
            _popups.clear();
            _jitter = Chance::Between(-HIT_JITTER_X, HIT_JITTER_X);
            _frame = Clock::Frame();
        }
        constexpr size_t MostAtOnce = 12;  // as high as the screen
        if (_popups.size() >= MostAtOnce) return;
        Node& place = node.Parent()->AddChild("DamagePopup");
        place.SetPosition(anchor + Vec2{_jitter, 0});
        const float rise = RISE_BASE + STACK_GAP * float(_popups.size());
        _popups.push_back(place.Add<DamagePopup>(std::move(text), style, Vec2{&style == &Heal ? 0 : Aside(), rise}));
    }

private:
    // Blows over a foe at the player's side fly outwards, so that the player's own name and health stay free.
    float Aside() const {
        constexpr float Close = 2, Column = 1.3f;  // world units from the player
        const auto players = GamePlayerManager::Instance;
        const Node* player = players ? players->LocalPlayerTransform() : nullptr;
        if (!player || player == &node) return 0;
        const Vec2 way = node.Position() - player->Position();
        if (way.Length() > Close || std::abs(way.x) > Column) return 0;
        return (way.x < 0 ? -Column : Column) - way.x;
    }

    std::vector<Ref<DamagePopup>> _popups;
    uint64_t _frame = 0;
    float _jitter = 0;
};

void Show(PlayerBase* target, float amount, const Style& style) {
    const int shown = Rounded(amount);
    if (!target || shown < 1) return;
    DamagePopupStack::GetOrCreate(*target).Show(target->PopupAnchor(), style.sign + std::to_string(shown), style);
}

}  // namespace

void DamagePopupSpawner::ShowDamage(PlayerBase* target, float damage, bool isCrit) {
    Show(target, damage, isCrit ? Crit : Damage);
}
void DamagePopupSpawner::ShowReflect(PlayerBase* target, float damage) { Show(target, damage, Reflect); }
void DamagePopupSpawner::ShowLifesteal(PlayerBase* target, float heal) { Show(target, heal, Heal); }
void DamagePopupSpawner::ShowHeal(PlayerBase* target, float heal) { Show(target, heal, Heal); }
