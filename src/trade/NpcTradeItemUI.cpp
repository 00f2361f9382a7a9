/*
 * Draws one deal as a row and decides whether its trade button reacts. The widgets are made once
 * in In, Setup ties them to a deal, and Refresh works out what changes with the day's uses, the
 * bag and the purse. Setup has to come before Refresh, TradeId or CanResetDaily, since these read
 * the deal through _entry, which is null until then. The row sends nothing itself: presses go to
 * the handlers given to Setup.
 */
#include "trade/NpcTradeItemUI.h"

#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "items/InventoryController.h"
#include "items/ItemStackConfig.h"
#include "session/SessionCaches.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/Shortened.h"

NpcTradeItemUI& NpcTradeItemUI::In(Box& list) {
    auto& row = list.Row({.frame = "ui/page", .padding = All(20), .gap = 16, .name = "deal"});
    auto& deal = row.node.Add<NpcTradeItemUI>();
    auto& cell = row.Layers({.frame = "ui/cell/common", .padding = Insets{}, .width = 128, .height = 128});
    deal._resultItemIcon = cell.Image("", {.at = At::Centre});
    deal._resultQuantity =
        cell.Text({.outline = Palette::Ink, .at = At::BottomRight, .width = Fit, .margin = {.right = 8}});

    auto& words = row.Column({.gap = 12, .width = Fill});
    deal._resultName = words.Text({.minSize = TextSize::Small, .bold = true, .lines = 1, .name = "dealName"});
    deal._requirements.In(words.Row({.frame = "ui/strip", .gap = 20, .width = Fit}), [](Box& needs) {
        auto& need = needs.Row({.gap = 4, .width = Fit});
        return Need{need.Image(""), need.Text({.lines = 1, .width = Fit, .name = "need"})};
    });
    deal._tradeButton = row.Button({}, {}, {.padding = Insets{12, 16, 12, 28}, .width = 256});
    deal._resetButton = row.Button({}, {.frame = "ui/avatar", .width = 104, .height = 104});
    deal._resetButton->Image("Icons/Menu/refresh", {.at = At::Centre});
    return deal;
}

// Whoever taps twice wants two potions or more wood, but one sword, one mount, one more set of gear.
static bool MayBuyTwo(const NpcTradeEntry& entry) {
    return ItemStackConfig::IsStackSplittable(entry.resultItemType) ||
           Utf8::EqualsIgnoringCase(entry.resultItemType, ItemTypes::POTION);
}

void NpcTradeItemUI::Setup(const NpcTradeEntry& entry, std::function<void()> onTradeClicked,
                           std::function<void()> onResetClicked) {
    // Only the pointer is kept, so the deal must outlive its use by this row. A row can be set up
    // again for another deal, which is why whatever depends on the deal is written anew here.
    _entry = &entry;
    _resultItemIcon->Set(entry.LoadIcon());
    _resultName->Set(Literal(entry.ResultName()));
    _resultQuantity->Set(Literal(std::to_string(entry.resultQuantity)));
    _resultQuantity->Show(entry.resultQuantity > 1);
    _tradeButton->node.name = "trade_" + entry.tradeId;
    _tradeButton->StandFor(entry.tradeId);
    _tradeButton->once = !MayBuyTwo(entry);
    _tradeButton->onClick = std::move(onTradeClicked);
    _resetButton->node.name = "reset_" + entry.tradeId;
    _resetButton->StandFor(entry.tradeId);
    _resetButton->onClick = std::move(onResetClicked);
}

void NpcTradeItemUI::Refresh(int dailyUsed) {
    // Both calls also draw, so they are made before their results are joined. Written as one
    // expression with &&, a sold out deal would skip ShowRequirements and keep old amounts and
    // colours.
    const bool isOffered = ShowDailyLimit(dailyUsed), isAffordable = ShowRequirements();
    _tradeButton->reacts = isOffered && isAffordable;
}

static bool IsBackpack(const NpcTradeEntry& entry) {
    return Utf8::EqualsIgnoringCase(entry.resultItemType, "backpack");
}

// Of backpacks a player has as many as the season allows, whatever the day; a shield can't be had again by paying.
bool NpcTradeItemUI::CanResetDaily() const {
    const bool isShield = Utf8::EqualsIgnoringCase(_entry->resultItemType, "shield");
    // A deal without a daily limit has nothing to reset, so its button is hidden.
    return _entry->dailyLimit > 0 && !isShield && !IsBackpack(*_entry);
}

bool NpcTradeItemUI::ShowDailyLimit(int dailyUsed) {
    const int limit = _entry->dailyLimit;
    // With a limit of 5, 2 uses leave 3 and the deal is offered; 5 uses leave 0 and it is sold
    // out. A limit of 0 or less means unlimited, whatever the count.
    const int64_t remaining = int64_t(limit) - dailyUsed;
    _resetButton->Show(CanResetDaily());
    // Before the first use today the reset button is visible but dim and doesn't react.
    _resetButton->reacts = dailyUsed > 0;
    _resetButton->opacity = dailyUsed > 0 ? 1 : 0.4f;
    // Backpacks go by the season's numbers and leave before the daily limit is looked at: 2 of 3
    // shows "2/3" and can be bought, 3 of 3 can't.
    if (IsBackpack(*_entry)) {
        const NpcTradeLimits& season = SessionCaches::TradeLimits();
        _tradeButton->SetLabel(Literal(Filled("{0}/{1}", season.backpacks, season.backpackMax)));
        return season.backpacks < season.backpackMax;
    }
    if (limit <= 0)
        _tradeButton->SetLabel("tradenpc.btn.trade.unlimited");
    else if (remaining <= 0)
        _tradeButton->SetLabel("tradenpc.btn.trade.soldout");
    else
        _tradeButton->SetLabel(L10n::Format("tradenpc.btn.trade", remaining));
    return limit <= 0 || remaining > 0;
}

// Everything of that type counts, whatever its tier and wherever it lies.
static int64_t CountOwned(const std::string& itemType) {
    // Stacks are added up, so two of 30 meet a requirement of 50.
    int64_t owned = 0;
    for (const BagEntry& entry : InventoryController::Instance->playerInventoryItemList())
        if (entry.IsItemOf(itemType)) owned += entry.Item()->quantity;
    return owned;
}

bool NpcTradeItemUI::ShowRequirements() {
    struct Wanted {
        std::string icon, quantity;
        bool isThere;
    };
    std::vector<Wanted> all;
    for (const auto& [itemType, quantity] : _entry->requirements)
        all.push_back({itemType, Filled("x{0}", quantity), CountOwned(itemType) >= quantity});
    // The fee is listed and checked like one more requirement, after the goods; a deal without one
    // shows no currency.
    if (_entry->fee > 0)
        all.push_back({TradeCurrencies::ToKey(_entry->feeCurrency), Shortened(_entry->fee),
                       TradeCurrencies::Balance(_entry->feeCurrency) >= _entry->fee});
    _requirements.Show(all, [](Need& need, const Wanted& wanted) {
        need.icon->Set("Icons/Inline/" + wanted.icon);
        need.quantity->Set(Literal(wanted.quantity));
        need.quantity->SetColour(wanted.isThere ? EnoughColor : MissingColor);
    });
    // A deal that asks for nothing has an empty list, for which all_of is true, so it counts as
    // affordable.
    return std::ranges::all_of(all, &Wanted::isThere);
}
