/*
 * Lets the player pick a kind of herb and an amount, and asks the server to turn them into a
 * potion. The state is a tier, a count and the most that can go in; SelectTier sets the tier,
 * SetMost works out the limit and SetAmount brings count, slider, text and cell into line.
 * Whenever the bag may have changed, the limit is worked out anew before the count.
 */
#include "crafting/PotionExtractView.h"

#include <algorithm>

#include "bag/UIInventoryItem.h"
#include "engine/Numbers.h"
#include "items/InventoryController.h"
#include "items/PotionItem.h"
#include "protocol/Items.h"
#include "protocol/Potions.h"
#include "session/NetworkSender.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

void PotionExtractView::BuildInputs(Box& page) {
    _herbPicker = AddPicker(page, "pickHerb", "ItemIcons/herb/herb_0", [this] { OpenPicker(); });
    auto& amount = page.Row({.gap = 24});
    _amountSlider = amount.Slider(
        {.whole = true, .onChange = [this](float value) { SetAmount(Rounded(value)); }, .name = "amount"});
    _amountText = amount.Text({.align = Align::Right, .lines = 1, .width = 160, .name = "amountText"});
}

int PotionExtractView::Cost() const { return PotionItem::ExtractCostGold; }

std::string PotionExtractView::RateText() const {
    // A tier of −1 means that no herb is picked, so there is nothing to work out. Otherwise 4
    // herbs worth 5 each would preview 20.
    if (_tier < 0) return L10n::Get("ui.potion.extract_hint");
    return L10n::Format("ui.potion.extract_preview", _count * PotionItem::HerbHp(_tier));
}

// ---- what goes in

bool PotionExtractView::HasSelection() const { return _count > 0 && CountOwned(_herbPicker->GetItem()) >= _count; }

void PotionExtractView::OpenPicker() {
    // Cleared before the bag opens, so leaving the bag without a choice leaves nothing picked.
    ClearSelection();
    HideOutcome();
    RefreshAll();
    InventoryController::Instance->ShowInventoryUIOnly(
        {.filter = Filter<HerbFilter>(), .onItemSelected = [this](const BagEntry& herb) {
             SelectTier(PotionItem::ClampHerbTier(herb.Item()->evolved));
         }});
}

void PotionExtractView::SelectTier(int tier) {
    _tier = tier;
    SetMost();
    if (_max > 0) return SetAmount(1);
    ClearSelection();
    Notify(L10n::Get("msg.potion.not_enough_herbs"));
}

void PotionExtractView::SetMost() {
    // Whichever is smaller, stock or limit: with a limit of 10, owning 14 gives 10 and owning 6
    // gives 6.
    _max = std::min(CountOwned(StackOf(ItemTypes::HERB, _tier)), PotionItem::MaxHerbsPerExtract);
    _amountSlider->SetRange(1, float(_max));
    // With a single herb there is no amount to choose.
    _amountSlider->reacts = _max > 1;
}

void PotionExtractView::SetAmount(int count) {
    // Needs _max to be at least 1, as clamp is undefined when its upper bound lies below the
    // lower; SelectTier and DropWhatIsGone test that first.
    _count = std::clamp(count, 1, _max);
    // Set silently, because the slider's onChange leads back into this method.
    _amountSlider->SetSilently(float(_count));
    _amountText->Set(Literal(Filled("{0}/{1}", _count, _max)));
    _herbPicker->SetData(StackOf(ItemTypes::HERB, _tier, _count));
    RefreshAll();
}

// Herbs may have come or gone meanwhile.
void PotionExtractView::DropWhatIsGone() {
    if (_tier < 0) return;
    SetMost();
    // The count shrinks only as far as it must: 8 chosen with 5 left becomes 5, while new herbs
    // leave it at 8.
    _max > 0 ? SetAmount(_count) : ClearSelection();
}

void PotionExtractView::ClearSelection() {
    WorkshopPanelBase::ClearSelection();
    _tier = -1;
    _count = _max = 0;
    _amountText->Set({});
    // The range goes first, so that the 0 set next lies within it.
    _amountSlider->SetRange(0, 1);
    _amountSlider->SetSilently(0);
    _amountSlider->reacts = false;
}

// ---- the request

void PotionExtractView::OnActionClicked() {
    SendRequest(NetworkEvents::OnPotionExtractResult, &PotionExtractView::HandleResult,
                [this] { NetworkSender::SendPotionExtract(_tier, _count); });
}

// Bag and purse have taken it already.
void PotionExtractView::HandleResult(const PotionExtractResultMessage& result) {
    // Emptied after a refusal too; what is shown below comes from the answer, not from the
    // selection.
    ClearSelection();
    if (!result.success) return NotifyRefusal(result.message, "msg.potion.failed");
    ShowGained(Coloured(Filled("<sprite name=\"healing\"> +{0}", result.amount), PotionItem::HealColor),
               {StackOf(ItemTypes::POTION, 0)});
    Notify(L10n::Format("msg.potion.extracted", result.amount));
}
