/*
 * Chooses an outfit to take apart and asks for that. The picker does not open on the click:
 * OpenPicker sets `_pendingOpen` and requests the outfits, and HandleOutfitsLoaded opens the
 * selector when they arrive. Each list that arrives also checks the present selection, whether or
 * not a click asked for it.
 */
#include "crafting/StoneRecycleOutfitView.h"

#include <algorithm>

#include "crafting/OutfitSelectorView.h"
#include "engine/Utf8.h"
#include "protocol/Cosmetics.h"
#include "session/NetworkSender.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/PanelDirectory.h"

static bool Eligible(const PlayerOutfitData& outfit) {
    constexpr size_t WholeOutfit = 5;
    return !outfit.isActive && !outfit.isMarketListed && !outfit.isDefault && outfit.slots.size() >= WholeOutfit;
}

void StoneRecycleOutfitView::OnEnable() {
    StoneRecyclePanelBase::OnEnable();
    // A click from an earlier showing of the panel must not open the selector when this first list
    // arrives.
    _pendingOpen = false;
    Listen(NetworkEvents::OnPlayerOutfitsLoaded, &StoneRecycleOutfitView::HandleOutfitsLoaded);
    NetworkSender::SendLoadPlayerOutfits();
}

// ---- what goes in

// Outfits that are known already come at once.
void StoneRecycleOutfitView::OpenPicker() {
    // Set before the request, since the list may arrive within that call.
    _pendingOpen = true;
    NetworkSender::SendLoadPlayerOutfits();
}

// An outfit is shown by its helmet, or else by its armour.
BagEntry StoneRecycleOutfitView::PictureOf(const PlayerOutfitData& outfit) {
    BagEntry picture;
    // The helmet comes last so that it overwrites the armour. With neither, the picture stays
    // empty.
    for (const std::string_view type : {ItemTypes::ARMOR, ItemTypes::HELMET})
        for (const OutfitSlotData& slot : outfit.slots)
            if (Utf8::EqualsIgnoringCase(slot.slotType, type)) picture = StackOf(type, slot.evolved);
    return picture;
}

void StoneRecycleOutfitView::HandleOutfitsLoaded(const std::vector<PlayerOutfitData>& outfits) {
    std::vector<PlayerOutfitData> eligible;
    std::ranges::copy_if(outfits, std::back_inserter(eligible), Eligible);
    // Looked up among the eligible ones, so an outfit that has become active or listed since it
    // was picked is dropped as well.
    if (HasSelection() && !std::ranges::count(eligible, _outfitId, &PlayerOutfitData::id)) {
        ClearSelection();
        RefreshAll();
    }
    // Read and reset in one step, so one click opens the selector once.
    if (!std::exchange(_pendingOpen, false)) return;
    if (eligible.empty()) Notify(L10n::Get("msg.stone.outfit_not_eligible"));
    PanelDirectory::Get<OutfitSelectorView>()->Open(eligible, [this](const PlayerOutfitData& outfit) {
        _outfitId = outfit.id;
        ShowPicked(PictureOf(outfit), StoneRarityRules::RecycleTiers(outfit));
    });
}

// ---- the request

void StoneRecycleOutfitView::OnActionClicked() {
    SendAfterQuestion("msg.stone.recycle_confirm_outfit",
                      [id = _outfitId] { NetworkSender::SendStoneDecomposeOutfit(id); }, {.usedOutfit = _outfitId});
}
