/*
 * Fills a page with buttons that put panels, popups and notices on the screen, fed with made-up
 * data. A sample first brings about the state its panel needs, such as a clan's land or the
 * arena's list, and then opens the panel; the garden and the building looks get a further message
 * once theirs is open. ShowPanels also sets up what the buttons lean on: an inventory, the built
 * panels and a player with money. The panel buttons come from the names in PanelDirectory, so
 * AddPanels has to run first.
 */
#include "app/PanelGallery.h"

#include "clan/BuildingChangeSkinUI.h"
#include "crafting/OutfitSelectorView.h"
#include "engine/Scene.h"
#include "engine/Widgets.h"
#include "garden/GardenPanelUI.h"
#include "hud/PlayerCurrencyUI.h"
#include "items/FeatureCostUI.h"
#include "items/InventoryController.h"
#include "items/ItemScene.h"
#include "items/SellConfirmDialog.h"
#include "protocol/ClanTerritory.h"
#include "protocol/Garden.h"
#include "protocol/MessageTable.h"
#include "session/ClanZones.h"
#include "session/GameManager.h"
#include "session/MountArenaState.h"
#include "session/ServerClock.h"
#include "ui/CanvasOrder.h"
#include "ui/L10n.h"
#include "ui/LoadingPopup.h"
#include "ui/LoadingProgressUI.h"
#include "ui/Notify.h"
#include "ui/PanelDirectory.h"
#include "ui/PlayerLocaleSelector.h"
#include "ui/PromptManager.h"

namespace {

// Also the answer to the question, the sale and the outfits, so that confirming one of them has a
// visible effect.
void ShowNotices() {
    for (const char* text : {"msg.giftcode_invalid", "msg.giftcode.hint", "loading.connected"}) Notify(L10n::Get(text));
}

void ShowLoading() {
    LoadingProgressUI::Show();
    LoadingProgressUI::OnStep("loading.connected", 0.6f);
}

void ShowSale(Component& owner) {
    const SellPriceResult price{.Found = true, .Price = 1500};
    SellConfirmDialog::SetupSplit(owner, "item.potion.name", price, 250, [](int) { ShowNotices(); });
}

// Twenty, as many as a wealthy player has.
void ShowOutfits() {
    std::vector<PlayerOutfitData> outfits(20);
    for (size_t i = 0; i < outfits.size(); ++i) {
        // Numbered from 1 while i counts from 0, so the odd numbers are the active ones, ten of
        // the twenty.
        outfits[i].name = "Khôi Nguyên " + std::to_string(i + 1);
        outfits[i].isActive = i % 2 == 0;
        // All five slots of an outfit share one stage from 0 to 5: the eighth outfit, i = 7, has 1
        // everywhere.
        for (const char* slot : {"weapon", "helmet", "armor", "boots", "cloak"})
            outfits[i].slots.push_back({.slotType = slot, .evolved = int(i % 6)});
    }
    // Fetched by type and not opened by name, because the list and the callback have to be handed
    // over.
    PanelDirectory::Get<OutfitSelectorView>()->Open(outfits, [](auto&) { ShowNotices(); });
}

// A board as full as a server may send it.
void ShowArenaBoard() {
    // Four types against three tenants repeat only after twelve entries, and so do the lines:
    // entry 13 is again a "_bot" horse with 2 lines, like entry 1.
    static constexpr const char *types[] = {"wolf", "horse", "tiger", "unicorn"}, *tenants[] = {"s1", "_bot", "s2"};
    std::vector<Value> entries;
    for (int i = 0; i < 300; ++i)
        entries.push_back(Value::Map({{"id", std::to_string(i)},
                                      {"owner", "Khôi Nguyên " + std::to_string(i)},
                                      {"tenant", tenants[i % 3]},
                                      {"type", types[i % 4]},
                                      {"lines", i % 12 + 1},
                                      {"wins", i}}));
    const int64_t now = ServerNowMs();
    // The two sides are the ids of the first two entries, so the fight refers to mounts that are
    // on the board. It has just begun and lasts 40 seconds.
    const Value fight = Value::Map({{"a", "0"}, {"b", "1"}, {"startAt", now}, {"endAt", now + 40000}});
    MountArenaState::HandleMountArenaListRaw(
        Fields(Value::Map({{"entries", Value::List(std::move(entries))}, {"fights", Value::List({fight})}})));
    PanelDirectory::Open("arenaList");
}

}  // namespace

// A clan's land with one building, whose id is its type; out of the player's reach, who would strike it.
static void Build(const char* building) {
    // Instead of keeping the handlers, this table calls the one for "clanzone_list" during
    // registration, with the zone as its message. Other types are passed over.
    const MessageTable build([building](const std::string& type, const MessageHandler& hear) {
        const Value object =
            Value::Map({{"id", building}, {"type", building}, {"x", 40}, {"level", 3}, {"gardenPlot", 18}});
        const Value zone = Value::Map({{"clanId", "clan"}, {"objects", Value::List({object})}});
        if (type == "clanzone_list") hear(Value::Map({{"zones", Value::List({zone})}}));
    });
    ClanZones::RegisterMessages(build);
}

// Worn, on another building, and free.
static void ShowBuildingLooks() {
    // The building comes first, then its panel, then the list of looks. All three go by the same
    // id, "main", and must keep doing so.
    Build("main");
    PanelDirectory::Get<BuildingChangeSkinUI>()->ShowFor("main");
    BuildingSkinListMessage list{.objectId = "main", .objectType = "main", .currentSkin = "frost", .canApply = true};
    // Two entries share the look "ember", so the state serves as the id that tells them apart.
    // "frost" is the list's currentSkin.
    for (const auto& [key, state] : {std::pair("frost", "here"), {"ember", "used"}, {"ember", "free"}})
        list.skins.push_back({.id = state, .skinKey = key, .state = state});
    NetworkEvents::OnBuildingSkinList(list);
}

