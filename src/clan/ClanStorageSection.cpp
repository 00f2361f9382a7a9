/*
 * Shows the contents of one storehouse as a grid of bag cells, and sends what is taken out or put
 * in. ShowFor picks the storehouse and asks for its list; HandleStorageList keeps the answer, and
 * BuildStorage draws it. The grid is also drawn anew when the bag changes, because items that are
 * in the bag are left out of it. Nothing is moved locally: withdrawals and deposits are only
 * requests. The storehouse is kept by its id and looked up at each use, so one that is gone is
 * simply not found.
 */
#include "clan/ClanStorageSection.h"

#include <algorithm>

#include "bag/UIInventoryDescription.h"
#include "bag/UIInventoryItem.h"
#include "clan/ClanStorageSplitUI.h"
#include "engine/Clock.h"
#include "items/InventoryController.h"
#include "land/ClanObjectBase.h"
#include "protocol/ClanTerritory.h"
#include "protocol/NetworkEvents.h"
#include "session/ClanSupplies.h"
#include "session/ClanZones.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"

static const std::vector<std::string> STORAGE_ITEM_TYPES = {"rune",  "weapon", "helmet", "armor",  "cloak",
                                                            "boots", "rope",   "food",   "soup",   "material",
                                                            "iron",  "wood",   "stone",  "potion", "seed"};
constexpr size_t MostCells = 200;  // however many the server names; all that is stored is shown

ClanStorageSection& ClanStorageSection::In(Box& box) {
    auto& list = box.List({.columns = 0, .frame = "ui/page", .padding = All(20), .height = 700, .name = "clanStorage"});
    auto& section = list.node.Add<ClanStorageSection>();
    section._list = list;
    section._cells.In(list, [&section](Box& cells) {
        auto& cell = cells.Add<UIInventoryItem>({.width = 144, .height = 144});
        cell.Listen(cell.OnItemClicked,
                    [&section](const BagEntry& entry, UIInventoryItem& at) { section.ShowStorageItemInfo(entry, at); });
        // No amount is asked for here and 0 is sent; holding the cell sends the number that was
        // picked.
        cell.Listen(cell.OnItemDoubleClicked,
                    [](const BagEntry& entry) { NetworkSender::SendClanStorageWithdraw(entry.Id(), 0); });
        cell.Listen(cell.OnItemHold,
                    [&section](const BagEntry& entry, UIInventoryItem& at) { section.OpenWithdrawSplit(entry, at); });
        cell.Listen(cell.OnEmptySlotClicked, [&section](UIInventoryItem&) { section.OpenDepositPicker(); });
        return Ref(cell);
    });
    // Stays hidden until ShowFor gets a building that can be used.
    list.Hide();
    return section;
}

void ClanStorageSection::OnEnable() {
    Listen(NetworkEvents::OnClanStorageList, &ClanStorageSection::HandleStorageList);
    // VisibleStorageItems compares with the bag, so a change there can change the grid. Before the
    // first list has come there is nothing to compare.
    Listen(InventoryController::OnInventoryChanged, [this] {
        if (_storage) BuildStorage();
    });
    Listen(LostAnswers::OnGivenUp, &ClanStorageSection::RequestList);
}

// What lies in it may change while nobody looks: the next look asks anew. A storehouse that collapses takes nothing any
// more, so nothing is picked for it either.
void ClanStorageSection::OnDisable() {
    if (const auto bag = InventoryController::Instance) bag->HideInventoryUI();
    // With the id empty, the next ShowFor takes even the same building for another one and asks
    // for its list.
    _objectId.clear();
    _storage.reset();
}

// ---- which storehouse

const ClanObjectBase* ClanStorageSection::Building() const { return ClanObjectBase::Find(_objectId); }

// Nobody carries things about where the clan builds.
bool ClanStorageSection::IsStorageUsable(const ClanObjectBase& building) {
    return !building.IsCollapsed() && !ClanZones::IsClanBuildMode(building.OwnerClanId()) &&
           building.Data().storageSlot > 0;
}

// Called again for the same building, this only redraws. For another one the old list goes first,
// so its items are not drawn under the new id; empty cells stand there until the answer comes.
// Null or an unusable building gives an empty id, which hides the list and forgets the contents.
void ClanStorageSection::ShowFor(const ClanObjectBase* building) {
    const std::string objectId = building && IsStorageUsable(*building) ? building->ObjectId() : "";
    const bool isAnother = objectId != _objectId;
    _objectId = objectId;
    if (isAnother) _storage.reset();
    _list->Show(!objectId.empty());
    if (objectId.empty()) return;
    BuildStorage();
    if (isAnother) RequestList();
}

void ClanStorageSection::RequestList() {
    if (!_objectId.empty()) NetworkSender::SendClanStorageList(_objectId);
}

void ClanStorageSection::HandleStorageList(const ClanStorageListMessage& list) {
    // An answer can arrive after the player has turned to another storehouse or to none.
    if (_objectId.empty() || (!list.objectId.empty() && list.objectId != _objectId)) return;
    _storage = list;
    BuildStorage();
}

