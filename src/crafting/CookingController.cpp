/*
 * Lets the player fill three slots with food from the bag, sends them off as one request and shows
 * the soup that comes back. A tap on a slot opens the inventory, and the choice goes through
 * OnFoodSelected, which minds how many pieces each row of the bag has left. The slots are the only
 * record of the choice: HasSelection, CountSlotUses and the request all read them. DisplayStats
 * then turns the soup into the lines that ShowEffects lists.
 */
#include "crafting/CookingController.h"

#include <algorithm>

#include "actors/StaticNpcController.h"
#include "bag/UIInventoryItem.h"
#include "engine/Log.h"
#include "items/InventoryController.h"
#include "items/PlayerStatsUI.h"
#include "items/StatRarity.h"
#include "items/StatRowUI.h"
#include "protocol/Workshops.h"
#include "session/NetworkSender.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"

void CookingController::BuildInputs(Box& page) {
    constexpr const char* names[SlotCount] = {"pickFood1", "pickFood2", "pickFood3"};
    auto& slots = page.Row({.gap = 32, .width = Fit});
    // The handler takes its own copy of i, as it runs at a tap, long after this loop has ended.
    for (size_t i = 0; i < SlotCount; ++i)
        _foodPickers[i] =
            AddPicker(slots, names[i], "ItemIcons/food/food_0", [=, this] { HandleFoodSlotRequested(i); });
}

void CookingController::BuildResult(Box& result) {
    _effectsPage = result.Column({.frame = "ui/page", .gap = 12, .name = "soupEffects"});
    _effects.In(*_effectsPage, [](Box& page) { return Ref(PlayerStatsUI::In(page)); });
}

void CookingController::OnEnable() {
    StaticNpcController::NotifyServiceOpened();
    WorkshopPanelBase::OnEnable();
}

std::string CookingController::RateText() const { return L10n::Get("ui.cooking.hint"); }

// ---- what goes in

bool CookingController::HasSelection() const {
    // All three slots must be filled; there is no soup of one or two foods.
    return std::ranges::none_of(_foodPickers, [](const auto& slot) { return slot->IsEmpty(); });
}

void CookingController::HandleFoodSlotRequested(size_t slot) {
    InventoryController::Instance->ShowInventoryUIOnly(
        {.filter = Filter<ItemTypeFilter>(ItemTypes::FOOD),
         .onItemSelected = [=, this](const BagEntry& food) { OnFoodSelected(*_foodPickers[slot], food); }});
}

static const BagEntry& FoodIn(const Ref<UIInventoryItem>& slot) { return slot->GetItem(); }

int CookingController::CountSlotUses(const BagEntry& food) const {
    return int(std::ranges::count(_foodPickers, food, FoodIn));
}

// A cell of the bag stands for all rows of its kind and hands over the first of them. Once that one is used up, the
// next serves; nothing when there is none.
BagEntry CookingController::WithPieceLeft(const BagEntry& picked) const {
    // A row of 2 pieces that already lies in two slots has none left, since 2 < 2 is false.
    const auto hasPieceLeft = [&](const BagEntry& food) { return CountSlotUses(food) < food.Item()->quantity; };
    if (hasPieceLeft(picked)) return picked;
    for (const BagEntry& food : InventoryController::Instance->In(BagPlace::ItemPage))
        if (food.IsItemOf(ItemTypes::FOOD) && food.Item()->evolved == picked.Item()->evolved && !food.IsLocked() &&
            hasPieceLeft(food))
            return food;
    return {};
}

void CookingController::OnFoodSelected(UIInventoryItem& slot, const BagEntry& picked) {
    // Emptied first, so that the food it held no longer counts as used. Otherwise picking a single
    // piece again for its own slot would find none free.
    slot.ResetData();
    const BagEntry food = WithPieceLeft(picked);
    // If no row has a piece to spare, the picked food leaves the first slot that holds it. With a
    // single piece in slot 1, choosing it for slot 2 empties slot 1.
    const auto other = std::ranges::find(_foodPickers, picked, FoodIn);
    if (!food && other != _foodPickers.end()) (*other)->ResetData();  // its last piece moves here
    slot.SetData(food ? food : picked, 1);
    HideOutcome();
    RefreshAll();
}

// It may have been eaten by a foal meanwhile.
void CookingController::DropWhatIsGone() {
    for (const auto& slot : _foodPickers) {
        const BagEntry& food = FoodIn(slot);
        // The uses are counted anew for each slot, so no more are emptied than needed. If three
        // slots share a row that has shrunk to 2 pieces, 2 < 3 clears the first, and then 2 < 2 is
        // false and the others stay.
        if (food && (!InventoryController::Instance->Has(food) || food.Item()->quantity < CountSlotUses(food)))
            slot->ResetData();
    }
}

// ---- the request and its answer

void CookingController::OnActionClicked() {
    // Both helpers rely on filled slots, as HasSelection demands; tier reads Item() without
    // checking it.
    const auto id = [this](size_t slot) { return FoodIn(_foodPickers[slot]).Id(); };
    const auto tier = [this](size_t slot) { return FoodIn(_foodPickers[slot]).Item()->evolved; };
    SendRequest(NetworkEvents::OnCookingResult, &CookingController::HandleCookingResult,
                [&] { NetworkSender::SendCooking(id(0), tier(0), id(1), tier(1), id(2), tier(2)); });
}

// Bag and purse have taken it already.
void CookingController::HandleCookingResult(const CookingResultMessage& result) {
    ClearSelection();
    if (!result.success) {
        Log::Warning("[CookingController] Cooking thất bại: " + result.message);
        ShowError(Refusal(result.message, "msg.cooking_fail"));
    } else if (result.resultFood) {
        // A success that brings no food shows neither a gain nor effects.
        ShowGained("ui.cooking.result", {BagEntry(*result.resultFood)});
        ShowEffects(*result.resultFood);
    }
}

// A soup without lines of its own strengthens what its tier stands for, nobody knows by how much.
static std::vector<Stat> DisplayStats(const PlayerItem& soup) {
    constexpr size_t Most = 4;
    std::vector<Stat> lines = soup.extEffects;
    // Lines without a key go before the cut, so that they don't take up any of the four places.
    std::erase_if(lines, [](const Stat& line) { return line.key.empty(); });
    if (lines.size() > Most) lines.resize(Most);
    const bool isKnown = soup.evolved >= 0 && soup.evolved < int(PlayerStatNames.size());
    // This asks for the soup's own list, not the filtered one: a soup whose lines all lacked a key
    // gets no substitute. The value 0 makes ShowEffects print a dash instead of a figure.
    if (soup.extEffects.empty() && isKnown) lines.push_back({PlayerStatNames[size_t(soup.evolved)], 0});
    return lines;
}

void CookingController::ShowEffects(const PlayerItem& soup) {
    _effects.Show(DisplayStats(soup), [](Ref<PlayerStatsUI>& row, const Stat& line) {
        if (line.value > 0)
            row->ShowText(line.key, StatRowUI::FormatGain(line.key, line.value),
                          StatRarityResolver::GetColor(line.key, line.value));
        else
            row->ShowText(line.key, "-", White);
    });
    // Without a single line the framed page would stand there empty, so it hides.
    _effectsPage->Show(_effects.Count() > 0);
}
