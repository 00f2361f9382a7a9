/*
 * Draws the supplies and stones of a clan's hall as rows of cells, and turns taps on them into
 * requests to the server. ShowFor chooses the building, and Build fills the rows from
 * ClanLevelCache and ClanUpkeepCache. Deposits and withdrawals need the right rank and then a turn
 * from TakeTurn, which holds back the next request through _levelBusyUntil. HandleClanLevelResult
 * frees the turn and, after a stone was given, opens the picker again for the same tier.
 */
#include "clan/ClanLevelSection.h"

#include <algorithm>

#include "bag/UIInventoryItem.h"
#include "clan/ClanStorageSplitUI.h"
#include "engine/Clock.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "items/InventoryController.h"
#include "items/StoneItem.h"
#include "land/ClanObjectBase.h"
#include "protocol/ClanTerritory.h"
#include "protocol/NetworkEvents.h"
#include "session/ClanCache.h"
#include "session/ClanSupplies.h"
#include "session/ClanZones.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/Notify.h"

// ---- its rows

ClanLevelSection& ClanLevelSection::In(Box& box) {
    auto& list = box.List({.height = 860, .name = "clanLevel"});
    auto& section = list.node.Add<ClanLevelSection>();
    section._list = list;
    section._rows.In(list, [&section](Box& rows) { return Ref(section.MakeRow(rows)); });
    list.Hide();
    return section;
}

ClanLevelSection::Row& ClanLevelSection::MakeRow(Box& list) {
    auto& page = list.Column({.frame = "ui/page", .padding = All(20), .gap = 12});
    Row& row = page.node.Add<Row>();
    row.title = page.Row({.frame = "ui/strip", .width = Fill}).Text({.markup = true, .width = Fill});
    // The handlers hold the row and read its tier when tapped. Build may give the same row another
    // tier later, so a tier copied here could be out of date.
    row.cells.In(page.Grid({.columns = 8, .gap = 8}), [this, &row](Box& cells) {
        auto& cell = cells.Add<UIInventoryItem>({.width = 104, .height = 104});
        cell.Listen(cell.OnItemDoubleClicked,
                    [this, &row](const BagEntry& entry) { TakeOut(row.tier, entry, entry.Item()->quantity); });
        cell.Listen(cell.OnItemHold, [this, &row](const BagEntry& entry, UIInventoryItem& at) {
            // Only supplies can be split, and only from 2 on. Stones are shown one to a cell and
            // are withdrawn by tier.
            if (row.tier != UPKEEP || at.GetDisplayQty() < 2) return;
            ClanStorageSplitUI::Open(*this, at.GetDisplayQty(),
                                     [this, entry](int amount) { TakeOut(UPKEEP, entry, amount); });
        });
        cell.Listen(cell.OnEmptySlotClicked, [this, &row](UIInventoryItem&) {
            row.tier == UPKEEP ? OpenUpkeepPicker() : OpenLevelPicker(row.tier);
        });
        return Ref(cell);
    });
    return row;
}

void ClanLevelSection::OnEnable() {
    Listen(NetworkEvents::OnClanLevelResult, &ClanLevelSection::HandleClanLevelResult);
    // No result will come to free the turn, so it is freed here. Clearing _levelAskedFor gets the
    // new request past the cooldown.
    Listen(LostAnswers::OnGivenUp, [this] {
        _levelBusyUntil = 0;
        _levelAskedFor.clear();
        if (const ClanObjectBase* building = Building()) RequestClanLevel(*building);
    });
}

void ClanLevelSection::OnDisable() {
    CloseLevelPicker();
    _levelAskedFor.clear();
}

// ---- whose hall

const ClanObjectBase* ClanLevelSection::Building() const { return ClanObjectBase::Find(_objectId); }

bool ClanLevelSection::ShowsLevelUpgrade(const ClanObjectBase& building) {
    return building.IsMainObject() && !building.IsCollapsed() && building.IsSameClanAsLocal() &&
           ClanZones::IsClanBuildMode(building.OwnerClanId());
}

bool ClanLevelSection::CanManageClanLevel() { return ClanCache::HasRank({"leader", "deputy"}); }

