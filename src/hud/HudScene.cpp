#include "hud/HudScene.h"

#include "engine/Widgets.h"
#include "hud/MainHudAutoHide.h"
#include "hud/MenuButtonDragger.h"
#include "hud/MenuManager.h"
#include "hud/PlayerCurrencyUI.h"
#include "hud/PlayerPanel.h"
#include "hud/UIManager.h"
#include "items/LootDispatcher.h"
#include "ui/CanvasOrder.h"
#include "ui/MainHudElement.h"
#include "ui/PanelDirectory.h"

static constexpr float Edge = 24;  // of the screen, kept free

// All that gives way to the same panels.
static Box& AddLayer(Canvas& hud, bool hideWithBag) {
    Box& layer = hud.Add<Box>({.at = At::Everywhere, .name = "layer"}, Box::Flow::Screen);
    layer.node.Add<MainHudElement>(hideWithBag);
    return layer;
}

// Null when there is no such panel.
static Node* AddPanelButton(Box& column, const std::string& panel) {
    if (!PanelDirectory::Has(panel)) return nullptr;
    auto& button = column.PictureButton("ui/round", [panel] { PanelDirectory::Open(panel); }, {.name = panel});
    button.Image("Icons/Menu/" + panel);
    return &button.node;
}

// What belongs under the right thumb.
static void AddPanelButtons(Box& screen, UIManager& manager) {
    auto& column =
        screen.Column({.gap = 24, .at = At::BottomRight, .width = Fit, .margin = {.right = Edge, .bottom = 160}});
    manager.RegisterShopButton(AddPanelButton(column, "shop"));
    Node* mounts = AddPanelButton(column, "mounts");
    manager.RegisterInventoryButtons(AddPanelButton(column, "inventory"), mounts);
}

static void AddMenuButton(Box& screen) {
    auto& button = screen.PictureButton("ui/round", {}, {.name = "menu"});
    button.onClick = [&button] {
        MenuManager* menu = PanelDirectory::Get<MenuManager>();
        menu->openMenuButton = button;
        menu->Open();
    };
    button.Image("Icons/Menu/menu");
    button.node.Add<MenuButtonDragger>();
}

Joystick& BuildHud(Node& scene) {
    Canvas& hud = scene.AddChild("Hud").Add<Canvas>(CanvasOrder::Hud);

    Box& state = AddLayer(hud, false);
    state.Column({.at = At::TopLeft, .width = 532, .margin = {.left = Edge, .top = 2 * Edge}}).node.Add<PlayerPanel>();
    state
        .Column({.gap = 12,
                 .align = Align::Right,
                 .at = At::TopRight,
                 .width = 400,
                 .margin = {.top = 2 * Edge, .right = Edge}})
        .node.Add<PlayerCurrencyUI>();

    scene.AddChild("LootOverlay").Add<LootDispatcher>();

    Box& controls = AddLayer(hud, true);
    AddPanelButtons(controls, hud.node.Add<UIManager>());
    hud.node.Add<MainHudAutoHide>();
    AddMenuButton(controls);
    return controls.Joystick({.at = At::BottomLeft, .margin = {.left = 60, .bottom = 180}});
}
