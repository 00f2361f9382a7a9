/*
 * Puts the HUD together: the canvas, its fixed places, the components that live in them, the
 * buttons that open panels, and the menu button. The places are built first, because the steps
 * after that fetch their boxes from HudPlaces::In(). The joystick is made last and handed back to
 * the caller.
 */
#include "hud/HudScene.h"

#include "engine/Widgets.h"
#include "hud/BossRows.h"
#include "hud/ExtendViewController.h"
#include "hud/HitCounterUI.h"
#include "hud/HudPlaces.h"
#include "hud/HudProgress.h"
#include "hud/MainHudAutoHide.h"
#include "hud/MenuButtonDragger.h"
#include "hud/MenuManager.h"
#include "hud/PlayerCurrencyUI.h"
#include "hud/PlayerPanel.h"
#include "hud/QuestPointUI.h"
#include "hud/StarterGoals.h"
#include "hud/UIManager.h"
#include "items/LootDispatcher.h"
#include "ui/CanvasOrder.h"
#include "ui/MainHudElement.h"
#include "ui/PanelDirectory.h"

// The name of the panel serves twice: as the button's name and as the key with which a click opens
// the panel. Only the pointer is captured, so the text has to outlive the button, as the literals
// passed here do.
static Button& AddPanelButton(HudPlace place, const char* panel, const char* icon, ButtonOptions look) {
    look.name = panel;
    // While it is away its spot stays free, or another button would come under the finger.
    Box& spot = HudPlaces::In(place).Layers({.width = look.width, .height = look.height});
    auto& button = spot.Button([panel] { PanelDirectory::Open(panel); }, look);
    button.Image(icon);
    return button;
}

static void AddPanelButtons(UIManager& manager) {
    const ButtonOptions square{.frame = "ui/avatar", .width = 120, .height = 104};
    AddPanelButton(HudPlace::Services, "quests", "Icons/Menu/quest", square).node.Add<QuestPointUI>();
    manager.RegisterShopButton(&AddPanelButton(HudPlace::Services, "shop", "Icons/Menu/shop", square).node);

    const ButtonOptions round{.frame = "ui/round", .width = 136, .height = 136};
    Button& mounts = AddPanelButton(HudPlace::Bags, "mounts", "Icons/Menu/mount", round);
    Button& inventory = AddPanelButton(HudPlace::Bags, "inventory", "Icons/Menu/inventory", round);
    manager.RegisterInventoryButtons(&inventory.node, &mounts.node);
    manager.RegisterSlots(HudPlaces::In(HudPlace::WornLeft).node, HudPlaces::In(HudPlace::WornRight).node);
    // Loot of the type "mount" gets the mounts button as its target and the inventory button is
    // the default. Both calls are static and run before BuildHud() adds the LootDispatcher
    // component.
    LootDispatcher::RegisterDynamicTarget("mount", mounts);
    LootDispatcher::SetDefaultTarget(inventory);
}

// The menu fades its button by itself, and panels the layer on which it can be dragged.
static void AddMenuButton(Canvas& hud) {
    Box& layer = hud.Add<Box>({.at = At::Everywhere}, Box::Flow::Screen);
    layer.node.Add<MainHudElement>();
    auto& button = layer.PictureButton("ui/round", {}, {.name = "menu"});
    // The handler is stored in the button it refers to, so the reference lasts as long as the
    // handler. The menu learns its button before it opens, as it is the menu that fades it. A
    // MenuManager must be in the directory by the time of the click, for the result is used
    // unchecked.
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
    HudPlaces::Build(hud);
    HudPlaces::In(HudPlace::Player).node.Add<PlayerPanel>();
    HudPlaces::In(HudPlace::Goals).node.Add<StarterGoals>();
    HudPlaces::In(HudPlace::Effects).node.Add<ExtendViewController>();
    HudPlaces::In(HudPlace::Bosses).node.Add<BossRows>();
    HudPlaces::In(HudPlace::Money).node.Add<PlayerCurrencyUI>();
    HudPlaces::In(HudPlace::Progress).node.Add<HudProgress>();
    HudPlaces::In(HudPlace::KillStreak).node.Add<HitCounterUI>();
    AddPanelButtons(hud.node.Add<UIManager>());
    AddMenuButton(hud);
    hud.node.Add<MainHudAutoHide>();
    scene.AddChild("LootOverlay").Add<LootDispatcher>();
    return HudPlaces::In(HudPlace::Joystick).Joystick();
}