void ClanLevelSection::RequestClanLevel(const ClanObjectBase& building) {
    constexpr double LEVEL_ASK_COOLDOWN = 5;
    if (!building.IsMainObject() && building.Data().storageSlot <= 0) return;
    // A repeat for the same building is dropped for five seconds if the cache holds its level.
    // Asked at 100, a call at 103 is dropped and one at 105 goes out. With nothing in the cache,
    // each call asks again.
    const bool isKnown = _levelAskedFor == building.ObjectId() &&
                         Clock::RealTime() - _levelAskedAt < LEVEL_ASK_COOLDOWN &&
                         ClanLevelCache::Get(building.OwnerClanId());
    if (isKnown) return;
    _levelAskedFor = building.ObjectId();
    _levelAskedAt = Clock::RealTime();
    NetworkSender::SendClanLevelInfo(building.OwnerClanId());
}

void ClanLevelSection::ShowFor(const ClanObjectBase* building) {
    // Only the id is kept, and Building() looks it up anew each time. The building may be gone by
    // then, so callers must expect null.
    _objectId = building && ShowsLevelUpgrade(*building) ? building->ObjectId() : "";
    _list->Show(!_objectId.empty());
    if (_objectId.empty()) return CloseLevelPicker();
    Build();
}

// ---- what they hold

static int StonesPerRow(const ClanLevelStateMessage& state) {
    // Never returns 0 or less, because Build divides by it. A perLevel of 500 gives 200 cells, and
    // one of 0 gives 20.
    constexpr int Most = 200, Usual = 20;
    return state.perLevel > 0 ? std::min(state.perLevel, Most) : Usual;
}

// The supplies, each full row of stones, and the first that is not full. Of a great many stones the last rows are
// shown, where there is still something to give.
void ClanLevelSection::Build() {
    constexpr int MostStones = 1000;
    const ClanObjectBase* building = Building();
    if (!building) return;
    const ClanLevelStateMessage* level = ClanLevelCache::Get(building->OwnerClanId());
    const ClanUpkeepStateMessage* upkeep = ClanUpkeepCache::Get(building->OwnerClanId());
    std::vector<int> tiers;
    if (upkeep) tiers.push_back(UPKEEP);
    const int rows = level ? std::min(level->maxLevel, ClanLevelCache::FullRows(*level) + 1) : 0;
    // At 200 stones to a row there is room for 1000 / 200 = 5 rows. With 11 full rows and a
    // maxLevel of 30, rows is 12 and firstRow 7, so tiers 7 to 11 are shown.
    const int firstRow = level ? std::max(0, rows - MostStones / StonesPerRow(*level)) : 0;
    for (int tier = firstRow; tier < rows; ++tier) tiers.push_back(tier);
    _rows.Show(tiers, [&](Ref<Row>& row, int tier) {
        row->tier = tier;
        // Both pointers hold here: UPKEEP is in the list only if upkeep was found, and the other
        // tiers only if level was.
        tier == UPKEEP ? ShowUpkeep(*row, *upkeep) : ShowStones(*row, *level);
    });
    const auto isDone = [&](int picked) {
        // The larger of the two counts, so a row cut to 200 cells is not done before its real
        // perLevel of, say, 500 is reached. With a perLevel of 0 the 20 shown cells decide.
        const int perRow = std::max(level->perLevel, StonesPerRow(*level));
        return picked < level->level || ClanLevelCache::Stones(*level, picked) >= perRow;
    };
    // The check of level must come first, because isDone reads through it.
    if (level && _levelPickerTier && isDone(*_levelPickerTier)) CloseLevelPicker();
}

// A cell knows by its thing's id whether a second tap still means the same.
static BagEntry Supply(std::string id, std::string type, int evolved, int quantity, std::string name) {
    PlayerItem item;
    item.id = std::move(id), item.itemType = std::move(type), item.itemName = std::move(name);
    item.evolved = evolved, item.quantity = quantity;
    return BagEntry(std::move(item));
}

void ClanLevelSection::ShowStones(Row& row, const ClanLevelStateMessage& state) {
    constexpr float LEVEL_ACTIVATED_ALPHA = 0.45f;
    const int tier = row.tier, filled = ClanLevelCache::Stones(state, tier);
    const int perRow = StonesPerRow(state);
    const bool isActivated = tier < state.level;
    const std::string name = StoneItem::ColoredName(tier);
    row.title->Set(isActivated ? L10n::Format("clan.level.row_active", tier + 1, name)
                               : L10n::Format("clan.level.row_pending", tier + 1, name, filled, perRow));
    // Starts with empty entries, which become the cells of missing stones: 7 given of 20 leave 13
    // empty. The loop stops at perRow, since more stones may be given than there are cells.
    std::vector<BagEntry> stones(static_cast<size_t>(perRow));
    for (int i = 0; i < std::min(filled, perRow); ++i)
        stones[size_t(i)] = Supply("stone_" + std::to_string(tier), "stone", tier, 1, StoneItem::DisplayName(tier));
    row.cells.Show(stones, [isActivated](Ref<UIInventoryItem>& cell, const BagEntry& stone) {
        stone ? cell->SetData(stone) : cell->ResetData();
        cell->node.name = stone ? "givenStone" : "missingStone";
        cell->HideQuantity();
        // Both values are set for each cell on each pass, because a cell may have shown a stone of
        // an activated level before.
        cell->opacity = isActivated && stone ? LEVEL_ACTIVATED_ALPHA : 1;
        cell->catches = !(isActivated && stone);
    });
}

