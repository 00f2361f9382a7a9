/*
 * Holds the player's items and mounts in one list for each BagPlace and keeps these lists in step
 * with the flags on the records. Server data arrives as full lists through TakeList or as single
 * changes; a known id has its record updated in place, so entries held elsewhere see the new
 * values. Changes end in Changed, which moves entries whose flags no longer fit their list, tells
 * of worn pieces and then raises OnInventoryChanged. ChangeTogether holds that back until a batch
 * is done.
 */
#include "items/InventoryController.h"

#include <algorithm>
#include <ranges>
#include <unordered_set>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "items/EquipmentManager.h"
#include "items/ItemStackConfig.h"
#include "items/QuestSession.h"
#include "protocol/Breeding.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Potions.h"
#include "protocol/Workshops.h"
#include "ui/ItemTypes.h"

// ---- what there is

// Pets can't be ridden, so nothing takes them from their page.
BagPlace InventoryController::PlaceOf(const BagEntry& entry) {
    // Worn is tested before selected, so a thing with both flags lies with the worn ones and takes
    // no quick bar cell.
    const bool isPet = entry.Mount() && entry.Mount()->isPet;
    if (entry.IsEquipped() && !isPet) return BagPlace::Worn;
    if (entry.IsSelected() && !isPet) return BagPlace::QuickBar;
    return PageOf(entry);
}

BagPlace InventoryController::PageOf(const BagEntry& entry) {
    return entry.Mount() || entry.IsItemOf(EGG_TYPE) ? BagPlace::MountPage : BagPlace::ItemPage;
}

// Comes in the order of BagPlace: worn, quick bar, item page, mount page.
std::vector<BagEntry> InventoryController::playerInventoryItemList() const {
    std::vector<BagEntry> all;
    for (auto& place : _places) all.insert(all.end(), place.begin(), place.end());
    return all;
}

std::string InventoryController::MyEntryId() {
    if (!Instance) return "";
    for (const BagEntry& entry : Instance->playerInventoryItemList())
        if (const PlayerMount* mount = entry.Mount(); mount && !mount->arenaEntryId.empty()) return mount->arenaEntryId;
    return "";
}

template <class Places, class Test>
static BagEntry FindEntry(const Places& places, Test test) {
    for (auto& place : places)
        if (const auto found = std::ranges::find_if(place, test); found != place.end()) return *found;
    return {};
}

// The kind is tested along with the id, so a mount with the same id is never taken for the item.
BagEntry InventoryController::FindItem(const std::string& id) const {
    return FindEntry(_places, [&](const BagEntry& entry) { return entry.Item() && entry.Id() == id; });
}

BagEntry InventoryController::FindMount(const std::string& id) const {
    return FindEntry(_places, [&](const BagEntry& entry) { return entry.Mount() && entry.Id() == id; });
}

bool InventoryController::Has(const BagEntry& entry) const {
    return entry && FindEntry(_places, [&](const BagEntry& other) { return other == entry; });
}

// Looks only at the page the entry would lie on; what is worn or on the quick bar counts as not
// there.
bool InventoryController::IsInventoryHasItemYet(const BagEntry& entry) const {
    return std::ranges::count(In(PageOf(entry)), entry) > 0;
}

std::set<std::string> InventoryController::CollectTrackedItemIds() const {
    std::set<std::string> ids;
    for (const BagEntry& entry : playerInventoryItemList())
        if (entry.Item()) ids.insert(entry.Id());
    return ids;
}

// For a splittable type this adds up the entries on the pages, by tier where tiers stack apart.
// Two tier 2 entries of 5 and 7 give 12 for either; a type that can't be split gives just its own
// quantity.
int InventoryController::StackTotal(const PlayerItem& item) const {
    if (!ItemStackConfig::IsStackSplittable(item.itemType)) return item.quantity;
    const bool isByTier = ItemTypes::IsStackByEvolved(item.itemType);
    return GetTotalQuantity(item.itemType, isByTier ? std::optional(item.evolved) : std::nullopt);
}

int InventoryController::GetTotalQuantity(std::string_view itemType, std::optional<int> evolved) const {
    // Summed in 64 bits and capped at the end, so large piles can't wrap around. Negative
    // quantities count as 0: entries of -1 and 4 make 4.
    int64_t total = 0;
    for (const BagPlace page : {BagPlace::ItemPage, BagPlace::MountPage})
        for (const BagEntry& entry : In(page))
            if (entry.IsItemOf(itemType) && (!evolved || entry.Item()->evolved == *evolved))
                total += std::max(0, entry.Item()->quantity);
    return Saturated<int>(total);
}

