#include "app/PanelGallery.h"

#include "crafting/OutfitSelectorView.h"
#include "engine/Scene.h"
#include "engine/Widgets.h"
#include "hud/PlayerCurrencyUI.h"
#include "items/FeatureCostUI.h"
#include "items/SellConfirmDialog.h"
#include "protocol/NetworkEvents.h"
#include "session/GameManager.h"
#include "session/MountArenaState.h"
#include "session/ServerClock.h"
#include "ui/CanvasOrder.h"
#include "ui/L10n.h"
#include "ui/LoadingPopup.h"
#include "ui/LoadingProgressUI.h"
#include "ui/PanelDirectory.h"
#include "ui/PlayerLocaleSelector.h"
#include "ui/PromptManager.h"

namespace {

void ShowNotices() {
    for (const char* text : {"msg.giftcode_invalid", "msg.giftcode.hint", "loading.connected"})
        NetworkEvents::OnNotifyReceived("user", L10n::Get(text));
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
        outfits[i].name = "Khôi Nguyên " + std::to_string(i + 1);
        outfits[i].isActive = i % 2 == 0;
        for (const char* slot : {"weapon", "helmet", "armor", "boots", "cloak"})
            outfits[i].slots.push_back({.slotType = slot, .evolved = int(i % 6)});
    }
    PanelDirectory::Get<OutfitSelectorView>()->Open(outfits, [](auto&) { ShowNotices(); });
}

// A board as full as a server may send it.
void ShowArenaBoard() {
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
    const Value fight = Value::Map({{"a", "0"}, {"b", "1"}, {"startAt", now}, {"endAt", now + 40000}});
    MountArenaState::HandleMountArenaListRaw(
        Fields(Value::Map({{"entries", Value::List(std::move(entries))}, {"fights", Value::List({fight})}})));
    PanelDirectory::Open("arenaList");
}

}  // namespace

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
    popups.Button(Literal("waiting"), LoadingPopup::Show, {.name = "waiting"});
    popups.Button(Literal("loading"), ShowLoading, {.name = "loading"});
    popups.Button(Literal("outfits"), ShowOutfits, {.name = "outfits"});
    popups.Button(Literal("board"), ShowArenaBoard, {.name = "fullBoard"});
    popups.Button(Literal("sale"), [&page] { ShowSale(page); }, {.name = "sale"});

    page.Heading(Literal("Panels"));
    auto& panels = page.Grid({.columns = 2});
    for (const std::string& name : PanelDirectory::Names())
        panels.Button(Literal(name), [name] { PanelDirectory::Open(name); }, {.name = "open_" + name});
    if (Node* before = Scenes::Root().Find("Panels")) Destroy(*before);
    PanelDirectory::Build(Scenes::Root().AddChild("Panels").Add<Canvas>(CanvasOrder::Panels).node);

    page.Heading(Literal("Money"));
    PlayerObject player;
    player.gold = 1250.5;
    player.red_diamond = 30;
    GameManager::SetPlayerData(player);
    auto& money = page.Row({.gap = 40});
    money.Column({.width = 240}).node.Add<PlayerCurrencyUI>();
    auto& costs = money.Column({.gap = 12});
    FeatureCostUI::In(costs).SetCost(1250, CurrencyType::gold);
    FeatureCostUI::In(costs).SetCost(50, CurrencyType::red_diamond);
}
