/*
 * Draws six equipment slots round the figure, with a page of stat lines below. Show() takes over
 * the lists, drops what is not equipped, redraws each slot and then chooses the same slot again; a
 * tap goes straight to Choose(), which fills the page or puts a hint there. One index runs through
 * it all: it names the slot in _slots, in EquipmentManager::Slots and in the lookups, so their
 * order must agree.
 */
#include "hud/InfoPanelMiddle.h"

#include <algorithm>

#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "hud/OutfitPreviewCharacter.h"
#include "items/CellFrame.h"
#include "items/EquipmentManager.h"
#include "items/StatRarity.h"
#include "items/StatRowUI.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "ui/IconLoader.h"

// The index of the mount in EquipmentManager::Slots. ItemIn() refuses it and MountIn() answers to
// no other, so a slot never holds both an item and a mount.
static constexpr size_t MountSlot = 5;
static constexpr float BonusHeight = 40;  // kept, so that nothing moves when a bonus comes or goes

InfoPanelMiddle& InfoPanelMiddle::In(Box& box) {
    return box.Column({.gap = 20, .name = "equipment"}).node.Add<InfoPanelMiddle>();
}

void InfoPanelMiddle::OnCreate() {
    Box& box = *node.Get<Box>();
    auto& row = box.Row({.gap = 12});
    auto& left = row.Column({.gap = 8, .width = 200});
    _preview = row.Add<OutfitPreviewCharacter>({.width = Fill, .height = Fill});
    auto& right = row.Column({.gap = 8, .width = 200});
    // Slots 0 to 2 go to the left of the figure, 3 to 5 to the right, the mount thus last on the
    // right.
    for (size_t slot = 0; slot < _slots.size(); ++slot) _slots[slot] = AddSlot(slot < 3 ? left : right, slot);

    // As high as most pieces need, so that nothing moves when one is chosen.
    auto& page = box.Layers({.frame = "ui/page", .height = 256});
    _statHint = page.Text({.colour = Palette::Quiet, .align = Align::Centre, .width = Fill});
    auto& stats = page.List({.gap = 4, .height = Fill, .name = "pieceStats"});
    _statRows.In(stats, [](Box& list) { return Ref<PlayerStatsUI>(PlayerStatsUI::In(list)); });
    _statPage = page;
    _statContainer = stats;
}

InfoPanelMiddle::Slot InfoPanelMiddle::AddSlot(Box& column, size_t slot) {
    constexpr float Overhang = 12;  // of the frame round what is chosen
    // The gap equals the overhang, so the frame of the chosen piece, which reaches 12 beyond the
    // button, ends where the bonus row begins.
    auto& place = column.Column({.gap = Overhang, .align = Align::Centre});
    auto& button =
        place.Button([this, slot] { Choose(slot); },
                     {.frame = "ui/cell/empty", .width = 144, .height = 144, .name = EquipmentManager::Slots[slot]});
    auto& icon = button.Image("");
    auto& chosen = button.Image("ui/select", {.at = At::Everywhere, .margin = All(-Overhang)});
    auto& bonus = StatRowUI::In(place.Row({.align = Align::Centre}), {.gap = 8, .width = Fit});
    return {button, icon, chosen, bonus};
}

void InfoPanelMiddle::Show(const std::string& username, std::vector<PlayerItem> items, std::vector<PlayerMount> mounts,
                           bool allowInteraction) {
    // The preview has to come before the moves below, which empty both lists. It gets them whole,
    // with what is not equipped.
    _preview->ShowPlayer(username, items, mounts);
    _items = std::move(items);
    _mounts = std::move(mounts);
    std::erase_if(_items, [](auto& item) { return !item.isEquipped; });
    // Mounts without a description go too, because RefreshSlot() reads mount->mount->type
    // unchecked.
    std::erase_if(_mounts, [](auto& mount) { return !mount.isEquipped || !mount.mount; });
    _allowInteraction = allowInteraction;
    _statPage->Show(allowInteraction);
    for (size_t slot = 0; slot < _slots.size(); ++slot) RefreshSlot(slot);
    Choose(_chosen);  // what comes into the bag meanwhile takes nothing away from a reader
}

// ---- slots

const PlayerItem* InfoPanelMiddle::ItemIn(size_t slot) const {
    if (slot == MountSlot) return nullptr;
    // If two equipped items have the same type, the first wins. The pointer leads into _items and
    // holds only until the next Show().
    const auto item = std::ranges::find_if(
        _items, [&](auto& item) { return Utf8::EqualsIgnoringCase(item.itemType, EquipmentManager::Slots[slot]); });
    return item == _items.end() ? nullptr : &*item;
}

