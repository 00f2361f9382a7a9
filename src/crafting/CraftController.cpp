#include "crafting/CraftController.h"

#include <algorithm>

#include "crafting/CraftButton.h"
#include "crafting/ItemCraftReturnView.h"
#include "crafting/OutfitSelectorView.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "hud/AvatarSnapshotService.h"
#include "items/FeatureCostUI.h"
#include "items/InventoryController.h"
#include "items/WorkshopOrders.h"
#include "protocol/NetworkEvents.h"
#include "session/Cosmetics.h"
#include "session/NetworkSender.h"
#include "session/SessionCaches.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"
#include "ui/ServiceErrorDisplay.h"

void CraftController::OnBuild() {
    auto& box = Window(*this, "ui.crafting.title", {.width = 960, .name = "crafting"});
    auto& page = box.Column({.frame = "ui/page", .padding = All(32), .gap = 24, .align = Align::Centre});
    auto& slots = page.Row({.gap = 16, .width = Fit});
    _primary = CraftButton::In(
        slots, "ui.crafting.blank", "Icons/EquipmentSlots/armor", [this] { HandleOpenPrimary(); }, "pickBlank");
    _material = CraftButton::In(
        slots, "ui.crafting.rune", "ItemIcons/rune/rune_0", [this] { HandleOpenMaterial(); }, "pickRune");
    _outfit = CraftButton::In(
        slots, "ui.crafting.outfit", "Icons/EquipmentSlots/cloak", [this] { HandleOpenOutfitInventory(); },
        "pickOutfit");
    _outfitImage = _outfit->Slot().Add<AvatarView>({.at = At::Everywhere, .margin = All(8)});
    page.Text("ui.crafting.hint", {.colour = Palette::Quiet, .align = Align::Centre});
    _evolvedRateText = page.Text({.align = Align::Centre, .name = "evolveRate"});
    _errorDisplay = ServiceErrorDisplay::In(box);

    auto& action = box.Row({.gap = 24});
    _featureCost = FeatureCostUI::In(action);
    _craftBtn = action.Button("btn.craft", [this] { HandleCraft(); }, {.style = ButtonStyle::Green, .name = "craft"});
}

void CraftController::OnEnable() {
    Listen(InventoryController::OnInventoryChanged, &CraftController::DropWhatIsGone);
    Listen(PlayerCurrencyManager::OnCurrencyChanged, &CraftController::RefreshCraftButton);
    Listen(NetworkEvents::OnPlayerOutfitsLoaded, &CraftController::HandleOutfitsLoaded);
    Listen(NetworkEvents::OnEvolveRatesUpdated, [this](float, float) { RefreshEvolveRateText(); });
    Listen(L10n::OnLanguageChanged, &CraftController::RefreshEvolveRateText);
    Listen(NetworkEvents::OnReturnCraftItem, &CraftController::HandleResultCraftItem);
    Listen(NetworkEvents::OnRoomReconnected, &CraftController::ResetCraft);  // the answer is lost
    ResetCraft();
}

void CraftController::ResetCraft() {
    _runeId.clear();
    _baseEquipmentId.clear();
    _pendingOutfitSelectorOpen = false;
    _primary->ResetIcon();
    _material->ResetIcon();
    ResetOutfit();
    _errorDisplay->Hide();
    SetCraftInFlight(false);
}

// ---- what goes in

void CraftController::HandleOpenPrimary() {
    const auto bag = InventoryController::Instance;
    if (!bag) return;
    bag->ShowInventoryUIOnly(
        {.filter = Filter<CraftEquipmentFilter>(), .onItemSelected = [this](const BagEntry& blank) {
             _baseEquipmentId = blank.Id();
             _primary->SetIcon(blank);
             RefreshCraftButton();
         }});
}

