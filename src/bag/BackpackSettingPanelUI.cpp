/*
 * Edits a saved set of equipment as a draft. Open copies the set into _draft; a tap on a slot
 * opens the bag with a filter, and the chosen entry's id goes into the draft through SetSlot.
 * Refresh redraws everything from the draft after each change and compares its stats with those of
 * what is worn. Nothing reaches the server before HandleSave.
 */
#include "bag/BackpackSettingPanelUI.h"

#include "bag/LoadoutPreview.h"
#include "engine/Widgets.h"
#include "items/PlayerStatsManager.h"
#include "items/StatRowUI.h"
#include "protocol/Backpacks.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"

void BackpackSettingPanelUI::OnBuild() {
    auto& box = Window(*this, "ui.backpack.window", {.name = "loadout"});
    _titleText = box.Heading({}, {.align = Align::Centre, .width = Fill, .name = "loadoutTitle"});
    auto& slots = box.Grid({.columns = 3, .gap = 16});
    // _slots follows the order of EquipmentManager::Slots, and Refresh pairs the two by index.
    for (size_t i = 0; i < _slots.size(); ++i) _slots[i] = AddSlot(slots, EquipmentManager::Slots[i]);
    _stats = PlayerStatsManager::In(box);
    _stats->node.element->SetHeight(760);
    auto& answers = box.Row({.gap = 24});
    answers.Button("ui.backpack.reset", [this] { HandleReset(); },
                   {.style = ButtonStyle::Blue, .name = "resetLoadout"});
    answers.Button("ui.backpack.save", [this] { HandleSave(); }, {.name = "saveLoadout"});
}

BackpackSettingPanelUI::Slot BackpackSettingPanelUI::AddSlot(Box& grid, const char* slotKey) {
    constexpr float Size = 144;
    auto& place = grid.Column({.gap = 4, .align = Align::Centre, .width = 300});
    auto& cell = place.Add<UIInventoryItem>({.width = Size, .height = Size, .name = std::string("set_") + slotKey});
    auto& emptyIcon = cell.Add<Image>({.at = At::Centre}, IconLoader::LoadEquipmentSlotIcon(slotKey));
    const std::string key = slotKey;
    // A filled cell, a double tap and an empty cell all lead to the same choice. The key is held
    // as a string of its own by each handler, since they run long after this method.
    Listen(cell.OnItemClicked, [this, key](const BagEntry&, UIInventoryItem&) { HandleSlotClicked(key); });
    Listen(cell.OnItemDoubleClicked, [this, key](const BagEntry&) { HandleSlotClicked(key); });
    Listen(cell.OnEmptySlotClicked, [this, key](UIInventoryItem&) { HandleSlotClicked(key); });
    auto& bonus = StatRowUI::In(place.Row({.align = Align::Centre, .height = 44}), {.gap = 8, .width = Fit});
    return {cell, emptyIcon, bonus};
}

void BackpackSettingPanelUI::Open(const BackpackDto& backpack) {
    // A copy: choices made here do not touch the session's set. It must be there before Refresh,
    // which reads nothing else for the slots.
    _draft = backpack;
    Open();
    Refresh();
}

void BackpackSettingPanelUI::RefreshIfShowing(const BackpackDto& fresh) {
    // The list renews every set, but only the one being edited matters here. It replaces the whole
    // draft, choices not yet saved included.
    if (!IsOpen() || fresh.id != _draft.id) return;
    _draft = fresh;
    Refresh();
}

void BackpackSettingPanelUI::OnEnable() {
    // The draft holds ids and the pieces are looked up in the bag, so a change there can change
    // what is shown.
    Listen(InventoryController::OnInventoryChanged, &BackpackSettingPanelUI::Refresh);
}

void BackpackSettingPanelUI::Close() {
    // The bag may still be open to choose a piece for this panel, so it is closed along with it.
    if (const auto bag = InventoryController::Instance) {
        bag->HideInventoryUI();
        bag->HideMountInventoryUI();
    }
    UIPanelBase::Close();
}

// ---- changing it

void BackpackSettingPanelUI::HandleSlotClicked(const std::string& slotKey) {
    const auto bag = InventoryController::Instance;
    if (!bag) return;
    // Runs later, when an entry is tapped in the bag, and therefore keeps its own copy of the key.
    const auto choose = [this, slotKey](const BagEntry& entry) { SetSlot(slotKey, entry.Id()); };
    // Mounts have their own list in the bag, with a filter of their own; the other slots filter
    // the items by the slot's key.
    if (slotKey == "mount")
        bag->ShowMountInventoryUIOnly(Filter<BackpackMountFilter>(), choose);
    else
        bag->ShowInventoryUIOnly({.filter = Filter<ItemTypeFilter>(slotKey), .onItemSelected = choose});
}

void BackpackSettingPanelUI::SetSlot(const std::string& slotKey, const std::string& id) {
    _draft.SetSlot(slotKey, id);
    Refresh();
}

void BackpackSettingPanelUI::HandleReset() {
    // Empties the draft alone; the saved set stays until this is saved too.
    for (const char* slot : EquipmentManager::Slots) _draft.SetSlot(slot, "");
    Refresh();
}

