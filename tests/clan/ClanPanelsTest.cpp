// The panels about a clan's buildings: what they offer to whom, and that a press means what was seen when it began.

#include "MessageScript.h"
#include "PanelTest.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "bag/UIInventoryItem.h"
#include "clan/BuildingChangeSkinUI.h"
#include "clan/BuildingConfirmCostUI.h"
#include "clan/ClanBuildPanelUI.h"
#include "clan/ClanControlPanelUI.h"
#include "clan/ClanLevelSection.h"
#include "clan/ClanNearbyButtons.h"
#include "clan/ClanStoragePermissionUI.h"
#include "clan/ClanStorageSection.h"
#include "engine/Picture.h"
#include "engine/Widgets.h"
#include "land/ClanObjectBase.h"
#include "land/ClanZoneManager.h"
#include "protocol/Items.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"

namespace {

// Tests play the server's messages through script and look at panels that PanelDirectory has built
// on the canvas. The player's clanName is the one TellLand uses, which makes that land the
// player's own, and English is loaded because labels are compared word for word.
struct ClanPanels : PanelTest {
    MessageScript script;

    ClanPanels() {
        Sprites::Load("assets/sprites");
        L10n::LoadLanguage("en");
        PlayerObject player;
        player.username = "me", player.clanName = "Oaks";
        GameManager::SetPlayerData(player);
        PanelDirectory::Add<ClanControlPanelUI>("clanControl");
        PanelDirectory::Add<BuildingConfirmCostUI>("clanCost");
        PanelDirectory::Add<BuildingChangeSkinUI>("buildingSkin");
        PanelDirectory::Add<ClanBuildPanelUI>("clanBuild");
        PanelDirectory::Add<ClanStoragePermissionUI>("clanStoragePermission");
        PanelDirectory::Build(canvas.node);
        Loop::Root().AddChild("ClanZones").Add<ClanZoneManager>();
    }

