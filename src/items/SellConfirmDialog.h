#pragma once
// Asks before something is sold to the game: what it is, how many, and what that brings. Whoever asks sends the sale,
// and decides whether the name may have markup.
//
//     SellConfirmDialog::Ask(*this, Literal(skin.name), price, [this] { Sell(); });

#include "engine/Label.h"
#include "items/SellPriceResult.h"
#include "ui/PanelForOnce.h"

class SellConfirmDialog : public PanelForOnce {
public:
    static void Ask(Component& owner, Label itemName, const SellPriceResult& price, std::function<void()> onConfirm);
    // The player chooses how many of a stack; `onConfirm` is told.
    static void SetupSplit(Component& owner, Label itemName, const SellPriceResult& unitPrice, int maxQuantity,
                           std::function<void(int)> onConfirm);

    SellConfirmDialog(Label itemName, const SellPriceResult& unitPrice, int maxQuantity,
                      std::function<void(int)> onConfirm);

    void OnBuild() override;

private:
    void BuildSplit(Box& page);
    void ApplyQuantity(int64_t quantity, bool writesInput);
    void OnInputChanged(const std::string& text);
    void Confirm();

    const Label _itemName;
    const SellPriceResult _unitPrice;
    const int _max;
    const std::function<void(int)> _onConfirm;
    int _quantity = 1;

    Ref<Text> _priceValueText, _splitAmountText;
    Ref<Slider> _splitSlider;
    Ref<Input> _splitInput;
};
