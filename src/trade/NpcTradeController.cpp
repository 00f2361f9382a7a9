/*
 * Lists the deals of the selected filter tab under a row of balances, and turns presses into
 * requests to the server. A press counts nothing by itself: the uses in _dailyUsage, kept by trade
 * id, change when an answer comes in as an event. RefreshAll then hands each row its count and
 * rewrites the balances. Rows are bound to their deals in OnFilterSelected, so a new tab or
 * language has to go through there, while a change of bag or purse needs just RefreshAll.
 */
#include "trade/NpcTradeController.h"

#include "engine/Log.h"
#include "engine/Widgets.h"
#include "items/InventoryController.h"
#include "items/PlayerCurrencyManager.h"
#include "items/QuestSession.h"
#include "items/QuestTextBuilder.h"
#include "protocol/Backpacks.h"
#include "protocol/Market.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "session/SessionCaches.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/Notify.h"
#include "ui/PromptManager.h"
#include "ui/Shortened.h"

void NpcTradeController::OnBuild() {
    auto& box = Window(*this, "tradenpc.title", {.width = 1040, .name = "tradePanel"});
    auto& money = box.Row({.gap = 12});
    // The index joins the label in _balances, the key here and the TradeCurrency that RefreshAll
    // casts it to. Keys must keep the order of that enum, or an amount would stand beside another
    // currency's icon.
    for (size_t i = 0; i < _balances.size(); ++i) {
        auto& balance = money.Row({.frame = "ui/strip", .gap = 8, .width = Fill});
        balance.Image(std::string("Icons/Inline/") + TradeCurrencies::Keys[i]);
        _balances[i] =
            balance.Text({.align = Align::Right, .lines = 1, .width = Fill, .name = TradeCurrencies::Keys[i]});
    }
    std::vector<Label> names;
    for (const std::string& filter : NpcTradeRegistry::GetAllFilters()) names.emplace_back("tradenpc.filter." + filter);
    _filters = box.Tabs(names, [this](int filter) { OnFilterSelected(filter); });
    _tradeList = box.List({.height = 1280, .name = "deals"});
    _trades.In(*_tradeList, [](Box& list) { return Ref(NpcTradeItemUI::In(list)); });
}

void NpcTradeController::OnEnable() {
    Listen(NetworkEvents::OnNpcTradeDailyData, &NpcTradeController::OnDailyDataReceived);
    Listen(NetworkEvents::OnNpcTradeResult, &NpcTradeController::OnTradeResult);
    Listen(NetworkEvents::OnNpcTradeResetResult, &NpcTradeController::OnResetResult);
    Listen(LostAnswers::OnGivenUp, [] { NetworkSender::SendNpcTradeDailyQuery(); });
    Listen(NetworkEvents::OnBackpackList, [this](auto&) { RefreshAll(); });
    Listen(InventoryController::OnInventoryChanged, &NpcTradeController::RefreshAll);
    Listen(PlayerCurrencyManager::OnCurrencyChanged, &NpcTradeController::RefreshAll);
    Listen(QuestSession::OnStateChanged, &NpcTradeController::RefreshAll);
    // A deal's name is written when its row is bound, so RefreshAll alone would leave it in the
    // old language.
    Listen(L10n::OnLanguageChanged, [this] { OnFilterSelected(_filters->Selected()); });
    _filters->SelectSilently(0);
    OnFilterSelected(0);
    NetworkSender::SendNpcTradeDailyQuery();
    QuestSession::Refresh();  // its points pay here, too
}

// ---- what there is

static void OnTradeClicked(const std::string& tradeId) {
    Log::Info("[NpcTradeController] Trade clicked: " + tradeId);
    NetworkSender::SendNpcTrade(tradeId);
}

void NpcTradeController::OnFilterSelected(int filter) {
    // The tab's number is a position in GetAllFilters, from which OnBuild made the tabs in the
    // same order. Rows and click handlers keep the entry pointers, so the registry's entries must
    // stay where they are while a row is bound to them.
    const auto entries = NpcTradeRegistry::GetTradesByFilter(NpcTradeRegistry::GetAllFilters()[size_t(filter)]);
    _trades.Show(entries, [this](Ref<NpcTradeItemUI>& row, const NpcTradeEntry* entry) {
        row->Setup(*entry, [entry] { OnTradeClicked(entry->tradeId); }, [this, entry] { OnResetClicked(*entry); });
    });
    _tradeList->ScrollTo(0);
    RefreshAll();
}