    void TellRank(const char* rank) {
        const Value clan = Value::Map({{"id", "1"}, {"name", "Oaks"}});
        script.Play("clan_info", Value::Map({{"hasClan", true}, {"clan", clan}, {"myRank", rank}}));
    }
    // Of the land with these buildings, a list as JSON.
    void TellLand(const std::string& objects, bool buildMode = false, int lockedSeconds = 0) {
        // The time of the next toggle is in milliseconds of the server's clock: 3 locked seconds
        // give now + 3000. With 0 it has come already, so build mode can be changed at once.
        script.Play("clanzone_upsert", Value::Map({{"clanId", "1"},
                                                   {"clanName", "Oaks"},
                                                   {"size", 16},
                                                   {"buildMode", buildMode},
                                                   {"buildModeNextToggleAt", ServerNowMs() + lockedSeconds * 1000},
                                                   {"objects", Json::Read(objects)}}));
        app.Turn();
    }
    void Look(const char* objectId) {
        PanelDirectory::Get<ClanControlPanelUI>()->ShowForBuilding(objectId);
        app.Turn();
    }
    // What happens while a finger is on it.
    void PressWhile(const char* name, const std::function<void()>& meanwhile) {
        // A frame passes first so that the layout is up to date. The place is fixed before the
        // press, and meanwhile runs between press and release with a frame after it, so a panel
        // can change under a resting finger. The name has to be on the screen.
        app.Turn();
        const Vec2 middle = Canvas::Find(name)->ScreenArea().Centre(), place = middle / UnitsPerPixel;
        while (!Pointer::IsMeant(middle)) app.Turn();
        Pointer::Handle({{1, PointerSample::Phase::Down, place}});
        app.Turn();
        meanwhile();
        app.Turn();
        Pointer::Handle({{1, PointerSample::Phase::Up, place}});
        app.Turn();
    }
    static std::string Said(const char* name) {
        // A leading "-" marks an element that is shown but doesn't react, as in "-Upgrade".
        const Element* element = Canvas::Find(name);
        return element ? (element->Reacts() ? "" : "-") + element->ShownText() : "";
    }
};

// ---- the control panel

TEST_F(ClanPanels, TabsDependOnTheBuildingTheRankAndBuildMode) {
    // Each building is spliced into a list behind its id, as in [{"id": "it", "type": "main"}].
    // Without build mode, upgrade, fix and destroy are barred even to a deputy or leader. Within
    // it, a cannon can be destroyed when just built or collapsed, and at level 10 there is nothing
    // left to upgrade to. The rank counts in either case of letters, and the order of the tabs is
    // checked, too.
    const struct {
        const char *rank, *building;
        bool buildMode;
        const char* offers;  // "-": shown, but can't be pressed
    } cases[] = {
        {"member", R"("type": "main")", false, "buildmode.start -upgrade -expand_zone skin -destroy "},
        {"leader", R"("type": "main")", true, "buildmode.stop upgrade expand_zone skin -destroy "},
        {"Leader", R"("type": "storage")", false, "storage_permission -upgrade skin -destroy "},
        {"deputy", R"("type": "storage")", false, "-storage_permission -upgrade skin -destroy "},
        {"deputy", R"("type": "cannon", "level": 10)", true, "-upgrade skin -destroy "},
        {"deputy", R"("type": "cannon", "justBuilt": true)", true, "upgrade skin destroy "},
        {"deputy", R"("type": "cannon", "state": "collapsed")", true, "upgrade fix skin destroy "},
        {"deputy", R"("type": "cannon", "state": "collapsed")", false, "-upgrade -fix skin -destroy "},
    };
    for (const auto& [rank, building, buildMode, offers] : cases) {
        TellRank(rank);
        TellLand(R"([{"id": "it", )" + std::string(building) + "}]", buildMode);
        std::string offered;
        for (const ClanControlTab& tab : ClanControlTabs::OfBuilding(*ClanObjectBase::Find("it")))
            offered += (tab.isEnabled ? "" : "-") + tab.name + " ";
        EXPECT_EQ(offered, offers) << rank << " at " << building;
    }
}

TEST_F(ClanPanels, WhoStandsInTheGardenMayBeNearerToAnotherBuilding) {
    Player& player = Loop::Root().AddChild("Player").Add<Player>();
    Loop::Root().AddChild("Players").Add<GamePlayerManager>().SetLocalPlayer(player);
    // From (0, 1.6) the cannon is 0.6 away and the middle of the garden 1.6, so nearBuilding means
    // the cannon although the garden still has its own button. The panel's name shows rounded
    // coordinates, 2.2 as 2.
    TellLand(R"([{"id": "herbs", "type": "garden"}, {"id": "gun", "type": "cannon", "y": 2.2}])");
    player.node.SetPosition({0, 1.6f});
    canvas.Column().node.Add<ClanNearbyButtons>();
    Press("nearBuilding");
    EXPECT_EQ(Said("clanControlName"), "Cannon (0, 2)");
    EXPECT_TRUE(Canvas::Find("nearGarden")->IsShown());
    // Now the garden's middle is about 1.58 away and the cannon about 1.84, so the garden wins.
    // The buttons get 0.3 s to notice.
    player.node.SetPosition({1.3f, 0.9f});
    app.TurnFor(0.3);
    Press("nearBuilding");
    EXPECT_EQ(Said("clanControlName"), "Garden (0, 0)") << "from its last bed, too";
}

TEST_F(ClanPanels, PanelsStayOpenWhileTheClanIsTheSame) {
    TellLand(R"([{"id": "hall", "type": "main"}])");
    Look("hall");
    PanelDirectory::Get<ClanStoragePermissionUI>()->ShowFor("hall");
    PanelDirectory::Get<BuildingChangeSkinUI>()->ShowFor("hall");
    // Ask alone isn't enough: the quote below, for the same action and building, is what the price
    // panel waits for.
    BuildingConfirmCostUI::Ask("upgrade", "hall", [] {});
    script.Play("clan_cost_quote", R"({"action": "upgrade", "ok": true, "objectId": "hall"})");
    const auto open = [] {
        return int(PanelDirectory::Get<ClanControlPanelUI>()->IsOpen()) +
               PanelDirectory::Get<ClanStoragePermissionUI>()->IsOpen() +
               PanelDirectory::Get<BuildingChangeSkinUI>()->IsOpen() +
               PanelDirectory::Get<BuildingConfirmCostUI>()->IsOpen();
    };
    // A rank heard for the first time may not be mistaken for a change of clan, or all four panels
    // would close.
    TellRank("deputy");  // told only now
    EXPECT_EQ(open(), 4);
    script.Play("clan_kicked", "{}");
    EXPECT_EQ(open(), 0);
}

TEST_F(ClanPanels, BuildModeCountsDownUntilItCanBeChanged) {
    // One frame has passed by the time the label is read, so a little less than 3 s are left, and
    // part seconds are dropped: 00:02. After 1.2 s more about 1.8 are left, shown as 00:01.
    TellLand(R"([{"id": "hall", "type": "main"}])", true, 3);
    Look("hall");
    EXPECT_EQ(Said("buildmode.stop"), "-Finish (00:02)");
    app.TurnFor(1.2);
    EXPECT_EQ(Said("buildmode.stop"), "-Finish (00:01)");
    app.TurnFor(3);
    EXPECT_EQ(Said("buildmode.stop"), "Finish");
    Press("buildmode.stop");
    EXPECT_EQ(server.Sent("clanBuildModeRequest")["enabled"], Value(false));
}

TEST_F(ClanPanels, ATabThatBecomesAnotherForgetsTheFingerOnIt) {
    TellLand(R"([{"id": "gun", "type": "cannon"}])", true);
    Look("gun");
    // A collapsed cannon gets the tab fix in front of skin, just where the finger rests. The
    // release may count for neither: no price for a repair and no list of skins is asked for.
    PressWhile("skin", [&] {
        script.Play("clan_object_collapsed", R"({"id": "gun"})");
        app.Turn();
        ASSERT_TRUE(Canvas::Find("fix"));  // where the finger is
    });
    EXPECT_EQ(server.CountSent("clanCostQuoteRequest"), 0);
    EXPECT_EQ(server.CountSent("building_skin_list"), 0);
    PressWhile("fix", [] {});
    EXPECT_EQ(server.Sent("clanCostQuoteRequest")["action"].Text(), "repair");
}

TEST_F(ClanPanels, OnlyThePriceThatWasAskedForIsConfirmed) {
    TellLand(R"([{"id": "gun", "type": "cannon"}])", true);
    Look("gun");
    Press("upgrade");
    // The text is left open, so that each message can add its own objectId and canAfford. The
    // quote for "other" is passed over. One that can't be afforded shows the button but doesn't
    // let it be pressed.
    const std::string quote = R"({"action": "upgrade", "ok": true, "objectType": "cannon", "level": 2, "lines":
        [{"itemType": "iron", "quantity": 10, "have": 10}], )";
    script.Play("clan_cost_quote", (quote + R"("objectId": "other", "canAfford": true})").c_str());
    EXPECT_EQ(Said("confirmCost"), "");
    script.Play("clan_cost_quote", (quote + R"("objectId": "gun", "canAfford": true})").c_str());
    EXPECT_EQ(Said("costTitle"), "Upgrade: Cannon, level 2");
    Press("confirmCost");
    EXPECT_EQ(server.Sent("clanUpgradeObjectRequest")["objectId"].Text(), "gun");

