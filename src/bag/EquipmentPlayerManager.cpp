/*
 * Shows the six worn pieces in two HUD columns and keeps them in step with the inventory. A change
 * only marks the cells as stale, and the late frame redraws them all, so several changes within
 * one frame cost one redraw. Sliding moves the cells alone and leaves their contents as they are.
 */
#include "bag/EquipmentPlayerManager.h"

#include "bag/UIInventoryDescription.h"
#include "engine/Widgets.h"
#include "hud/HudPlaces.h"
#include "hud/UIManager.h"
#include "items/EquipmentManager.h"
#include "ui/IconLoader.h"

void EquipmentPlayerManager::OnCreate() {
    Box &left = HudPlaces::In(HudPlace::WornLeft), &right = HudPlaces::In(HudPlace::WornRight);
    // The index ties a cell to its slot type: 0 to 2 stand left, 3 to 5 right. Redraw and
    // TogglePanels count on the same order.
    for (size_t i = 0; i < _slots.size(); ++i) _slots[i] = AddSlot(i < 3 ? left : right, EquipmentManager::Slots[i]);
    _slidePanelBtn = left.Button([this] { TogglePanels(); },
                                 {.frame = "ui/hud_button", .width = 104, .height = 88, .name = "slideSlots"});
    _slideIcon = _slidePanelBtn->Image("ui/arrow/right");
    _slideIcon->mirrored = true;
}

EquipmentPlayerManager::Slot EquipmentPlayerManager::AddSlot(Box& column, const char* type) {
    constexpr float Size = 104;
    auto& cell = column.Add<UIInventoryItem>({.width = Size, .height = Size, .name = std::string("worn_") + type});
    cell.emptyFrame = "ui/hud";
    auto& emptyIcon = cell.Add<Image>({.at = At::Centre}, IconLoader::LoadEquipmentSlotIcon(type));
    Listen(cell.OnItemClicked, [](const BagEntry& entry, UIInventoryItem&) { UIInventoryDescription::Show(entry); });
    Listen(cell.OnItemDoubleClicked, [](const BagEntry& entry) {
        // Open panels are closed before the piece comes off, if there is a HUD manager at all.
        if (const auto hud = UIManager::Instance) hud->CloseAllPanelActive();
        EquipmentManager::UnEquipItem(entry);
    });
    return {cell, emptyIcon};
}

void EquipmentPlayerManager::OnEnable() {
    Listen(InventoryController::OnInventoryChanged, [this] { _isStale = true; });
    // Makes the first late frame after enabling draw the cells without waiting for a change.
    _isStale = true;
}

void EquipmentPlayerManager::OnLateFrame() {
    if (_isStale) Redraw();
}

void EquipmentPlayerManager::Redraw() {
    constexpr float Faint = 0.4f;
    _isStale = false;
    for (size_t i = 0; i < _slots.size(); ++i) {
        const BagEntry worn = EquipmentManager::GetSlotByType(EquipmentManager::Slots[i]);
        _slots[i].cell->SetData(worn);
        _slots[i].cell->HideQuantity();
        _slots[i].cell->opacity = worn ? 1 : Faint;
        _slots[i].emptyIcon->Show(!worn);
    }
}

// The handle stays where it is.
void EquipmentPlayerManager::TogglePanels() {
    constexpr float Away = 160;
    _isVisible = !_isVisible;
    for (size_t i = 0; i < _slots.size(); ++i) {
        // Each side leaves by its own edge: hidden, the left cells stand at -160 and the right
        // ones at 160. Shown again, both return to 0.
        const float side = i < 3 ? -1 : 1;
        MoveTo(*_slots[i].cell, {_isVisible ? 0 : side * Away, 0}, transitionTime, {.realTime = true});
    }
    _slideIcon->mirrored = _isVisible;
}