// It stays open when nobody could hear it.
void BackpackSettingPanelUI::HandleSave() {
    if (_draft.id.empty() || !NetworkSender::IsConnected()) return;
    Value items = Value::Map();
    // Every slot is sent, an emptied one as an empty text, so that the server hears of removed
    // pieces as well.
    for (const char* slot : EquipmentManager::Slots) items.Set(slot, _draft.GetSlot(slot));
    NetworkSender::SendBackpackSave(_draft.id, items);
    Close();
}

// ---- showing it

BagEntry BackpackSettingPanelUI::Chosen(const std::string& slotKey) const {
    // Gives an empty entry for an empty slot or while there is no bag; callers must test the entry
    // before use.
    const auto bag = InventoryController::Instance;
    const std::string id = _draft.GetSlot(slotKey);
    if (!bag || id.empty()) return {};
    return slotKey == "mount" ? bag->FindMount(id) : bag->FindItem(id);
}

static std::string ShortId(const std::string& id) {
    // Keeps the end of a long id: "abcdefgh" becomes "cdefgh", while one of six signs or fewer
    // stays whole.
    constexpr size_t Length = 6;
    return id.size() > Length ? id.substr(id.size() - Length) : id;
}

// What the pieces bring, with the bonus of those whose set works.
template <class IsActivated>
static Outfitting SumOf(const std::vector<BagEntry>& pieces, IsActivated isActivated) {
    Outfitting sum;
    for (const BagEntry& piece : pieces) {
        if (const PlayerItem* item = piece.Item()) {
            sum.Add(item->stats);
            // An item's own stats always count, its evolved ones only if the given test says that
            // its set works.
            if (isActivated(*item)) sum.Add(item->evoStats);
        }
        if (const PlayerMount* mount = piece.Mount()) {
            sum.Add(mount->ext_effect);
            // Assigned and not added, unlike the stats: this relies on there being one mount among
            // the pieces.
            sum.shares = mount->evo_effect;
        }
    }
    return sum;
}

void BackpackSettingPanelUI::Refresh() {
    _titleText->Set(Literal(L10n::Format("ui.backpack.title", _draft.slotIndex, ShortId(_draft.id))));
    std::vector<BagEntry> worn, chosen;
    for (size_t i = 0; i < _slots.size(); ++i) {
        const char* slot = EquipmentManager::Slots[i];
        worn.push_back(EquipmentManager::GetSlotByType(slot));
        // The reference holds only until the next emplace_back, which may move the vector's
        // contents; all its uses lie within this round.
        const BagEntry& entry = chosen.emplace_back(Chosen(slot));
        _slots[i].cell->SetData(entry);
        _slots[i].emptyIcon->Show(!entry);
        RefreshSlotBonus(*_slots[i].bonus, entry);
    }
    // Two tests for two outfits: what is worn is judged by EquipmentManager, what is chosen by the
    // pieces in the draft. With one test for both, a set completed only in the draft would be
    // counted wrongly.
    const auto works = [](const PlayerItem& item) { return EquipmentManager::IsOutfitSetActivated(item); };
    const auto wouldWork = [this](const PlayerItem& item) { return IsDraftSetActivated(item); };
    const PlayerObject* player = GameManager::PlayerData();
    _stats->ApplySnapshot(StatsWith(player ? *player : PlayerObject(), SumOf(worn, works), SumOf(chosen, wouldWork)));
}

void BackpackSettingPanelUI::RefreshSlotBonus(StatRowUI& row, const BagEntry& entry) const {
    const PlayerItem* item = entry.Item();
    const PlayerMount* mount = entry.Mount();
    // The row is active only if there is a first evolved stat, and the lines below read element 0
    // relying on that. Past the mount's return, the item is therefore present.
    row.node.SetActive((item && !item->evoStats.empty()) || (mount && !mount->evo_effect.empty()));
    if (!row.node.IsActiveSelf()) return;
    if (mount) return row.SetMountEvolved(mount->evo_effect[0].key, mount->evo_effect[0].value, mount->evo_rarity);
    row.SetEvolved(item->evoStats[0].key, item->evoStats[0].value, item->activeSet);
    row.SetActivated(IsDraftSetActivated(*item));
}

// A set works when the draft holds at least activeSet pieces of the same outfit. With activeSet 3,
// two pieces give 2 >= 3 and no bonus; the third turns it on for each of them.
bool BackpackSettingPanelUI::IsDraftSetActivated(const PlayerItem& item) const {
    if (item.outfitId.empty() || item.activeSet < 1) return false;
    // Either is enough: the item's own mark, or that its outfit is owned.
    if (!item.owned && !EquipmentManager::IsOutfitOwned(item.outfitId)) return false;
    const auto ofSet = [&](const char* slot) {
        const BagEntry entry = Chosen(slot);
        // A mount or an empty slot has no item and does not count towards the set.
        return entry.Item() && entry.Item()->outfitId == item.outfitId;
    };
    return std::ranges::count_if(EquipmentManager::Slots, ofSet) >= item.activeSet;
}