// ---- what lies in it

PlayerItem ClanStorageSection::ToPlayerItem(const ClanStorageItemData& stored) {
    PlayerItem item;
    item.id = stored.id, item.itemId = stored.itemId, item.itemType = stored.itemType, item.itemName = stored.name;
    item.quantity = stored.quantity, item.evolved = stored.evolved;
    item.evoStats = stored.evoStats, item.activeSet = stored.activeSet;
    item.outfitId = stored.outfitId, item.evoRarity = stored.evoRarity, item.stats = stored.stats;
    MoveRefineCount(item);
    return item;
}

// What is also in the bag has just been taken out of one of the two: the lists are asked for anew.
std::vector<BagEntry> ClanStorageSection::VisibleStorageItems() {
    std::vector<BagEntry> items;
    if (!_storage) return items;
    const auto bag = InventoryController::Instance;
    const std::set<std::string> inBag = bag ? bag->CollectTrackedItemIds() : std::set<std::string>();
    std::set<std::string> seen;
    bool isStale = false;
    for (const ClanStorageItemData& stored : _storage->items) {
        // An item without an id cannot be taken out by one, and of a repeated id the first entry
        // counts. With a, b, a in the list and b in the bag, only a is shown, and b makes the
        // lists stale.
        if (stored.id.empty() || !seen.insert(stored.id).second) continue;
        if (inBag.contains(stored.id))
            isStale = true;
        else
            items.emplace_back(ToPlayerItem(stored));
    }
    if (isStale) RequestStorageResync();
    return items;
}

// BuildStorage comes through here after each list and each bag change, and the answers to these
// requests cause just those. Without the wait, an item that stays in both lists would make the
// client ask without end. Asked at second 10, it asks again at 13 at the earliest.
void ClanStorageSection::RequestStorageResync() {
    constexpr double STORAGE_RESYNC_COOLDOWN = 3;
    if (Clock::RealTime() < _nextStorageResyncAt) return;
    _nextStorageResyncAt = Clock::RealTime() + STORAGE_RESYNC_COOLDOWN;
    NetworkSender::SendRequestLoadItems();
    RequestList();
}

void ClanStorageSection::BuildStorage() {
    const ClanObjectBase* building = Building();
    if (!building) return;
    // The cells may get other items below, and the mark must not pass to one that nobody chose.
    if (_selectedStorageSlot) _selectedStorageSlot->SetSelected(false);
    std::vector<BagEntry> items = VisibleStorageItems();
    // The server's number of slots goes before the one in the building's data, which serves until
    // a list has come or when it names none.
    const int slots = _storage && _storage->slots > 0 ? _storage->slots : building->Data().storageSlot;
    // Pads with empty entries and never cuts items off. 30 items and 50 slots give 50 cells, 10
    // items and 250 slots give 200, and 230 items and 100 slots give 230. A negative number is
    // raised to 0 first, as it would turn into a huge size_t.
    items.resize(std::max(items.size(), std::min(size_t(std::max(slots, 0)), MostCells)));
    _cells.Show(items, [](Ref<UIInventoryItem>& cell, const BagEntry& entry) {
        if (entry)
            cell->SetData(entry);
        else
            cell->ResetData();
        cell->node.name = "stored_" + cell->ShownText();
    });
}

void ClanStorageSection::ShowStorageItemInfo(const BagEntry& entry, UIInventoryItem& cell) {
    if (_selectedStorageSlot) _selectedStorageSlot->SetSelected(false);
    _selectedStorageSlot = cell;
    cell.SetSelected(true);
    UIInventoryDescription::Show(entry, {.isFromInventory = true, .readOnly = true});
}

// ---- out and in

void ClanStorageSection::OpenWithdrawSplit(const BagEntry& entry, const UIInventoryItem& cell) {
    if (!ClanStorageSplitUI::CanSplit(entry, cell.GetDisplayQty())) return;
    // The id is copied, since the cell may show something else by the time the amount is
    // confirmed.
    ClanStorageSplitUI::Open(*this, cell.GetDisplayQty(),
                             [id = entry.Id()](int amount) { NetworkSender::SendClanStorageWithdraw(id, amount); });
}

void ClanStorageSection::OpenDepositPicker() {
    const ClanObjectBase* building = Building();
    if (!building) return;
    const ClanLevelStateMessage* level = ClanLevelCache::Get(building->OwnerClanId());
    // Keeps the id of the storehouse for which the bag was opened, so a later ShowFor does not
    // redirect the deposit.
    const auto deposit = [objectId = _objectId](const BagEntry& entry, int quantity) {
        if (entry.Item() && !entry.Id().empty()) NetworkSender::SendClanStorageDeposit(entry.Id(), quantity, objectId);
    };
    // While the clan's level is not known, the filter works with level 0.
    const auto filter = Filter<ClanStorageItemFilter>(level ? level->level : 0, STORAGE_ITEM_TYPES);
    ClanStorageSplitUI::PickFromBag(*this, filter, deposit);
}
