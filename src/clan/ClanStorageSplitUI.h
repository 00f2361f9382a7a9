#pragma once
// How much of a stack: a slider and a number, from 1 to all of it. Made for one question, and gone with it.
//
//     ClanStorageSplitUI::Open(*this, 250, [id](int amount) { … });

#include "items/IInventoryFilter.h"
#include "ui/PanelForOnce.h"

class Input;
class Slider;
class Text;

class ClanStorageSplitUI : public PanelForOnce {
public:
    static bool CanSplit(const BagEntry& entry, int quantity);
    static void Open(Component& owner, int maxQty, std::function<void(int)> onConfirm);
    // Opens the bag: a tap gives all of a stack, holding it asks how much.
    static void PickFromBag(Component& owner, const FilterPtr& filter,
                            const std::function<void(const BagEntry&, int quantity)>& deposit);

    ClanStorageSplitUI(int maxQty, std::function<void(int)> onConfirm)
        : _max(std::max(maxQty, 1)), _onConfirm(std::move(onConfirm)) {}

    void OnBuild() override;

private:
    void SetAmount(int value);
    void HandleInput(const std::string& raw);
    void HandleConfirm();

    const int _max;
    const std::function<void(int)> _onConfirm;
    int _amount = 1;
    Ref<::Text> _amountText;
    Ref<::Slider> _slider;
    Ref<::Input> _input;
};
