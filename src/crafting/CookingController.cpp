#include "crafting/CookingController.h"

#include <algorithm>

#include "actors/StaticNpcController.h"
#include "bag/UIInventoryItem.h"
#include "engine/Log.h"
#include "items/InventoryController.h"
#include "items/PlayerStatsUI.h"
#include "items/StatRarity.h"
#include "items/StatRowUI.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Workshops.h"
#include "session/NetworkSender.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/ServiceErrorDisplay.h"

void CookingController::BuildInputs(Box& page) {
    constexpr const char* names[SlotCount] = {"pickFood1", "pickFood2", "pickFood3"};
    auto& slots = page.Row({.gap = 32, .width = Fit});
    for (size_t i = 0; i < SlotCount; ++i)
        _foodPickers[i] =
            AddPicker(slots, names[i], "ItemIcons/food/food_0", [=, this] { HandleFoodSlotRequested(i); });
    _errorDisplay = ServiceErrorDisplay::In(page);
}

void CookingController::BuildResult(Box& result) {
    _effectsPage = result.Column({.frame = "ui/page", .gap = 12, .name = "soupEffects"});
    _effects.In(*_effectsPage, [](Box& page) { return Ref(PlayerStatsUI::In(page)); });
}

void CookingController::OnEnable() {
    StaticNpcController::NotifyServiceOpened();
    WorkshopPanelBase::OnEnable();
    Listen(InventoryController::OnInventoryChanged, &CookingController::DropWhatIsGone);
    Listen(NetworkEvents::OnCookingResult, &CookingController::HandleCookingResult);
}

std::string CookingController::RateText() const { return L10n::Get("ui.cooking.hint"); }

// ---- what goes in

bool CookingController::HasSelection() const {
    return std::ranges::all_of(_foods, [](const BagEntry& food) { return bool(food); });
}

void CookingController::HandleFoodSlotRequested(size_t slot) {
    if (const auto bag = InventoryController::Instance)
        bag->ShowInventoryUIOnly({.filter = Filter<ItemTypeFilter>(std::vector{std::string(ItemTypes::FOOD)}),
                                  .onItemSelected = [=, this](const BagEntry& food) { OnFoodSelected(slot, food); }});
}

int CookingController::CountSlotUses(const BagEntry& food) const { return int(std::ranges::count(_foods, food)); }

// A cell of the bag stands for all rows of its kind and hands over the first of them. Once that one is used up, the
// next serves; nothing when there is none.
BagEntry CookingController::WithPieceLeft(const BagEntry& picked) const {
    const auto hasPieceLeft = [&](const BagEntry& food) { return CountSlotUses(food) < food.Item()->quantity; };
    if (hasPieceLeft(picked)) return picked;
    for (const BagEntry& food : InventoryController::Instance->In(BagPlace::ItemPage))
        if (food.IsItemOf(ItemTypes::FOOD) && food.Item()->evolved == picked.Item()->evolved && !food.IsLocked() &&
            hasPieceLeft(food))
            return food;
    return {};
}

void CookingController::OnFoodSelected(size_t slot, const BagEntry& picked) {
    SetFood(slot, {});
    const BagEntry food = WithPieceLeft(picked);
    const auto other = std::ranges::find(_foods, picked);
    if (!food && other != _foods.end()) SetFood(size_t(other - _foods.begin()), {});  // its last piece moves here
    SetFood(slot, food ? food : picked);
    _errorDisplay->Hide();
    HideGained();
    RefreshAll();
}

void CookingController::SetFood(size_t slot, const BagEntry& food) {
    _foods[slot] = food;
    _foodPickers[slot]->SetData(food, 1);
}

// It may have been eaten by a foal meanwhile.
void CookingController::DropWhatIsGone() {
    for (size_t i = 0; i < SlotCount; ++i) {
        const BagEntry food = _foods[i];
        if (food && (!InventoryController::Instance->Has(food) || food.Item()->quantity < CountSlotUses(food)))
            SetFood(i, {});
    }
    RefreshAll();
}

void CookingController::ClearSelection() {
    for (size_t i = 0; i < SlotCount; ++i) SetFood(i, {});
    _errorDisplay->Hide();
}

// ---- the request and its answer

void CookingController::OnActionClicked() {
    const auto tier = [this](size_t slot) { return _foods[slot].Item()->evolved; };
    SendRequest(
        [&] { NetworkSender::SendCooking(_foods[0].Id(), tier(0), _foods[1].Id(), tier(1), _foods[2].Id(), tier(2)); });
}

// Bag and purse have taken it already.
void CookingController::HandleCookingResult(const CookingResultMessage& result) {
    ClearSelection();
    if (!result.success) {
        Log::Warning("[CookingController] Cooking thất bại: " + result.message);
        _errorDisplay->ShowError(Refusal(result.message, "msg.cooking_fail"));
    } else if (result.resultFood) {
        ShowGained("ui.cooking.result", {BagEntry(*result.resultFood)});
        ShowEffects(*result.resultFood);
    }
    Unlock();
}

// A soup without lines of its own strengthens what its tier stands for, nobody knows by how much.
static std::vector<Stat> DisplayStats(const PlayerItem& soup) {
    constexpr size_t Most = 4;
    std::vector<Stat> lines = soup.extEffects;
    std::erase_if(lines, [](const Stat& line) { return line.key.empty(); });
    if (lines.size() > Most) lines.resize(Most);
    const bool isKnown = soup.evolved >= 0 && soup.evolved < int(PlayerStatNames.size());
    if (soup.extEffects.empty() && isKnown) lines.push_back({PlayerStatNames[size_t(soup.evolved)], 0});
    return lines;
}

void CookingController::ShowEffects(const PlayerItem& soup) {
    _effects.Show(DisplayStats(soup), [](Ref<PlayerStatsUI>& row, const Stat& line) {
        if (line.value > 0)
            row->ShowText(line.key, "+" + StatRowUI::FormatValue(line.key, line.value),
                          StatRarityResolver::GetColor(line.key, line.value));
        else
            row->ShowText(line.key, "-", White);
    });
    _effectsPage->Show(_effects.Count() > 0);
}
