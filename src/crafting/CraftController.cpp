/*
 * Gathers a blank, a rune and, if wanted, an outfit, and sends them off as one crafting request.
 * Blank and rune come straight from the bag through Pick, but the outfit takes a detour: a click
 * sets a flag and asks for the outfits, and HandleOutfitsLoaded opens the selector once they are
 * there. Of the outfit only its id is kept, empty for none, and both the rate text and the request
 * read it. The answer empties the cells again unless its type is None.
 */
#include "crafting/CraftController.h"

#include <algorithm>

#include "bag/UIInventoryItem.h"
#include "crafting/OutfitSelectorView.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "hud/AvatarSnapshotService.h"
#include "items/InventoryController.h"
#include "protocol/Cosmetics.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Workshops.h"
#include "session/NetworkSender.h"
#include "session/SessionCaches.h"
#include "ui/IconLoader.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"

void CraftController::BuildInputs(Box& page) {
    auto& slots = page.Row({.gap = 16, .width = Fit});
    const auto add = [&](const char* name, const char* caption, const char* picture, std::function<void()> open) {
        auto& slot = slots.Column({.gap = 12, .align = Align::Centre, .width = 272});
        UIInventoryItem& cell = AddPicker(slot, name, picture, open);
        slot.Text(caption, {.colour = Palette::Quiet, .align = Align::Centre, .width = Fill});
        return Ref(cell);
    };
    // The callback reads the member and not the new cell, which exists only once add has returned;
    // by the first click the member is set.
    _basePicker = add("pickBlank", "ui.crafting.blank", "Icons/EquipmentSlots/armor",
                      [this] { Pick(Filter<CraftEquipmentFilter>(), _basePicker); });
    _runePicker = add("pickRune", "ui.crafting.rune", "ItemIcons/rune/rune_0",
                      [this] { Pick(Filter<ItemTypeFilter>(ItemTypes::RUNE), _runePicker); });
    // The outfit is drawn on a layer above its cell. That layer, not the cell, is what
    // _outfitShown hides while no outfit is chosen.
    auto& outfit = add("pickOutfit", "ui.crafting.outfit", "Icons/EquipmentSlots/cloak", [this] {
                       HandleOpenOutfitInventory();
                   })->Layers({.frame = "ui/cell/common", .padding = All(8), .at = At::Everywhere});
    _outfitImage = outfit.Add<AvatarView>({.width = Fill, .height = Fill});
    _outfitShown = outfit;
    page.Text("ui.crafting.hint", {.colour = Palette::Quiet, .align = Align::Centre});
}

void CraftController::OnEnable() {
    if (const auto bag = InventoryController::Instance) bag->HideInventoryUI();
    WorkshopPanelBase::OnEnable();
    Listen(NetworkEvents::OnPlayerOutfitsLoaded, &CraftController::HandleOutfitsLoaded);
    // The numbers that come with the event are ignored, since RateText takes the rate from the
    // session cache.
    Listen(NetworkEvents::OnEvolveRatesUpdated, [this](float, float) { RefreshAll(); });
}

std::string CraftController::RateText() const {
    // A negative rate gives no text at all. Without an outfit the rate shown is 0, whatever the
    // cache holds: a cached 12.5 reads 12.5 with an outfit and 0 without.
    const float rate = SessionCaches::CraftEvolveRate;
    return rate < 0 ? "" : L10n::Format("label.evolve_ratio", Filled("{0:0.#}", _outfitId.empty() ? 0 : rate));
}

// ---- what goes in

bool CraftController::HasSelection() const { return !_basePicker->IsEmpty() && !_runePicker->IsEmpty(); }

// The callback keeps a reference to the cell's member and runs after this call has ended, so pass
// one of the panel's own pickers, never a local copy.
void CraftController::Pick(FilterPtr filter, const Ref<UIInventoryItem>& into) {
    InventoryController::Instance->ShowInventoryUIOnly(
        {.filter = std::move(filter), .onItemSelected = [this, &into](const BagEntry& entry) {
             into->SetData(entry);
             const PlayerItem& item = *entry.Item();
             // Comparing addresses tells which picker was filled: a blank is announced with its
             // picture, a rune is not.
             if (&into == &_basePicker) OnItemTypeSelected(IconLoader::LoadItemIconByType(item.itemType, item.evolved));
             RefreshAll();
         }});
}

void CraftController::DropWhatIsGone() {
    // Looks after blank and rune only; an outfit that is gone is dropped in HandleOutfitsLoaded.
    for (const auto& cell : {_basePicker, _runePicker})
        if (!InventoryController::Instance->Has(cell->GetItem())) cell->ResetData();
}

// Known outfits are told at once.
void CraftController::HandleOpenOutfitInventory() {
    // Must be set before the request goes out, because outfits already known are told at once and
    // the handler would then find the flag still false.
    _pendingOutfitSelectorOpen = true;
    NetworkSender::SendLoadPlayerOutfits();
}

void CraftController::HandleOutfitsLoaded(const std::vector<PlayerOutfitData>& outfits) {
    // Runs at every load, asked for or not, so a chosen outfit that is no longer in the list is
    // dropped even when no selector opens.
    if (std::ranges::find(outfits, _outfitId, &PlayerOutfitData::id) == outfits.end()) SetOutfit({});
    // Reads the flag and resets it in one step: one click opens the selector once, and later loads
    // leave it closed.
    if (!std::exchange(_pendingOutfitSelectorOpen, false)) return;
    std::vector<PlayerOutfitData> active;
    std::ranges::copy_if(outfits, std::back_inserter(active), &PlayerOutfitData::isActive);
    PanelDirectory::Get<OutfitSelectorView>()->Open(active, [this](auto& outfit) { SetOutfit(outfit); });
}

void CraftController::SetOutfit(const PlayerOutfitData& outfit) {
    // An empty outfit serves to take the choice back: its empty id hides the layer and brings the
    // shown rate to 0.
    _outfitId = outfit.id;
    _outfitShown->Show(!_outfitId.empty());
    AvatarSnapshotService::RenderOutfitInto(outfit.slots, *_outfitImage);
    RefreshAll();
}

void CraftController::ClearSelection() {
    WorkshopPanelBase::ClearSelection();
    _outfitId.clear();
    _outfitShown->Hide();
    // Otherwise outfits still on their way would open the selector over a panel that has just been
    // cleared.
    _pendingOutfitSelectorOpen = false;
}

// ---- the request and its answer

void CraftController::OnActionClicked() {
    const BagEntry rune = _runePicker->GetItem(), blank = _basePicker->GetItem();
    // The sending lambda refers to the locals above, so it has to run before this method returns.
    SendRequest(
        NetworkEvents::OnReturnCraftItem, &CraftController::HandleResultCraftItem,
        [&] { NetworkSender::SendCraftingItemWithBase(rune.Id(), blank.Item()->itemType, _outfitId, blank.Id()); },
        {.used = {rune, blank}});
}

// Bag and purse have taken it already, and what was made is shown by its own panel.
void CraftController::HandleResultCraftItem(const CraftingResult& result) {
    constexpr float ShowsFailureFor = 4;
    // None leaves the cells filled. Any other type empties them, and Failed adds an error on top.
    if (result.Type() == ResultType::None)
        Log::Info("[CraftController] ResultType.None");
    else
        ClearSelection();
    if (result.Type() == ResultType::Failed) ShowError(L10n::GetServerMsg("msg", "crafting_fail"), ShowsFailureFor);
}
