/*
 * Draws a price as a coin and a number, coloured by whether the player can pay. SetCost stores the
 * price, then asks PlayerCurrencyManager, and Show redraws both widgets.
 */
#include "items/FeatureCostUI.h"

#include "engine/Numbers.h"
#include "engine/Widgets.h"

FeatureCostUI& FeatureCostUI::In(Box& box) {
    Box& row = box.Row({.frame = "ui/strip", .gap = 12, .width = Fit, .name = "cost"});
    FeatureCostUI& cost = row.node.Add<FeatureCostUI>();
    cost._iconImage = row.Image("Icons/Inline/gold");
    cost._costText = row.Text({.name = "price"});
    cost.Hide();
    return cost;
}

bool FeatureCostUI::SetCost(int amount, CurrencyType currency) {
    // Must come first: it activates the node, without which RefreshAffordability does nothing, and
    // shows the price as payable until the balance is asked.
    SetStaticCost(amount, currency);
    RefreshAffordability();
    return _isAffordable;
}

void FeatureCostUI::SetStaticCost(int amount, CurrencyType currency) {
    _amount = amount;
    _currency = currency;
    Show(true);
}

void FeatureCostUI::RefreshAffordability() {
    // A hidden price stays hidden; Show would switch the node on.
    if (node.IsActiveSelf()) Show(PlayerCurrencyManager::CanPay(_currency, _amount));
}

void FeatureCostUI::Show(bool isAffordable) {
    // Indexed by CurrencyType, as CurrencyNames is, so a new currency needs its entry in both.
    constexpr Colour colours[] = {ColorGold, ColorRedDiamond, ColorGreenDiamond};
    _isAffordable = isAffordable;
    node.SetActive(true);
    _iconImage->Set(std::string("Icons/Inline/") + CurrencyNames[size_t(_currency)]);
    _iconImage->tint = isAffordable ? White : ColorInsufficient;
    _costText->Set(Literal(Grouped(_amount)));
    _costText->SetColour(isAffordable ? colours[size_t(_currency)] : ColorInsufficient);
}
