/*
 * Shows the bag's quick bar entries in a fixed row of cells and handles taps on them. Taps, bag
 * changes and closing panels only mark the row as stale, and OnLateFrame redraws it once however
 * many of them came in a frame. A double tap first tries to put the thing back on its page and
 * uses it only if no page is open.
 */
#include "bag/SubInventoryUI.h"

#include "bag/QuickBarRules.h"
#include "bag/UIInventoryDescription.h"
#include "engine/Log.h"
#include "hud/UIManager.h"
#include "items/EquipmentManager.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

void SubInventoryUI::OnCreate() {
    constexpr float Cell = 104;
    Box& row = *node.Get<Box>();
    // The cells are made once and kept; Redraw only changes what they hold.
    for (size_t i = 0; i < InventoryController::QuickBarCells; ++i) {
        auto& cell = row.Add<UIInventoryItem>({.width = Cell, .height = Cell, .name = "quick"});
        cell.emptyFrame = "ui/hud";
        Listen(cell.OnItemClicked, [this](const BagEntry& entry, UIInventoryItem&) {
            UIInventoryDescription::Show(entry);
            // Set after Show, because a panel that closes clears _selected through the listener in
            // OnEnable.
            _selected = entry;
            _isStale = true;
        });
        Listen(cell.OnItemDoubleClicked, &SubInventoryUI::HandleDoubleClick);
        _cells.push_back(cell);
    }
}

void SubInventoryUI::OnEnable() {
    Listen(InventoryController::OnInventoryChanged, [this] { _isStale = true; });
    if (const auto hud = UIManager::Instance)
        Listen(hud->onPanelClose, [this] {
            _selected = {};
            _isStale = true;
        });
    // Fills the cells on enabling, without waiting for the bag to change.
    _isStale = true;
}

void SubInventoryUI::OnLateFrame() {
    if (_isStale) Redraw();
}

// What comes after the eighth waits until there is room.
void SubInventoryUI::Redraw() {
    constexpr float Faint = 0.4f;
    _isStale = false;
    const auto bag = InventoryController::Instance;
    if (!bag) return;
    const std::vector<BagEntry>& entries = bag->In(BagPlace::QuickBar);
    for (size_t i = 0; i < _cells.size(); ++i) {
        // With three entries the first three cells are filled and the rest get an empty entry,
        // which also clears what they held before.
        const BagEntry entry = i < entries.size() ? entries[i] : BagEntry();
        _cells[i]->SetData(entry);
        _cells[i]->opacity = entry ? 1 : Faint;
        _cells[i]->node.name = entry ? "quick_" + _cells[i]->ShownText() : "quick";
        // The first test matters while nothing is selected: an empty entry would otherwise match
        // the empty _selected and mark every free cell.
        _cells[i]->SetSelected(entry && entry == _selected);
    }
}

void SubInventoryUI::HandleDoubleClick(const BagEntry& entry) {
    if (const auto hud = UIManager::Instance) hud->CloseAllPanelActive();
    _selected = {};
    _isStale = true;
    if (!ReturnToPage(entry)) EquipmentManager::Use(entry);
}

// True means the tap has been dealt with, not that the thing moved: a full page also returns true,
// so that HandleDoubleClick doesn't go on to eat or equip it.
bool SubInventoryUI::ReturnToPage(const BagEntry& entry) {
    const auto bag = InventoryController::Instance;
    if (!bag || !(bag->IsOpenInventory() || bag->IsOpenMountInventory())) return false;
    const bool isItemPage = InventoryController::PageOf(entry) == BagPlace::ItemPage;
    const Ref<BagPage>& page = isItemPage ? bag->inventoryUI : bag->mountInventoryUI;
    if (page && page->IsFull()) {
        Log::Info("[SubInventory] Target inventory full — blocking return for " +
                  (entry.Item() ? entry.Item()->ToText() : LogLabel(entry)));
        Notify(L10n::Get("msg.bag_full"));
        return true;
    }
    entry.UnSelect();
    bag->Changed();
    return true;
}
