#pragma once
// A page of the bag: the items, or the mounts with pets and eggs. It shows what InventoryController says lies there,
// single things before stacks. For others it is a picker: then it offers what their filter accepts and hands over what
// is tapped twice.

#include "bag/UIInventoryItem.h"
#include "engine/ScrollList.h"
#include "items/InventoryController.h"

class UIInventoryPage : public BagPage {
public:
    static constexpr int inventorySize = 300;  // more things than that are not shown

    explicit UIInventoryPage(BagPlace place) : _place(place) {}

    void OpenForSelectionOnly(BagPick pick) override;
    bool IsFull() const override { return Cells().size() >= size_t(inventorySize); }
    void Close() override;

    void OnCreate() override;
    void OnBuild() override;
    void OnEnable() override;
    void OnLateFrame() override;

    // ---- used nowhere else

    Event<const std::string&> OnRuneSelected;  // tapped twice while nobody picks; its id

private:
    struct Cell {
        BagEntry entry;
        int quantity = -1;  // of a stack; −1: as many as the entry has
    };

    std::vector<BagEntry> Entries() const;
    std::vector<Cell> Cells() const;
    const char* Hint(bool isEmpty) const;  // what can be done here
    void Redraw();
    void HandleItemSelection(const BagEntry& entry, UIInventoryItem& cell);
    void HandleDoubleClickItem(const BagEntry& entry, int quantity);
    void MoveToQuickBar(const BagEntry& entry);

    const BagPlace _place;
    std::optional<BagPick> _pick;
    Ref<UIPanelBase> _asker;  // from which he picks: the page closes with it
    BagEntry _selected;
    int _selectedPart = 0;  // which of a stack's cells
    bool _isStale = false;

    Ref<Text> _hint;
    Rows<Ref<UIInventoryItem>> _cells;
};

// Opened as "inventory" and "mounts".
class ItemPage : public UIInventoryPage {
public:
    ItemPage() : UIInventoryPage(BagPlace::ItemPage) {}
};
class MountPage : public UIInventoryPage {
public:
    MountPage() : UIInventoryPage(BagPlace::MountPage) {}
};
