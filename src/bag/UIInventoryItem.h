#pragma once
// One cell of the bag: a thing with its picture and its number, or nothing. It tells its owner what a finger does on
// it; what that means is the owner's matter.
//
//     auto& cell = grid.Add<UIInventoryItem>({.width = 144, .height = 144});
//     cell.SetData(entry);
//     Listen(cell.OnItemDoubleClicked, [this](const BagEntry& entry) { Take(entry); });

#include "engine/Button.h"
#include "engine/Text.h"
#include "items/BagEntry.h"

class UIInventoryItem : public Control {
public:
    // Seconds; a single tap counts when no second one begins in them.
    static constexpr double doubleClickThreshold = 0.2;

    UIInventoryItem();

    void SetData(const BagEntry& entry, int displayQtyOverride = -1);  // what one cell of a stack holds
    void ResetData();

    const BagEntry& GetItem() const { return _entry; }
    bool IsEmpty() const { return !_entry; }
    int GetDisplayQty() const;
    void SetSelected(bool selected);
    void HideQuantity() { _quantityTxt->Hide(); }

    Event<const BagEntry&, UIInventoryItem&> OnItemClicked;
    Event<const BagEntry&> OnItemDoubleClicked;
    Event<const BagEntry&, UIInventoryItem&> OnItemHold;
    Event<UIInventoryItem&> OnEmptySlotClicked;

    const char* emptyFrame = "ui/cell/empty";  // on the HUD a dark one, which is seen on grass and sand
    bool canBeHeld = true;                     // else a long press is an ordinary tap

    void OnCreate() override;
    void OnDisable() override;
    void OnPress(const Touch& touch) override;
    void OnHold(const Touch& touch) override;
    void OnClick(const Touch& touch) override;
    std::string ShownText() const override;

private:
    void ShowQuantity();
    void ShowSeedYield();
    void ForgetPress();
    void ForgetClick();

    BagEntry _entry;
    int _displayQtyOverride = -1;
    static constexpr double Never = -1e9;
    double _lastClickTime = Never;
    BagEntry _clicked;          // loot may have moved another thing into the cell since
    bool _isPressOver = false;  // it was held, or has lost what it was on
    bool _isSecondTap = false;

    Ref<::Image> _itemImage, _selectedImage, _lock;
    Ref<::Text> _quantityTxt, _seedYield;
};