// ---- full lists

// Whatever the row leaves out, the record keeps.
static void TakeOver(PlayerItem& known, PlayerItem row) {
    // Only the two texts are rescued. Everything else, the worn and selected flags included, is
    // overwritten, so callers have to run Changed afterwards.
    if (row.itemName.empty()) row.itemName = known.itemName;
    if (row.itemDescription.empty()) row.itemDescription = known.itemDescription;
    known = std::move(row);
}

// How far a young one has grown may be told by messages of its own only.
static void TakeOver(PlayerMount& known, PlayerMount row) {
    if (!row.mount) row.mount = known.mount;
    if (row.is_baby && row.baby_effect.empty()) row.baby_effect = known.baby_effect;
    // A total of 0 or less marks a row that brings no growth data. The five fields are kept as a
    // group, so that stage, phase, countdown and quest go on belonging together.
    if (row.is_baby && row.stage_total <= 0) {
        row.stage_index = known.stage_index;
        row.stage_total = known.stage_total;
        row.phase = known.phase;
        row.countdown_seconds = known.countdown_seconds;
        row.baby_quest = known.baby_quest;
    }
    known = std::move(row);
}

// Null for an entry of the other kind; TakeList relies on this to leave mounts alone while it
// takes items, and the other way round.
template <class Record>
static Record* RecordIn(const BagEntry& entry) {
    if constexpr (std::is_same_v<Record, PlayerItem>)
        return entry.Item();
    else
        return entry.Mount();
}

// Should the server say that two pieces are worn in one slot, the later one is. What has no slot is worn nowhere.
template <class Record>
static std::vector<Record> WornOnce(std::vector<Record> rows) {
    // The empty name is taken from the start, so a piece without a slot fails the insert and loses
    // its flag. Rows are walked backwards: of two worn helmets A and B, B comes first and keeps
    // the slot, and A is set to not worn.
    std::unordered_set<std::string> taken{""};
    for (Record& row : std::views::reverse(rows)) {
        if (!row.isEquipped) continue;
        const BagEntry entry(row);
        // An equipped pet isn't placed with the worn things, so its flag stays as sent and it
        // doesn't block the mount slot.
        if (InventoryController::PlaceOf(entry) == BagPlace::Worn)
            row.isEquipped = taken.insert(EquipmentManager::SlotFor(entry)).second;
    }
    return rows;
}

// Known things keep their record and their place, what isn't in the list is gone.
template <class Record>
void InventoryController::TakeList(const std::vector<Record>& rows) {
    // Gathers the known entries of this kind by id, so that each row finds its record without a
    // search through the lists.
    std::unordered_map<std::string, BagEntry> known;
    for (auto& place : _places)
        for (const BagEntry& entry : place)
            if (RecordIn<Record>(entry)) known.emplace(entry.Id(), entry);

    std::unordered_set<std::string> sent;
    for (const Record& row : WornOnce(rows)) {
        if (row.id.empty()) continue;
        if constexpr (std::is_same_v<Record, PlayerItem>) RememberTexts(row);
        sent.insert(row.id);
        // For a new id the lookup creates an empty entry, which the else branch then fills. Should
        // the same id come twice in one list, the second row therefore updates the first instead
        // of adding a double.
        if (BagEntry& entry = known[row.id]) {
            TakeOver(*RecordIn<Record>(entry), row);
        } else {
            entry = BagEntry(row);
            Add(entry);
        }
    }
    // Removes only entries of the kind that was sent. An empty list thus clears that kind
    // altogether.
    for (auto& place : _places)
        std::erase_if(place, [&](auto& entry) { return RecordIn<Record>(entry) && !sent.contains(entry.Id()); });
    Changed();
}

// The template's body is in this source file, so other files can link only against the kinds
// instantiated here.
template void InventoryController::TakeList(const std::vector<PlayerItem>& rows);
template void InventoryController::TakeList(const std::vector<PlayerMount>& rows);

// The first texts for an itemId stay, unless they had no description and a later row has one; then
// name and description are replaced together.
void InventoryController::RememberTexts(const PlayerItem& row) {
    if (row.itemId.empty()) return;
    const auto [known, isNew] = _templateByItemId.try_emplace(row.itemId, Texts{row.itemName, row.itemDescription});
    if (!isNew && known->second.description.empty() && !row.itemDescription.empty())
        known->second = {row.itemName, row.itemDescription};
}

