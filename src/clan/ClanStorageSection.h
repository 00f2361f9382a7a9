#pragma once
// What members have put into one of the clan's storehouses, as a part of the control panel. Something is taken out by a
// double tap, some of it by holding; an empty cell takes something in. Who may do so, the server decides.

#include "engine/ScrollList.h"
#include "items/BagEntry.h"
#include "protocol/ClanTerritory.h"

class ClanObjectBase;
class UIInventoryItem;

class ClanStorageSection : public Component {
public:
    static ClanStorageSection& In(Box& box);

    void ShowFor(const ClanObjectBase* building);  // hidden for what stores nothing now
    const std::optional<ClanStorageListMessage>& Shown() const { return _storage; }

    void OnEnable() override;
    void OnDisable() override;

    // ---- used nowhere else

    // As the bag's own cells and descriptions can show it.
    static PlayerItem ToPlayerItem(const ClanStorageItemData& stored);

private:
    static bool IsStorageUsable(const ClanObjectBase& building);
    const ClanObjectBase* Building() const;
    void RequestList();
    void HandleStorageList(const ClanStorageListMessage& list);
    void BuildStorage();
    std::vector<BagEntry> VisibleStorageItems();
    void RequestStorageResync();

    void ShowStorageItemInfo(const BagEntry& entry, UIInventoryItem& cell);
    void OpenWithdrawSplit(const BagEntry& entry, const UIInventoryItem& cell);
    void OpenDepositPicker();

    std::string _objectId;  // of the storehouse; empty: none is shown
    std::optional<ClanStorageListMessage> _storage;
    double _nextStorageResyncAt = 0;

    Ref<ScrollList> _list;
    Rows<Ref<UIInventoryItem>> _cells;
    Ref<UIInventoryItem> _selectedStorageSlot;
};
