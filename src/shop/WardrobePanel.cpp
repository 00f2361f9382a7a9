/*
 * Builds the wardrobe window: a head with the avatar and the green diamonds, and below it two
 * tabs, skins and outfits. Each tab's page is a box with its own controller, and only the skins'
 * one is kept, because each opening resets it. The balance is drawn on opening and again whenever
 * the currency event fires.
 */
#include "shop/WardrobePanel.h"

#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "hud/AvatarView.h"
#include "items/LootDispatcher.h"
#include "items/PlayerCurrencyManager.h"
#include "shop/OutfitInventoryController.h"
#include "shop/SkinInventoryController.h"

void WardrobePanel::OnBuild() {
    auto& box = Window(*this, "ui.wardrobe.title", {.width = 1040, .name = "wardrobePanel"});
    auto& head = box.Row({.gap = 16});
    head.Layers({.frame = "ui/avatar", .padding = All(12), .width = 136, .height = 136, .name = "ownAvatar"})
        .Add<AvatarView>({.at = At::Everywhere, .margin = All(12)})
        .SetBindToLocalPlayer();
    head.Text("ui.wardrobe.avatar", {.lines = 2, .width = Fill});
    auto& balance = head.Row({.frame = "ui/strip", .gap = 12, .width = Fit});
    balance.Image("Icons/Inline/green_diamond");
    _balance = balance.Text({.width = Fit, .name = "balance"});
    LootDispatcher::RegisterDynamicTarget("green_diamond", balance);

    _tabs = box.Tabs({"ui.wardrobe.skins", "ui.wardrobe.outfits"});
    constexpr float Height = 1300;  // of both, or the window would jump
    auto& skins = box.Column({.height = Height});
    auto& outfits = box.Column({.height = Height});
    _skins = skins.node.Add<SkinInventoryController>();
    outfits.node.Add<OutfitInventoryController>();
    _tabs->Shows(0, skins);
    _tabs->Shows(1, outfits);
}

void WardrobePanel::OnEnable() {
    Listen(PlayerCurrencyManager::OnCurrencyChanged, &WardrobePanel::UpdateBalance);
    // The event tells only of changes, so the present balance is drawn once by hand.
    UpdateBalance();
    // This forgets the ids alone; the controller's own Refresh draws the emptied places.
    _skins->ResetGrid();
    _tabs->SelectSilently(0);
}

void WardrobePanel::UpdateBalance() {
    _balance->Set(Literal(Grouped(PlayerCurrencyManager::Balance(CurrencyType::green_diamond))));
}