void ClanLevelSection::ShowUpkeep(Row& row, const ClanUpkeepStateMessage& state) {
    // The cast on the first number makes the whole sum 64 bits wide, so three large int amounts
    // can't overflow it.
    const bool isPending = int64_t(state.pendingMaterial) + state.pendingWood + state.pendingIron > 0;
    row.title->Set(L10n::Format(isPending ? "clan.upkeep.row_title_pending" : "clan.upkeep.row_title",
                                ClanUpkeepCache::StackCount(state), state.slots));
    std::vector<BagEntry> stacks;
    for (const auto& [type, quantity] : ClanUpkeepCache::Slots(state))
        stacks.push_back(Supply("upkeep_" + type, type, 0, quantity, Names::Item(type)));
    // Adds empty cells up to the number of slots, but never cuts off a stack that is there. With 5
    // stacks and 3 slots, 5 cells remain. The clamp turns a negative count into 0 and limits a
    // huge one to MostSlots.
    stacks.resize(std::max(stacks.size(), size_t(std::clamp(state.slots, 0, ClanUpkeepCache::MostSlots))));
    row.cells.Show(stacks, [](Ref<UIInventoryItem>& cell, const BagEntry& stack) {
        stack ? cell->SetData(stack) : cell->ResetData();
        // The name comes from what the cell shows, so it has to be set after the data.
        cell->node.name = "supply_" + cell->ShownText();
        cell->opacity = 1;
        cell->catches = true;
    });
}

// ---- one request at a time

bool ClanLevelSection::TakeTurn() {
    constexpr double LEVEL_BUSY_TIMEOUT = 3;
    // Returning true also claims the turn, so ask for it last, right before sending. Claimed at
    // 10, it is refused at 12 and free again at 13, even if no result came; a result frees it
    // sooner.
    if (Clock::RealTime() < _levelBusyUntil) return false;
    _levelBusyUntil = Clock::RealTime() + LEVEL_BUSY_TIMEOUT;
    return true;
}

bool ClanLevelSection::MayManage(const char* otherwise) {
    if (!CanManageClanLevel()) Notify(L10n::Get(otherwise));
    return CanManageClanLevel();
}

void ClanLevelSection::TakeOut(int tier, const BagEntry& entry, int quantity) {
    // TakeTurn stands last, so a wrong rank or a quantity of 0 doesn't use up the turn.
    if (!MayManage(tier == UPKEEP ? "msg.clan_upkeep.not_leader" : "msg.clan_level.not_leader") || quantity <= 0 ||
        !TakeTurn())
        return;
    if (tier == UPKEEP)
        NetworkSender::SendClanUpkeepWithdraw(entry.Item()->itemType, quantity);
    else
        NetworkSender::SendClanLevelWithdraw(tier);
}

// ---- stones, one after the other

void ClanLevelSection::OpenLevelPicker(int tier) {
    const auto bag = InventoryController::Instance;
    if (!MayManage("msg.clan_level.not_leader") || !bag) return;
    // The tier marks a series of stones and outlasts each single pick. _levelPickerOpen only tells
    // that the bag was opened from here and nothing has been picked yet.
    _levelPickerTier = tier;
    _levelPickerOpen = true;
    bag->ShowInventoryUIOnly({.filter = Filter<StoneTierFilter>(tier, tier, 1),
                              .onItemSelectedQty = Bound(*this, [this](const BagEntry& entry, int) {
                                  // The tier stays set, for by it HandleClanLevelResult knows that
                                  // the series goes on.
                                  _levelPickerOpen = false;
                                  if (!entry.Item() || entry.Id().empty()) return;
                                  if (TakeTurn())
                                      NetworkSender::SendClanLevelDeposit(entry.Id());
                                  else
                                      _levelPickerTier.reset();
                              })});
}

