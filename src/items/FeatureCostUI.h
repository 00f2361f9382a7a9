#pragma once
// The price beside a button: an amount with its coin, grey when the player can't pay it.
//
//     _cost = FeatureCostUI::In(row);
//     _craft->reacts = _cost->SetCost(recipe.gold, CurrencyType::gold);

#include "engine/Palette.h"
#include "engine/Widgets.h"
#include "items/PlayerCurrencyManager.h"

class FeatureCostUI : public Component {
public:
    static constexpr Colour ColorGold{255, 235, 102}, ColorGreenDiamond{102, 230, 128}, ColorRedDiamond{255, 115, 115};
    static constexpr Colour ColorInsufficient = Palette::Stone;

    static FeatureCostUI& In(Box& box);  // hidden until there is a price

    bool SetCost(int amount, CurrencyType currency);        // true when the player can pay it
    void SetStaticCost(int amount, CurrencyType currency);  // only shows it
    void Hide() { node.SetActive(false); }

    // ---- used nowhere else

    void RefreshAffordability();  // the balance is another
    int CurrentAmount() const { return _amount; }
    CurrencyType CurrentCurrency() const { return _currency; }
    bool IsAffordable() const { return _isAffordable; }

private:
    void Show(bool isAffordable);

    Ref<Text> _costText;
    Ref<Image> _iconImage;
    int _amount = 0;
    CurrencyType _currency = CurrencyType::gold;
    bool _isAffordable = true;
};
