#include "actors/ProximityButtons.h"

#include <algorithm>

#include "actors/GamePlayerManager.h"
#include "engine/Widgets.h"
#include "ui/CanvasOrder.h"
#include "ui/MainHudElement.h"
#include "ui/PanelDirectory.h"

ProximityButtons::ProximityButtons(const std::vector<std::string>& panels) {
    std::ranges::copy_if(panels, std::back_inserter(_offers), &PanelDirectory::Has);
}

void ProximityButtons::Build() {
    constexpr int InARow = 2;
    constexpr At AtItsHead{{0, 0}, {0, 0}, {0.5f, 0}};
    Canvas& canvas = node.AddChild("Buttons").Add<Canvas>(CanvasOrder::Villagers);
    canvas.node.Add<MainHudElement>();
    _buttons =
        canvas.Grid({.columns = std::min(InARow, int(_offers.size())), .gap = 12, .at = AtItsHead, .width = Fit});
    for (const std::string& panel : _offers)
        _buttons->Button("npc.opens." + panel, [panel] { PanelDirectory::Open(panel); },
                         {.commits = false, .name = "talk-" + panel});
}

void ProximityButtons::Show(bool shown) {
    if (shown && !_buttons && !_offers.empty()) Build();
    if (!_buttons) return;
    _buttons->Show(shown);
    OnFrame();  // they have their place from the first moment on
}

bool ProximityButtons::LieIn(const Rect& onScreen) {
    return std::ranges::any_of(_all, [&](const ProximityButtons* one) {
        return one->IsShown() && one->_buttons->ScreenArea().Overlaps(onScreen);
    });
}

bool ProximityButtons::IsShown() const { return _buttons && _buttons->IsShown(); }

// As they will lie in this frame, with a gap.
Rect ProximityButtons::Area() const {
    constexpr float Gap = 12;
    const Vec2 size = _buttons->Size();
    return {_buttons->offset.x - size.x / 2, _buttons->offset.y, size.x, size.y + Gap};
}

// They cover neither of the two, nor a neighbour's. They stand still while a finger is on one: who walks would lose it.
void ProximityButtons::OnFrame() {
    constexpr float BelowFeet = 0.2f;  // in world units
    constexpr float Beside = 140;      // what the HUD has at both edges
    const auto isPressed = [](const std::unique_ptr<Node>& button) { return button->Get<Button>()->IsPressed(); };
    if (!IsShown() || std::ranges::any_of(_buttons->node.Children(), isPressed)) return;
    const float middle = Canvas::ScreenSize().x / 2;
    const float way = std::max(0.0f, middle - Beside - _buttons->Size().x / 2);
    Vec2 feet = node.Position();
    if (const Node* player = GamePlayerManager::LocalPlayerTransform()) feet.y = std::min(feet.y, player->Position().y);
    feet = Canvas::FromWorld(feet - Vec2{0, BelowFeet});
    feet.x = std::clamp(feet.x, middle - way, middle + way);
    _buttons->offset = feet;
    for (const ProximityButtons* other : _all) {
        if (other == this) break;
        if (other->IsShown() && other->Area().Overlaps(Area())) _buttons->offset.y = other->Area().Bottom();
    }
}