void ClanLevelSection::CloseLevelPicker() {
    _levelPickerTier.reset();
    const auto bag = InventoryController::Instance;
    // The exchange clears the flag even without a bag. The inventory is hidden only if this
    // section opened it, not when the player did so for something else.
    if (std::exchange(_levelPickerOpen, false) && bag && bag->IsOpenInventory()) bag->HideInventoryUI();
}

// The next stone is picked at once, until the row is full or the bag has none left.
void ClanLevelSection::HandleClanLevelResult(const ClanLevelResultMessage& result) {
    _levelBusyUntil = 0;
    const ClanObjectBase* building = Building();
    if (!result.success) {
        _levelPickerTier.reset();
        if (building && (result.message == "msg.clan_level.changed" || result.message == "msg.clan_upkeep.changed")) {
            // The cooldown would otherwise hold back the request, and the rows would keep the old
            // state.
            _levelAskedFor.clear();
            RequestClanLevel(*building);
        }
        return;
    }
    // An empty _levelPickerTier equals no tier, so a result that comes after the series was ended
    // opens nothing. Neither does one that finds the picker open already.
    if (result.op != "deposit" || result.tier != _levelPickerTier || _levelPickerOpen) return;
    const ClanLevelStateMessage* level = building ? ClanLevelCache::Get(building->OwnerClanId()) : nullptr;
    // The stone may not be counted yet.
    const bool isFull = !level || ClanLevelCache::Stones(*level, result.tier) + 1 >= level->perLevel;
    const auto bag = InventoryController::Instance;
    if (bag && !isFull && bag->GetTotalQuantity("stone", result.tier) > 0)
        OpenLevelPicker(result.tier);
    else
        _levelPickerTier.reset();
}

// ---- supplies

int ClanLevelSection::UpkeepRoomFor(const ClanUpkeepStateMessage& state, std::string_view type) {
    const auto found = std::ranges::find(ClanUpkeepCache::Types, type);
    if (found == ClanUpkeepCache::Types.end()) return 0;
    const int number = int(found - ClanUpkeepCache::Types.begin());
    const int64_t stack = ClanUpkeepCache::StackOf(state, number);
    // What lies in the last, unfinished stack. With stacks of 100, a stock of 250 leaves 50. A
    // negative stock counts as 0, and the stack size must be above 0 for the remainder.
    const int64_t rest = std::max(ClanUpkeepCache::Stock(state, number), 0) % stack;
    const int64_t freeCells = std::max<int64_t>(0, state.slots - ClanUpkeepCache::StackCount(state));
    // With 6 slots and 4 stacks in all, the example has 2 free cells, so the room is 50 + 200 =
    // 250. If the last stack is exactly full, only the free cells count. The sum is made in 64
    // bits and brought into the range of int at the end.
    return Saturated<int>(double((rest > 0 ? stack - rest : 0) + freeCells * stack));
}

void ClanLevelSection::OpenUpkeepPicker() {
    if (!MayManage("msg.clan_upkeep.not_leader")) return;
    _levelPickerOpen = false;  // it may have been closed by hand
    const std::vector<std::string> types(ClanUpkeepCache::Types.begin(), ClanUpkeepCache::Types.end());
    const auto deposit = Bound(*this, [this](const BagEntry& entry, int quantity) { DepositUpkeep(entry, quantity); });
    ClanStorageSplitUI::PickFromBag(*this, Filter<ItemTypeFilter>(types), deposit);
}

void ClanLevelSection::DepositUpkeep(const BagEntry& entry, int quantity) {
    const ClanObjectBase* building = Building();
    const ClanUpkeepStateMessage* state = building ? ClanUpkeepCache::Get(building->OwnerClanId()) : nullptr;
    // The state is fetched anew, since it may have changed while the player was choosing. The busy
    // time is only read here: a tap during the wait brings no notice, and a full store claims no
    // turn.
    if (!entry.Item() || entry.Id().empty() || quantity <= 0 || !state || Clock::RealTime() < _levelBusyUntil) return;
    const int room = UpkeepRoomFor(*state, entry.Item()->itemType);
    if (room <= 0) return Notify(L10n::Get("msg.clan_upkeep.full"));
    // Sends no more than fits: of 400 chosen with room for 250, 250 go out.
    if (TakeTurn()) NetworkSender::SendClanUpkeepDeposit(entry.Id(), std::min(quantity, room));
}