// Plants of every kind and age, and four crosses at once.
void ShowFullGarden() {
    Build("garden");
    PanelDirectory::Get<GardenPanelUI>()->Show("garden");

    // The order counts: the loop below treats Growing and all kinds after it as watered.
    enum Kind { Empty, Young, Thirsty, Growing, Ripe, Crossed, Withered };
    // Eighteen plots, as many as Build gives the building, in three rows of the six columns set
    // below.
    constexpr Kind Plots[] = {Ripe, Thirsty, Crossed, Ripe,  Withered, Young, Ripe,    Growing, Ripe,
                              Ripe, Growing, Ripe,    Empty, Growing,  Ripe,  Thirsty, Crossed, Ripe};
    const int64_t now = ServerNowMs();
    GardenStateMessage state;
    state.objectId = "garden", state.cols = 6, state.now = now + 1;
    state.crossFromMs = 5000, state.crossToMs = 65000, state.syncMs = 1000, state.maxYield = 5, state.growMs = 120000;
    for (const Kind kind : Plots) {
        // Added before its values are worked out, so size() counts from 1: the fifth plot gets
        // seed 5 % 5 = 0 and yield 5 % 4 + 1 = 2.
        GardenPlotData& plot = state.plots.emplace_back();
        plot.seed = kind == Empty ? -1 : kind == Growing ? 0 : int(state.plots.size()) % 5;
        plot.yld = kind == Growing ? 1 : int(state.plots.size()) % 4 + 1;
        // Planted 70 of its 120 seconds ago. Only a young plant has its thirst still ahead, by 30
        // seconds.
        plot.growMs = 120000, plot.plantedAt = now - 70000, plot.thirstAt = kind == Young ? now + 30000 : now - 10000;
        // Watered 8 seconds ago, which is after the thirst of 10 seconds ago. A thirsty plant
        // comes before Growing in the enum and so gets no watering.
        if (kind >= Growing) plot.wateredAt = now - 8000, plot.readyAt = kind == Growing ? now + 40000 : now - 6000;
        if (kind == Withered) plot.witherAt = now - 1;
        plot.bonus = kind == Crossed ? 4 : -1, plot.bonusYield = kind == Crossed ? 5 : -1;
        plot.owner = "Khôi Nguyên", plot.mine = kind != Ripe;
    }
    NetworkEvents::OnGardenState(state);
}

void ShowPanels(Box& page) {
    auto& languages = page.Row();
    for (const char* code : {"en", "vi"})
        languages.Button(Literal(code), [code] { PlayerLocaleSelector::ApplyLanguage(code, true); },
                         {.style = ButtonStyle::Blue, .width = Fill, .name = code});

    page.Heading(Literal("Popups"));
    auto& popups = page.Grid({.columns = 2});
    popups.Button(Literal("message"), [] { PromptManager::ShowMessage("ui.giftcode.title", "msg.giftcode_used"); },
                  {.name = "message"});
    popups.Button(Literal("question"),
                  [&page] { PromptManager::ShowConfirm(page, "ui.giftcode.title", "msg.giftcode.hint", ShowNotices); },
                  {.name = "question"});
    popups.Button(Literal("notices"), ShowNotices, {.name = "notices"});
    // The callback owns the cover, through a pointer that copies of the callback share. Another
    // press replaces the cover in the same optional, so there is one at most.
    popups.Button(Literal("waiting"),
                  [cover = std::make_shared<std::optional<LoadingPopup::Cover>>()] { cover->emplace(); },
                  {.name = "waiting"});
    popups.Button(Literal("loading"), ShowLoading, {.name = "loading"});
    popups.Button(Literal("outfits"), ShowOutfits, {.name = "outfits"});
    popups.Button(Literal("board"), ShowArenaBoard, {.name = "fullBoard"});
    popups.Button(Literal("garden"), ShowFullGarden, {.name = "fullGarden"});
    popups.Button(Literal("looks"), ShowBuildingLooks, {.name = "buildingLooks"});
    popups.Button(Literal("sale"), [&page] { ShowSale(page); }, {.name = "sale"});

    // An inventory that exists already is kept when the page is shown again.
    if (!InventoryController::Instance) BuildItems(Scenes::Root());  // an empty bag
    page.Heading(Literal("Panels"));
    auto& panels = page.Grid({.columns = 3});
    // The name is copied into the callback, which runs long after this loop. The button for "shop"
    // is called "open_shop".
    for (const std::string& name : PanelDirectory::Names())
        panels.Button(Literal(name), [name] { PanelDirectory::Open(name); }, {.name = "open_" + name});
    // Panels from an earlier showing go first, or the root would hold two sets of them.
    if (Node* before = Scenes::Root().Find("Panels")) Destroy(*before);
    PanelDirectory::Build(Scenes::Root().AddChild("Panels").Add<Canvas>(CanvasOrder::Panels).node);

    page.Heading(Literal("Money"));
    PlayerObject player;
    player.gold = 1250.5;
    player.red_diamond = 30;
    // Set before the widgets below are added, so they start with this player's money.
    GameManager::SetPlayerData(player);
    auto& money = page.Row({.gap = 40});
    money.Column({.width = 240}).node.Add<PlayerCurrencyUI>();
    auto& costs = money.Column({.gap = 12});
    // With 1250.5 gold and 30 red diamonds, the first price can be paid and the second is 20
    // short.
    FeatureCostUI::In(costs).SetCost(1250, CurrencyType::gold);
    FeatureCostUI::In(costs).SetCost(50, CurrencyType::red_diamond);
}