void NpcTradeController::RefreshAll() {
    for (size_t i = 0; i < _balances.size(); ++i)
        _balances[i]->Set(Literal(Shortened(double(TradeCurrencies::Balance(TradeCurrency(i))))));
    // A trade the map doesn't hold yet is added with 0, which means not used today.
    for (int i = 0; i < _trades.Count(); ++i) _trades[i]->Refresh(_dailyUsage[_trades[i]->TradeId()]);
}

void NpcTradeController::OnDailyDataReceived(const std::map<std::string, int>& uses) {
    _dailyUsage = uses;
    Log::Info(Filled("[NpcTradeController] Daily data loaded: {0} entries", uses.size()));
    _filters->SelectSilently(0);
    OnFilterSelected(0);
}

// ---- a trade; bag and purse have taken it already

static std::string NameOfResult(const NpcTradeResultMessage& result) {
    // Skins come first, then building skins, then the name of the registered deal; an id the
    // registry doesn't know is shown as it is.
    if (!result.skinType.empty())
        return L10n::Format("tradenpc.skin.result", Names::Item(result.skinType), result.skinEvolved);
    if (!result.buildingType.empty()) return Names::BuildingSkin(result.buildingSkinKey, result.buildingType);
    const NpcTradeEntry* entry = NpcTradeRegistry::FindEntryByTradeId(result.tradeId);
    return entry ? entry->ResultName() : result.tradeId;
}

constexpr const char *Succeeded = "trade_success", *Failed = "trade_fail";

void NpcTradeController::OnTradeResult(const NpcTradeResultMessage& result) {
    if (!result.success) {
        Log::Warning("[NpcTradeController] Trade thất bại: " + result.message);
        // It may be a reason for which other services refuse, too.
        std::string reason = L10n::GetServerMsg("tradenpc.msg", result.message);
        reason = L10n::GetServerMsg("msg", reason);
        return Notify(reason.empty() ? L10n::Get("tradenpc.msg.trade_fail") : reason, Failed);
    }
    Log::Info("[NpcTradeController] Trade thành công: " + result.tradeId);
    // The reference outlives RefreshAll, which may add trades: inserting into a std::map moves no
    // element.
    int& used = _dailyUsage[result.tradeId];
    // A positive count from the server wins, otherwise one use is added: with 2 known, an answer
    // of 5 gives 5, an answer of 0 gives 3.
    used = result.dailyUsed > 0 ? result.dailyUsed : used + 1;
    RefreshAll();
    if (result.currencyType == TradeCurrencies::ToKey(TradeCurrency::QuestPoint)) QuestSession::Refresh();
    // A limit of 5 with 3 used leaves 2 to tell of. Without a limit, or with more uses than it
    // allows, the text goes without a number.
    const int64_t remaining = int64_t(result.dailyLimit) - used;
    const std::string name = NameOfResult(result);
    Notify(result.dailyLimit > 0 && remaining >= 0 ? L10n::Format("tradenpc.msg.trade_success", name, remaining)
                                                   : L10n::Format("tradenpc.msg.trade_success.unlimited", name),
           Succeeded);
}

// ---- another day's worth of it, for diamonds

void NpcTradeController::OnResetClicked(const NpcTradeEntry& entry) {
    const std::string price =
        QuestTextBuilder::CurrencyAmountToken("red_diamond", SessionCaches::TradeLimits().resetCost);
    // The handler runs after this method has returned and holds the entry by reference, so the
    // entry has to outlive the question.
    PromptManager::ShowConfirm(
        *this, "tradenpc.reset", L10n::Format("tradenpc.reset_confirm", entry.ResultName(), price),
        [&entry] { NetworkSender::SendNpcTradeReset(entry.tradeId); }, {}, "tradenpc.reset_ok");
}

void NpcTradeController::OnResetResult(const NpcTradeResetResultMessage& result) {
    const int cost = result.cost > 0 ? result.cost : SessionCaches::TradeLimits().resetCost;
    const char* otherwise = result.success ? "tradenpc.msg.reset_success" : "tradenpc.msg.trade_fail";
    // A refusal leaves the count alone; a success takes the server's count as it is, even 0.
    if (result.success) {
        _dailyUsage[result.tradeId] = result.dailyUsed;
        RefreshAll();
    }
    Notify(L10n::Format(result.message.empty() ? otherwise : result.message, cost),
           result.success ? Succeeded : Failed);
}