void CraftController::HandleOpenMaterial() {
    const auto bag = InventoryController::Instance;
    if (!bag) return;
    bag->ShowInventoryUIOnly({.filter = Filter<ItemTypeFilter>(std::vector<std::string>{"rune"}),
                              .onItemSelected = [this](const BagEntry& rune) {
                                  _runeId = rune.Id();
                                  _material->SetIcon(rune);
                                  RefreshCraftButton();
                              }});
}

// What was picked may have been sold or used up since.
void CraftController::DropWhatIsGone() {
    const auto bag = InventoryController::Instance;
    if (!bag->FindItem(_baseEquipmentId)) _primary->ResetIcon();
    if (!bag->FindItem(_runeId)) _material->ResetIcon();
    RefreshCraftButton();
}

// Known outfits are told at once.
void CraftController::HandleOpenOutfitInventory() {
    _pendingOutfitSelectorOpen = true;
    NetworkSender::SendLoadPlayerOutfits();
}

void CraftController::HandleOutfitsLoaded(const std::vector<PlayerOutfitData>& outfits) {
    if (!_outfitId.empty() && std::ranges::find(outfits, _outfitId, &PlayerOutfitData::id) == outfits.end()) {
        ResetOutfit();
    }
    if (!std::exchange(_pendingOutfitSelectorOpen, false)) return;
    std::vector<PlayerOutfitData> active;
    std::ranges::copy_if(outfits, std::back_inserter(active), &PlayerOutfitData::isActive);
    PanelDirectory::Get<OutfitSelectorView>()->Open(active, [this](auto& outfit) { HandleOutfitSelected(outfit); });
}

void CraftController::HandleOutfitSelected(const PlayerOutfitData& outfit) {
    _outfitId = outfit.id;
    _outfit->HideIcon();
    AvatarSnapshotService::RenderOutfitInto(outfit.slots, *_outfitImage);
    RefreshEvolveRateText();
}

void CraftController::ResetOutfit() {
    _outfitId.clear();
    _outfit->ResetIcon();
    _outfitImage->Hide();
    RefreshEvolveRateText();
}

// ---- what the player sees before the press

void CraftController::RefreshCraftButton() {
    const bool isAffordable = _featureCost->SetCost(CostGold, CurrencyType::gold);
    _craftBtn->reacts = !_inFlight && _primary->HasIcon() && _material->HasIcon() && isAffordable;
}

void CraftController::RefreshEvolveRateText() {
    const float rate = SessionCaches::CraftEvolveRate;
    const std::string percent = Filled("{0:0.#}", _outfitId.empty() ? 0 : rate);
    _evolvedRateText->Set(Literal(rate < 0 ? "" : L10n::Format("label.evolve_ratio", percent)));
}

void CraftController::SetCraftInFlight(bool inFlight) {
    _inFlight = inFlight;
    for (const auto& slot : {_primary, _material, _outfit}) slot->Slot().reacts = !inFlight;
    RefreshCraftButton();
}

// ---- the request and its answer

void CraftController::HandleCraft() {
    const auto bag = InventoryController::Instance;
    const BagEntry rune = bag->FindItem(_runeId), blank = bag->FindItem(_baseEquipmentId);
    if (!rune || !blank) return Log::Warning("[CraftController] Rune hoặc phôi equipment chưa chọn.");
    _errorDisplay->Hide();
    SetCraftInFlight(true);
    WorkshopOrders::Place(WorkshopOrders::Crafting, {.used = {rune, blank}});
    NetworkSender::SendCraftingItemWithBase(_runeId, blank.Item()->itemType, _outfitId, _baseEquipmentId);
}

// Bag and purse have taken it already, and what was made is shown by its own panel.
void CraftController::HandleResultCraftItem(const CraftingResult& result) {
    constexpr float ShowsFailureFor = 4;
    switch (result.Type()) {
        case ResultType::None: return SetCraftInFlight(false);
        case ResultType::Success: return ResetCraft();
        case ResultType::Failed: break;
    }
    ResetCraft();
    _errorDisplay->ShowError(L10n::GetServerMsg("msg", "crafting_fail"), ShowsFailureFor);
}