void InventoryController::FillTexts(PlayerItem& row) const {
    const auto known = _templateByItemId.find(row.itemId);
    if (known == _templateByItemId.end()) return;
    if (row.itemName.empty()) row.itemName = known->second.name;
    if (row.itemDescription.empty()) row.itemDescription = known->second.description;
}

// ---- changes between them

void InventoryController::Add(BagEntry entry) {
    // This only logs: PlaceOf ignores the selected flag of a pet, so it still goes to its page
    // below.
    const PlayerMount* mount = entry.Mount();
    if (mount && mount->isPet && mount->isSelected)
        Log::Warning("[SubInventory] BLOCKED pet from sub-inventory: id=" + mount->id + " type=" + mount->petType);
    const BagPlace place = PlaceOf(entry);
    _places[size_t(place)].push_back(std::move(entry));
}

void InventoryController::Remove(const BagEntry& entry) {
    for (auto& place : _places) std::erase(place, entry);
    Changed();
}

void InventoryController::ChangeTogether(const std::function<void()>& changes) {
    {
        // The hold ends with this inner block. If it lasted until Changed was called, that call
        // would return at once and nobody would hear of the batch.
        const auto changing = _isChanging.Take();
        changes();
    }
    Changed();
}

void InventoryController::Changed() {
    if (_isChanging) return;
    // Movers are collected over all lists first and added afterwards, so no list grows while it is
    // being walked. An item on its page that is now flagged as worn leaves that list and goes to
    // the end of the worn one.
    std::vector<BagEntry> moved;
    for (size_t i = 0; i < _places.size(); ++i) {
        const auto leaves = [&](const BagEntry& entry) { return PlaceOf(entry) != BagPlace(i); };
        std::ranges::copy_if(_places[i], std::back_inserter(moved), leaves);
        std::erase_if(_places[i], leaves);
    }
    for (BagEntry& entry : moved) Add(std::move(entry));
    // Listeners to the equip events are told before those who redraw the whole inventory.
    TellOfWorn();
    OnInventoryChanged();
}

void InventoryController::TellOfWorn() {
    // The new state is stored before any event goes out, so a listener that causes another Changed
    // is compared with it and the same piece isn't announced twice. The loops run over local
    // copies, which such a call can't alter.
    const std::vector<BagEntry> before = std::exchange(_toldWorn, In(BagPlace::Worn)), now = _toldWorn;
    const auto isIn = [](const std::vector<BagEntry>& worn, const BagEntry& entry) {
        return std::ranges::find(worn, entry) != worn.end();
    };
    // Leaving comes before arriving: when one helmet replaces another, listeners hear of the old
    // one going and then of the new one.
    for (const BagEntry& entry : before)
        if (!isIn(now, entry)) EquipmentManager::InvokeUnEquipEvent(entry);
    for (const BagEntry& entry : now)
        if (!isIn(before, entry)) EquipmentManager::InvokeEquipEvent(entry);
}

void InventoryController::AddItemToInventory(PlayerItem item) {
    // Remembered texts of the same itemId are tried first; what is still blank after that TakeOver
    // fills from the known record.
    FillTexts(item);
    if (const BagEntry known = FindItem(item.id))
        TakeOver(*known.Item(), std::move(item));
    else
        Add(BagEntry(std::move(item)));
    Changed();
}

void InventoryController::AddMountToInventory(PlayerMount mount) {
    if (const BagEntry known = FindMount(mount.id))
        TakeOver(*known.Mount(), std::move(mount));
    else
        Add(BagEntry(std::move(mount)));
    Changed();
}

void InventoryController::RemoveItemFromInventory(const std::string& itemId) {
    if (const BagEntry entry = FindItem(itemId)) Remove(entry);
}

void InventoryController::RemoveMountFromInventory(const std::string& mountId) {
    if (mountId.empty()) return;
    if (const BagEntry entry = FindMount(mountId))
        Remove(entry);
    else
        Log::Warning("[InventoryController] RemoveMountFromInventory: không tìm thấy mountId=" + mountId);
}

// Takes the new total, not a difference. Mounts have no quantity and are ignored; 0 or less
// removes the entry, and Remove itself calls Changed.
void InventoryController::SetQuantity(const BagEntry& entry, int quantity) {
    if (!entry.Item()) return;
    if (quantity <= 0) return Remove(entry);
    entry.Item()->quantity = quantity;
    Changed();
}

void InventoryController::UseUpOne(const BagEntry& entry) {
    // A quantity of 1 becomes 0, which removes the item. The test also covers the empty entry that
    // RemovePotion passes on for an unknown id.
    if (entry.Item()) SetQuantity(entry, entry.Item()->quantity - 1);
}