    Press("upgrade");
    script.Play("clan_cost_quote", (quote + R"("objectId": "gun", "canAfford": false})").c_str());
    EXPECT_EQ(Said("confirmCost"), "-Upgrade");
    EXPECT_EQ(server.CountSent("clanUpgradeObjectRequest"), 1);
}

// Two members have the same price open, and one confirms it.
TEST_F(ClanPanels, APriceThatAnotherHasPaidIsAskedForAgain) {
    const std::string quote = R"({"action": "upgrade", "objectId": "gun", "objectType": "cannon", "canAfford": true, )";
    const auto tellPrice = [&](int level) {
        script.Play("clan_cost_quote", (quote + R"("ok": true, "level": )" + std::to_string(level) + "}").c_str());
    };
    const auto upgrade = [&](int level) {
        script.Play("clan_object_upgraded", Value::Map({{"object", Value::Map({{"id", "gun"}, {"level", level}})}}));
    };
    TellLand(R"([{"id": "gun", "type": "cannon", "level": 1}, {"id": "hall", "type": "main", "level": 1}])", true);
    Look("gun");
    Press("upgrade");
    tellPrice(2);
    script.Play("clan_object_upgraded", R"({"object": {"id": "hall", "level": 2}})");
    EXPECT_EQ(Said("confirmCost"), "Upgrade") << "that is another building";

    // The price for level 2 is void once the gun has reached level 2, so the button is barred and
    // a second quote asked for. The quote for level 3 comes while the finger is still down, and
    // the release may not confirm it.
    PressWhile("confirmCost", [&] {
        upgrade(2);
        EXPECT_EQ(Said("confirmCost"), "-Upgrade");
        tellPrice(3);
    });
    EXPECT_EQ(server.CountSent("clanCostQuoteRequest"), 2);
    EXPECT_EQ(server.CountSent("clanUpgradeObjectRequest"), 0) << "the finger meant the old price";
    EXPECT_EQ(Said("costTitle"), "Upgrade: Cannon, level 3");
    upgrade(3);
    app.TurnFor(1);
    // A price that comes after a wait changes the button anew, and for a moment a press on it
    // isn't meant. Without that, a tap aimed at the old price would pay the new one.
    tellPrice(4);
    app.Turn();
    EXPECT_FALSE(Pointer::IsMeant(Canvas::Find("confirmCost")->ScreenArea().Centre())) << "nobody has read this one";

    auto& panel = *PanelDirectory::Get<BuildingConfirmCostUI>();
    // The upgrade asks for another quote, but the panel is closed before it comes. A late answer
    // may not open it again.
    upgrade(4);
    panel.Close();
    tellPrice(5);
    EXPECT_FALSE(panel.IsOpen()) << "closed by then";

    Press("upgrade");
    tellPrice(5);
    // Level 10 is the last for a cannon, so the answer is a quote that isn't ok, and that closes
    // the panel.
    upgrade(10);
    script.Play("clan_cost_quote", (quote + R"("ok": false})").c_str());
    EXPECT_FALSE(panel.IsOpen()) << "there is no other level";
}