// The last one that was saddled is the one that is ridden.
const PlayerMount* InfoPanelMiddle::MountIn(size_t slot) const {
    return slot == MountSlot && !_mounts.empty() ? &_mounts.back() : nullptr;
}

static const Stat* GetFirstValidStat(const std::vector<Stat>& stats) {
    const auto stat = std::ranges::find_if(stats, [](auto& stat) { return stat.value > 0; });
    return stat == stats.end() ? nullptr : &*stat;
}

void InfoPanelMiddle::RefreshSlot(size_t slot) {
    auto& [button, icon, chosen, bonus] = _slots[slot];
    const PlayerItem* item = ItemIn(slot);
    const PlayerMount* mount = MountIn(slot);
    const Sprite* picture = item    ? IconLoader::LoadItemIconByType(item->itemType, item->evolved)
                            : mount ? IconLoader::LoadMountIconByType(mount->mount->type, mount->evolved)
                                    : nullptr;
    // An empty slot, or a piece whose picture is not found, shows the slot's own icon.
    icon->Set(picture ? picture : IconLoader::LoadEquipmentSlotIcon(EquipmentManager::Slots[slot]));
    button->SetFace(CellFrame(item ? BagEntry(*item) : mount ? BagEntry(*mount) : BagEntry()));

    const Stat* mountBonus = mount ? GetFirstValidStat(mount->evo_effect) : nullptr;
    const bool hasBonus = mountBonus || (item && GetFirstValidStat(item->evoStats));
    bonus->node.SetActive(_allowInteraction && hasBonus);
    // The height is set on the row round the bonus, which stays active, so the column keeps its 40
    // even while the bonus itself is switched off. Without interaction no slot shows a bonus and
    // the room is given up.
    bonus->node.Parent()->element->SetHeight(_allowInteraction ? BonusHeight : Auto);
    if (mountBonus) bonus->SetMountEvolved(mountBonus->key, mountBonus->value, mount->evo_rarity);
    if (item && hasBonus) ShowItemBonus(*bonus, *item);
}

// The bonus of an outfit works while enough pieces of it are worn.
void InfoPanelMiddle::ShowItemBonus(StatRowUI& row, const PlayerItem& item) const {
    // The caller must have made sure that there is a stat above zero, for the result is
    // dereferenced unchecked.
    const Stat& bonus = *GetFirstValidStat(item.evoStats);
    row.SetEvolved(bonus.key, bonus.value, item.activeSet);
    // Pieces without an outfit all have the same empty id and would otherwise count as one set.
    const auto worn = item.outfitId.empty() ? 0 : std::ranges::count(_items, item.outfitId, &PlayerItem::outfitId);
    // With an activeSet of 4, three worn pieces leave the bonus inactive and the fourth activates
    // it. The id is tested once more because an activeSet of 0 would be met by a count of 0.
    row.SetActivated(item.owned && !item.outfitId.empty() && worn >= item.activeSet);
}

// ---- stat lines

void InfoPanelMiddle::Choose(std::optional<size_t> slot) {
    // Where looking closer is not allowed, any choice is dropped, so a tap leads only to the hint.
    _chosen = _allowInteraction ? slot : std::nullopt;
    // An empty optional equals no index, so without a choice all the frames are hidden.
    for (size_t i = 0; i < _slots.size(); ++i) _slots[i].chosen->Show(i == _chosen);
    if (!_chosen) return ShowHint("character.choose_piece");
    if (const PlayerItem* item = ItemIn(*_chosen)) return ShowItemStatInDisplay(item->stats);
    if (const PlayerMount* mount = MountIn(*_chosen)) return ShowItemStatInDisplay(mount->ext_effect);
    ShowHint("character.empty_slot");
}

void InfoPanelMiddle::ShowHint(Label hint) {
    _statContainer->Hide();
    _statHint->Set(std::move(hint));
    _statHint->Show();
}

void InfoPanelMiddle::ShowItemStatInDisplay(const std::vector<Stat>& stats) {
    // A copy, because the filter below must not remove anything from the stats of the piece
    // itself.
    std::vector<Stat> lines = stats;
    std::erase_if(lines, [](auto& stat) { return stat.value <= 0; });
    if (lines.empty()) return ShowHint("character.no_stats");
    _statContainer->Show();
    _statHint->Hide();
    _statRows.Show(lines, [](auto& row, const Stat& stat) {
        row->UpdateStat(stat.key, stat.value);
        row->SetRowColor(StatRarityResolver::GetColor(stat.key, stat.value));
    });
}
