// What a player wears, as the player and as others see it, and the dialog before something is sold.

#include <gtest/gtest.h>

#include "actors/RemotePlayer.h"
#include "engine/App.h"
#include "engine/Widgets.h"
#include "hud/InfoPanel.h"
#include "hud/OutfitPreviewCharacter.h"
#include "hud/RemoteInfoPanel.h"
#include "items/InventoryController.h"
#include "items/ItemScene.h"
#include "items/SellConfirmDialog.h"
#include "items/StatRowUI.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "protocol/Players.h"
#include "session/GameManager.h"
#include "ui/L10n.h"

namespace {

// Worn makes an equipped, owned piece whose id is its type, and the tests put such pieces on the
// player, on a stranger and on a preview figure. Panels are then pressed by element name and their
// texts read back in order, which shows both what is told and what is held back. All pieces share
// the outfit "knight", so the number worn decides which set bonuses are active. The sale dialog is
// tested apart from the pieces, through the quantity it hands to its callback.
PlayerItem Worn(const char* type, std::vector<Stat> stats, std::vector<Stat> bonus = {}, int activeSet = 0) {
    PlayerItem item;
    item.id = item.itemType = type;
    item.isEquipped = item.owned = true;
    item.stats = std::move(stats);
    item.evoStats = std::move(bonus);
    item.activeSet = activeSet;
    item.outfitId = "knight";
    return item;
}

struct Character : testing::Test {
    App app;
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();