TEST_F(ClanPanels, ManyMaterialsStayWithinTheBuildPanel) {
    TellLand("[]", true);
    PanelDirectory::Get<ClanBuildPanelUI>()->Open();
    script.Play("clan_build_catalog", R"({"buildings": [{"type": "cannon", "requirements": [
        {"itemType": "wood", "quantity": 1500}, {"itemType": "iron", "quantity": 1500},
        {"itemType": "material", "quantity": 1500}, {"itemType": "rope", "quantity": 1500}]}]})");
    app.Turn();
    const Rect panel = Canvas::Find("clanBuildPanel")->ScreenArea();
    int materials = 0;
    Canvas::Find("clanBuildPanel")->node.Each<Text>([&](Text& text) {
        // Only the four quantities are measured. Counting them makes sure that the check of the
        // right edge has run for each material.
        if (text.ShownText() != "1500") return;
        ++materials;
        EXPECT_LE(text.ScreenArea().Right(), panel.Right());
    });
    EXPECT_EQ(materials, 4);
}

TEST_F(ClanPanels, TheBuildPanelClosesHoweverBuildModeEnds) {
    const struct {
        const char *type, *message;
    } ends[] = {
        {"clan_build_mode", R"({"clanId": "1", "buildMode": false})"},
        {"clanzone_removed", R"({"clanId": "1"})"},
        {"clanzone_list", R"({"zones": []})"},
        {"clan_kicked", R"({"reason": "disbanded"})"},
    };
    for (const auto& [type, message] : ends) {
        TellLand("[]", true);
        auto& panel = *PanelDirectory::Get<ClanBuildPanelUI>();
        panel.Open();
        // Without this check a panel that had never opened would pass the one below.
        EXPECT_TRUE(panel.IsOpen());
        script.Play(type, message);
        EXPECT_FALSE(panel.IsOpen()) << type;
    }
}

// ---- the storehouse

