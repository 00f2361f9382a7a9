#pragma once
// Changes one of the player's saved sets: a piece for each slot, picked from the bag, and what the stats would be with
// it. Only Save tells the server.

#include <array>

#include "bag/UIInventoryItem.h"
#include "items/EquipmentManager.h"
#include "protocol/Backpacks.h"
#include "ui/UIPanelBase.h"

class PlayerStatsManager;
class StatRowUI;

class BackpackSettingPanelUI : public UIPanelBase {
public:
    using UIPanelBase::Open;
    void Open(const BackpackDto& backpack);
    void RefreshIfShowing(const BackpackDto& fresh);  // unsaved changes are dropped

    void OnBuild() override;
    void OnEnable() override;
    void Close() override;

private:
    struct Slot {
        Ref<UIInventoryItem> cell;
        Ref<Image> emptyIcon;
        Ref<StatRowUI> bonus;
    };

    Slot AddSlot(Box& row, const char* slotKey);
    void HandleSlotClicked(const std::string& slotKey);
    void SetSlot(const std::string& slotKey, const std::string& id);
    void HandleReset();
    void HandleSave();

    void Refresh();
    void RefreshSlotBonus(StatRowUI& row, const BagEntry& entry) const;
    BagEntry Chosen(const std::string& slotKey) const;
    bool IsDraftSetActivated(const PlayerItem& item) const;

    BackpackDto _draft;
    std::array<Slot, std::size(EquipmentManager::Slots)> _slots;
    Ref<Text> _titleText;
    Ref<PlayerStatsManager> _stats;
};