    Character() {
        BuildItems(canvas.node);
        L10n::LoadLanguage("en");
        PlayerObject player;
        player.username = "ann";
        // The clan name is what StrangersKeepTheirSecrets compares with.
        player.clanName = "Alpha";
        GameManager::SetPlayerData(player);
    }
    static void Press(std::string_view name) { Canvas::Find(name)->node.GetAbove<Button>()->Click(); }
    // Each text ends in "|", so order and borders can be checked in one string. A missing element
    // gives an empty string, the same as one without texts.
    static std::string TextsIn(std::string_view name) {
        std::string texts;
        if (Element* element = Canvas::Find(name))
            element->node.Each<Text>([&](Text& text) { texts += text.ShownText() + "|"; }, true);
        return texts;
    }
};

TEST_F(Character, APieceShowsItsLinesInTheirOrder) {
    InfoPanel& panel = canvas.node.AddChild("character", false).Add<InfoPanel>();
    // The weapon's Speed of 0 gets no line, and neither piece lists its bonus among its own stats.
    NetworkEvents::OnLoadPlayerItem(
        {Worn("weapon", {{"Damage", 48}, {"Speed", 0}, {"Critical", 50}}, {{"Armor", 3}}, 2),
         Worn("helmet", {{"Armor", 7}}, {{"Health", 12}}, 3)});
    panel.Open();
    // Goes back and forth several times, since lines left over from the piece before would pile
    // up.
    for (int i = 0; i < 3; ++i) {
        Press("weapon");
        EXPECT_EQ(TextsIn("pieceStats"), "Damage|48|Critical|50|");  // no chance: that comes of the total
        Press("helmet");
        EXPECT_EQ(TextsIn("pieceStats"), "Armour|7|");
    }
    // Loot that comes in takes nothing away from a reader.
    PlayerItem rope;
    rope.id = rope.itemType = "rope";
    InventoryController::Instance->AddItemToInventory(rope);
    EXPECT_EQ(TextsIn("pieceStats"), "Armour|7|");
    panel.Close();
    panel.Open();
    EXPECT_EQ(TextsIn("pieceStats"), "") << "it begins anew";
    const auto bonus = [](const char* slot) {
        return Canvas::Find(slot)->node.Parent()->GetBelow<Text>(true)->GetColour();
    };
    // Two pieces of the outfit are worn: enough for the weapon's bonus, which needs two, but not
    // for the helmet's, which needs three.
    EXPECT_EQ(bonus("weapon"), StatRowUI::ColorActivated);
    EXPECT_EQ(bonus("helmet"), StatRowUI::ColorDeactivated) << "its set needs a third piece";
}

TEST_F(Character, APreviewShowsNothingOfTheOneBefore) {
    Sprites::Load("assets/sprites");
    auto& preview = canvas.Add<OutfitPreviewCharacter>({});
    const PlayerBase& figure = *preview.node.GetBelow<PlayerBase>();
    // Gives each sprite with its evolved number, so "weapon1" is a weapon with evolved 1.
    const auto wears = [&] {
        std::string all;
        for (auto& item : figure.EquippedSprites()) all += item.textureName + std::to_string(item.evolved) + " ";
        return all + (figure.IsMounted() ? "and rides" : "");
    };
    PlayerMount horse;
    // The mount is optional and must be created before its type can be set.
    horse.mount.emplace().type = "horse";
    horse.isEquipped = true;
    preview.ShowPlayer("bob", {Worn("helmet", {}), Worn("cloak", {})}, {horse});
    EXPECT_EQ(wears(), "helmet0 cloak0 and rides");
    // Helmet, cloak and horse of the first player must all go, not only the slots that the second
    // one fills.
    preview.ShowPlayer("eve", {Worn("boots", {})}, {});
    EXPECT_EQ(wears(), "boots0 ");

    preview.PreviewItem("boots", 2);
    preview.PreviewItem("weapon", 1);
    // Takes off the previewed boots without bringing back the "boots0" they replaced.
    preview.RemoveItem("boots");
    EXPECT_EQ(wears(), "weapon1 ");
    preview.ResetAllItems();
    EXPECT_EQ(wears(), "");
    Sprites::Unload();
}

TEST_F(Character, StrangersKeepTheirSecrets) {
    PlayerObject other;
    other.username = "bob";
    // Differs from ann's "Alpha" only in case, which already makes bob a stranger.
    other.clanName = "alpha";
    other.atk = 20;
    other.critical = 50;
    other.iron_up = other.wood_up = 10;
    RemotePlayer& figure = Loop::Root().AddChild("bob").Add<RemotePlayer>(std::make_shared<PlayerObject>(other));
    figure.LoadItemData({Worn("weapon", {{"Damage", 48}}, {{"Armor", 3}})});
    RemoteInfoPanel& panel = canvas.node.AddChild("player", false).Add<RemoteInfoPanel>();
    panel.SetTarget(figure);
    Press("weapon");
    EXPECT_EQ(Canvas::Find("pieceStats"), nullptr);
    EXPECT_NE(TextsIn("stats").find("Damage|???"), std::string::npos);

    // The figure was given a copy, so a change to other would not reach it. The clan is set first,
    // and the event then makes the open panel look again.
    figure.PlayerData()->clanName = "Alpha";
    NetworkEvents::OnRemotePlayerClanUpdate("bob", "Alpha");
    Press("weapon");
    EXPECT_EQ(TextsIn("pieceStats"), "Damage|48|");
    // The total shows the chance beside the critical value, which a single piece does not.
    EXPECT_NE(TextsIn("stats").find("Damage|20|Critical|50 (20%)|Iron"), std::string::npos);

    PlayerDeathMessage death;
    // The death of somebody else must leave the panel open.
    death.username = "someone";
    NetworkEvents::OnPlayerRemoteDeath(death);
    EXPECT_TRUE(panel.IsOpen());
    death.username = "bob";
    NetworkEvents::OnPlayerRemoteDeath(death);
    EXPECT_FALSE(panel.IsOpen());
}

TEST_F(Character, ASaleSaysWhatItBrings) {
    // Adds up over both dialogs, so a sale that was called twice or not meant would show at the
    // end.
    int sold = 0;
    const auto ask = [&](const Label& name, const SellPriceResult& price, int max) {
        SellConfirmDialog::SetupSplit(canvas, name, price, max, [&](int quantity) { sold += quantity; });
    };
    const auto question = [] { return Canvas::Find("question")->ShownText(); };
    const auto price = [] { return Canvas::Find("price")->ShownText(); };
    // A literal name keeps its tag as plain text, whereas the colour tags of the ordinary string
    // further down are stripped.
    ask(Literal("<b>Rope"), {.Found = true, .Price = 1500}, 250);
    EXPECT_EQ(question(), "Do you want to sell <b>Rope?");
    Input& typed = *Canvas::Find("quantityInput")->node.Get<Input>();
    // 3 x 1500 = 4500, shown with a dot between the thousands.
    typed.Set("3");
    EXPECT_NE(price().find("4.500"), std::string::npos);
    // Cut to three digits this is 999, which is then lowered to the 250 at hand.
    typed.Set("9999");
    EXPECT_EQ(typed.Value(), "250") << "three digits, and no more than there are";
    // An empty field means all of them: 250 x 1500 = 375000.
    typed.Set("");
    EXPECT_NE(price().find("375.000"), std::string::npos);
    Press("confirmSale");
    EXPECT_EQ(sold, 250);

    // Without a price nothing can be sold, and with only one piece there is no quantity to type.
    ask("<color=#FFAA00>Topaz</color>", {.Found = false}, 1);
    EXPECT_EQ(question(), "Do you want to sell Topaz?");
    EXPECT_EQ(Canvas::Find("quantityInput"), nullptr);
    EXPECT_EQ(price(), "Price: --");
    EXPECT_FALSE(Canvas::Find("confirmSale")->Reacts());
    UIPanelBase::Front()->OnBackKey();
    // The dialog leaves the canvas in a turn of the loop after the back key.
    app.Turn();
    EXPECT_EQ(Canvas::Find("question"), nullptr);
    EXPECT_EQ(sold, 250);
}

}  // namespace