TEST_F(ClanPanels, AStorehouseHidesWhatTheBagHasAndIsAskedForAtEachLook) {
    PlayerItem wood;
    wood.id = "wood", wood.itemType = "wood", wood.quantity = 5;
    NetworkEvents::OnLoadPlayerItem({wood});
    TellLand(R"([{"id": "shed", "type": "storage", "storageSlot": 4}])");
    Look("shed");
    EXPECT_EQ(server.CountSent("clanStorageListRequest"), 1);

    // The wood has the same id as the one in the bag and is left out, and the iron that is named
    // twice is shown once. With 6 slots that makes one thing and five empty cells, "iron.....".
    const char* list = R"({"objectId": "shed", "slots": 6, "items": [{"id": "wood", "itemType": "wood", "quantity": 5},
        {"id": "iron", "itemType": "iron", "quantity": 8}, {"id": "iron", "itemType": "iron", "quantity": 8}]})";
    const auto stored = [] {
        std::string types;
        Canvas::Find("clanStorage")
            ->node.Each<UIInventoryItem>(
                [&](UIInventoryItem& cell) { types += cell.IsEmpty() ? "." : cell.GetItem().Id(); }, true);
        return types;
    };
    script.Play("clan_storage_list", list);
    EXPECT_EQ(stored(), "iron.....");
    script.Play("clan_storage_list", list);
    EXPECT_EQ(server.CountSent("request_player_items"), 1) << "once in a while is enough";
    // The wood was only hidden, not dropped: as soon as the bag has lost it, it appears in its
    // place before the iron without a new list.
    InventoryController::Instance->RemoveItemFromInventory("wood");
    EXPECT_EQ(stored(), "woodiron....");

    PanelDirectory::Get<ClanControlPanelUI>()->Close();
    server.sent.clear();
    // At a new look the old contents aren't shown. Until the list comes there are just 4 empty
    // cells, the storageSlot of the building.
    Look("shed");
    EXPECT_EQ(server.CountSent("clanStorageListRequest"), 1);
    EXPECT_EQ(stored(), "....") << "somebody may have taken it meanwhile";
}

TEST_F(ClanPanels, RanksAreTickedByWhoMayAndAsTheServerSays) {
    auto& panel = *PanelDirectory::Get<ClanStoragePermissionUI>();
    const auto tell = [&](const char* canEdit) {
        script.Play("clan_storage_perm", (R"({"objectId": "shed", "allRanks": ["leader", "deputy", "", "member"],
            "ranks": ["deputy"], "alwaysRank": "leader")" +
                                          std::string(canEdit) + "}")
                                             .c_str());
        app.Turn();
        std::string ticks;
        // Each toggle gives "1" or "0", with "-" in front if it doesn't react. "-110" reads: the
        // leader is ticked for good, the deputy is ticked, the member isn't.
        panel.node.Each<Toggle>([&](Toggle& rank) { ticks += (rank.reacts ? "" : "-") + std::to_string(rank.IsOn()); });
        return ticks;
    };
    TellRank("deputy");
    panel.ShowFor("shed");
    EXPECT_EQ(tell(R"(, "canEdit": true)"), "-110");
    // Without canEdit the player's own rank decides, and a deputy may change nothing. The
    // permission from the earlier answer may not linger.
    panel.ShowFor("shed");
    EXPECT_EQ(tell(""), "-1-1-0") << "what was allowed before may not be any more";

    TellRank("leader");
    EXPECT_EQ(tell(""), "-110");
    server.sent.clear();
    PressWhile("rank_member", [] {});
    // The press sends the change and then asks for the ranks again. What the server answers is
    // what the ticks show, so a refused change disappears.
    EXPECT_EQ(server.Sent("clanStoragePermSetRequest")["rank"].Text(), "member");
    EXPECT_EQ(server.CountSent("clanStoragePermGetRequest"), 1);
    EXPECT_EQ(tell(""), "-110") << "it was refused";
}

