#pragma once
// Trade with villagers: their deals by tab, and what the player has to pay with.

#include <map>

#include "engine/Tabs.h"
#include "protocol/Market.h"
#include "trade/NpcTradeItemUI.h"
#include "ui/UIPanelBase.h"

class NpcTradeController : public UIPanelBase {
public:
    void OnBuild() override;
    void OnEnable() override;
    const std::map<std::string, int>& UsedToday() const { return _dailyUsage; }  // by deal

private:
    void OnFilterSelected(int filter);
    void RefreshAll();
    void OnDailyDataReceived(const std::map<std::string, int>& uses);
    void OnTradeResult(const NpcTradeResultMessage& result);
    void OnResetClicked(const NpcTradeEntry& entry);
    void OnResetResult(const NpcTradeResetResultMessage& result);

    std::map<std::string, int> _dailyUsage;  // by trade
    std::array<Ref<Text>, std::size(TradeCurrencies::Keys)> _balances;
    Ref<Tabs> _filters;
    Ref<ScrollList> _tradeList;
    Rows<Ref<NpcTradeItemUI>> _trades;
};