// Rows carry totals. A known item takes over the quantity alone, while an unknown one joins with
// its whole record, provided there is more than 0 of it.
void InventoryController::ApplyStacks(const std::vector<PlayerItem>& rows) {
    if (rows.empty()) return;
    ChangeTogether([&] {
        for (const PlayerItem& row : rows) {
            if (row.id.empty()) continue;
            if (const BagEntry known = FindItem(row.id))
                SetQuantity(known, row.quantity);
            else if (row.quantity > 0)
                AddItemToInventory(row);
        }
    });
}

// What is found is never worn or at hand yet. What has no id yet comes with the list, quest points with the quests.
void InventoryController::TakeLoot(std::vector<PlayerItem> rows) {
    std::erase_if(rows, [](const PlayerItem& row) { return row.itemType == QuestSession::POINT_ITEM_TYPE; });
    if (rows.empty()) return;
    // A row without an id can't be stored, so the full list is asked for; OnItemGained is still
    // raised for it below.
    if (std::ranges::count(rows, "", &PlayerItem::id)) NetworkEvents::OnRequestReloadItems();
    for (const PlayerItem& row : rows) {
        // The row holds the new total, and the event needs the growth. With 5 known and 8 sent, 5
        // is swapped out and 3 is reported; for a new item before stays 0 and the full 8 is.
        int64_t before = 0;
        if (const BagEntry known = FindItem(row.id)) {
            before = std::exchange(known.Item()->quantity, row.quantity);
        } else if (!row.id.empty()) {
            PlayerItem item = row;
            // Cleared before Add, since PlaceOf would otherwise put the find straight into a slot
            // or onto the quick bar.
            item.isEquipped = item.isSelected = false;
            FillTexts(item);
            Add(BagEntry(std::move(item)));
        }
        OnItemGained(row, Saturated<int>(double(row.quantity - before)));
    }
    Changed();
}

void InventoryController::ApplyPotionExtract(const PotionExtractResultMessage& result) {
    if (!result.success) return;
    ChangeTogether([&] {
        ApplyStacks(result.stacks);
        if (result.potion) AddItemToInventory(*result.potion);
    });
    // An answer that lacks the stacks or the potion leaves the bag incomplete, so the full list is
    // requested to make up for it.
    if (result.stacks.empty() || !result.potion) NetworkEvents::OnRequestReloadItems();
}

// ---- babies

void InventoryController::UpdateMountBabyStage(const BabyStageUpdateMessage& update) {
    const BagEntry entry = FindMount(update.mountId);
    if (!entry)
        return Log::Warning("[InventoryController] UpdateMountBabyStage: không tìm thấy mountId=" + update.mountId);
    // An unknown mount is logged even for a failed update; a failed one for a known mount changes
    // nothing.
    if (!update.success) return;
    PlayerMount& mount = *entry.Mount();
    if (update.is_baby) mount.is_baby = *update.is_baby;
    // Another phase has another quest, or none.
    const auto take = [](int& known, int sent) { return sent >= 0 && std::exchange(known, sent) != sent; };
    // A negative number means not sent and keeps the old value. With stage 1 known, 2 is stored
    // and counts as a next stage, while 1 or -1 doesn't. Each result has its own line because
    // joining the calls with || would skip storing the phase whenever the stage had changed.
    const bool isNextStage = take(mount.stage_index, update.stage_index);
    const bool isNextPhase = take(mount.phase, update.phase);
    // On a new stage or phase an absent quest clears the old one; otherwise absence leaves it as
    // it was.
    if (isNextStage || isNextPhase || update.baby_quest) mount.baby_quest = update.baby_quest;
    if (update.stage_total > 0) mount.stage_total = update.stage_total;
    // Taken over unconditionally, unlike its neighbours, so each successful update sets the
    // countdown anew.
    mount.countdown_seconds = update.countdown_seconds;
    if (update.ext_effect) mount.ext_effect = *update.ext_effect;
    if (update.baby_effect) mount.baby_effect = *update.baby_effect;
    if (update.evo_effect) mount.evo_effect = *update.evo_effect;
    if (!update.evo_rarity.empty()) mount.evo_rarity = update.evo_rarity;
    if (update.mount) mount.mount = update.mount;
    Log::Info(
        Filled("[InventoryController] Baby stage updated: id={0} stage={1}/{2} phase={3} is_baby={4} ext={5} baby={6}",
               mount.id, mount.stage_index, mount.stage_total, mount.phase, int(mount.is_baby), mount.DebugExtEffect(),
               mount.DebugBabyEffect()));
    Changed();
}