TEST(ClanStorage, AStoredRuneRemembersHowOftenItWasRefined) {
    ClanStorageItemData rune;
    // The count is cut down to a whole number, 2.5 to 2, and leaves the list of stats, so it isn't
    // shown as one of them.
    rune.stats = {{"count_refine", 2.5f}, {"Damage", 10}};
    const PlayerItem shown = ClanStorageSection::ToPlayerItem(rune);
    EXPECT_EQ(shown.countRefine, 2);
    ASSERT_EQ(shown.stats.size(), 1u);
    EXPECT_EQ(shown.stats.front().key, "Damage");
}

// ---- what the clan gives for its land

TEST(ClanUpkeep, ADepositIsNoLargerThanItsRoom) {
    ClanUpkeepStateMessage state;
    state.material = 1200, state.iron = 150;  // three stacks and two
    // A stack holds 500 material, 200 wood or 100 iron. Of 20 slots 5 are taken, so 15 are free.
    // Material fits 15 * 500 and the 300 missing from its third stack, 7800 in all; iron 15 * 100
    // + 50 = 1550; wood 15 * 200 = 3000. With 5 slots only the material's open stack has room, and
    // gold isn't taken at all.
    for (const auto& [type, slots, room] : {std::tuple("material", 20, 7800),
                                            {"wood", 20, 3000},
                                            {"iron", 20, 1550},
                                            {"gold", 20, 0},
                                            {"material", 5, 300},
                                            {"wood", 5, 0},
                                            {"wood", 2'000'000'000, 2147483647}}) {
        state.slots = slots;
        // In the last row the product is far beyond an int, so the room stops at the largest one,
        // 2147483647.
        EXPECT_EQ(ClanLevelSection::UpkeepRoomFor(state, type), room) << type << " in " << slots;
    }
}

TEST_F(ClanPanels, AnUpgradedHallIsAskedHowLongItsSuppliesLast) {
    TellLand(R"([{"id": "hall", "type": "main"}])");
    Look("hall");
    script.Play("clan_level_state", R"({"clanId": "1"})");
    // The count is a total: 1 after the first upgrade and 2 after the second, for which 5 s have
    // to pass.
    for (const int asked : {1, 2}) {  // once in a while is enough
        script.Play("clan_object_upgraded", R"({"object": {"id": "hall", "level": 2}})");
        EXPECT_EQ(server.CountSent("clanLevelInfoRequest"), asked);
        app.TurnFor(5);
    }
}

TEST_F(ClanPanels, StonesFollowEachOtherUntilTheRowIsFull) {
    PlayerItem stones;
    stones.id = "stones", stones.itemType = "stone", stones.quantity = 9;
    NetworkEvents::OnLoadPlayerItem({stones});
    TellRank("deputy");
    TellLand(R"([{"id": "hall", "type": "main"}])", true);
    Look("hall");
    const auto tell = [&](int count) {
        script.Play("clan_level_state",
                    Value::Map({{"clanId", "1"}, {"perLevel", 4}, {"stones", Value::List({count, 0, 0, 0, 0})}}));
        app.Turn();
    };
    tell(1);
    const auto pickFirst = [] {
        // Each goes through all cells and can't be stopped, so found lets only the first empty one
        // be clicked.
        Canvas::Find("clanLevel")->node.Each<UIInventoryItem>([found = false](UIInventoryItem& cell) mutable {
            if (cell.IsEmpty() && !std::exchange(found, true)) cell.OnEmptySlotClicked(cell);
        });
    };
    pickFirst();
    // The click gives one stone, and each success followed by a new state gives the next while the
    // row of 4 has room: at 2 and at 3 stones, but not at 4. That makes three requests from a
    // single click.
    for (int count = 2; count <= 4; ++count) {
        script.Play("clan_level_result", R"({"op": "deposit", "success": true, "tier": 0})");
        tell(count);
    }
    EXPECT_EQ(server.CountSent("clanLevelDepositRequest"), 3);

    TellRank("member");
    tell(1);
    pickFirst();
    EXPECT_EQ(server.CountSent("clanLevelDepositRequest"), 3);

    TellRank("leader");
    InventoryController::Instance->RemoveItemFromInventory("stones");
    // Taken literally, a perLevel of 0 would make a row with one stone full, and the page for
    // choosing would close.
    const char* unnumbered = R"({"clanId": "1", "perLevel": 0, "stones": [1]})";  // the usual number in a row
    script.Play("clan_level_state", unnumbered);
    app.Turn();
    page.Open();
    pickFirst();
    script.Play("clan_level_state", unnumbered);
    EXPECT_TRUE(page.IsOpen()) << "it isn't full";
}

TEST_F(ClanPanels, OfAGreatManyStonesTheLastRowsAreShown) {
    TellLand(R"([{"id": "hall", "type": "main"}])", true);
    Look("hall");
    // These are 100 rows of 200, or 20000 stones, but only 1000 cells are shown, as many as five
    // rows have.
    const std::vector<int> stones(100, 200);
    script.Play(
        "clan_level_state",
        Value::Map(
            {{"clanId", "1"}, {"perLevel", 200}, {"maxLevel", 100}, {"level", 98}, {"stones", Value::ListOf(stones)}}));
    app.Turn();
    int cells = 0;
    Canvas::Find("clanLevel")->node.Each<UIInventoryItem>([&](UIInventoryItem& cell) { cells += cell.IsShown(); });
    EXPECT_EQ(cells, 1000);
    EXPECT_TRUE(Canvas::Find("givenStone")->catches) << "the last of them can still be taken back";
}

// ---- looks

TEST_F(ClanPanels, ABuildingWearsWhatWasWonAndIsFree) {
    TellLand(R"([{"id": "hall", "type": "main"}])");
    PanelDirectory::Get<BuildingChangeSkinUI>()->ShowFor("hall");
    const auto tell = [&](const char* current, const char* ember, const char* frost, bool canApply = true) {
        // The panel's buttons are named after the skinKey, but applying sends the id: "skin_ember"
        // is pressed and "my-ember" is sent.
        const auto skin = [](const char* key, const char* state) {
            return Value::Map({{"id", std::string("my-") + key}, {"skinKey", key}, {"state", state}});
        };
        script.Play("building_skin_list",
                    Value::Map({{"objectId", "hall"},
                                {"objectType", "main"},
                                {"currentSkin", current},
                                {"canApply", canApply},
                                {"skins", Value::List({skin("ember", ember), skin("frost", frost)})}}));
        app.Turn();
    };
    EXPECT_EQ(Said("applySkin"), "-Put it on");
    tell("", "free", "used");
    EXPECT_EQ(Said("applySkin"), "-Worn now");
    // A skin in use elsewhere can't be picked, so the button goes on speaking of the look that is
    // worn.
    Press("skin_frost");  // it is on another building
    EXPECT_EQ(Said("applySkin"), "-Worn now");
    Press("skin_ember");
    EXPECT_EQ(Said("applySkin"), "Put it on");
    tell("", "free", "free");  // what was picked stays picked
    Press("applySkin");
    EXPECT_EQ(server.Sent("building_skin_apply")["skinId"].Text(), "my-ember");
    // Once sent, the button is barred until an answer comes, so that one choice isn't sent twice.
    EXPECT_EQ(Said("applySkin"), "-Put it on");

    // The building changes before the answer comes: the list is asked for after it.
    server.sent.clear();
    script.Play("clan_object_skin", R"({"id": "hall", "skin": "ember"})");
    EXPECT_EQ(server.CountSent("building_skin_list"), 0);
    script.Play("building_skin_result", R"({"objectId": "hall", "ok": true})");
    EXPECT_EQ(server.CountSent("building_skin_list"), 1);
    tell("ember", "here", "free");
    EXPECT_EQ(Said("applySkin"), "-Worn now");
    Press("skin_");
    EXPECT_EQ(Said("applySkin"), "Take it off");

    // The worn skin isn't among those listed and canApply is off. Even a free skin can't be put on
    // then, and the panel says why.
    tell("gold", "used", "free", false);  // somebody else's look
    EXPECT_EQ(Said("skinInfo"), "Your rank may not change it.");
    Press("skin_frost");
    EXPECT_EQ(Said("applySkin"), "-Put it on");
    script.Play("building_skin_list", R"({"objectId": "hall"})");
    EXPECT_EQ(Said("applySkin"), "") << "the building is gone";
}

}  // namespace
