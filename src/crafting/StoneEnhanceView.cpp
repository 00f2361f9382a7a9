/*
 * Strengthens one stat line of a piece of equipment with stones. Picking an item lists its lines,
 * and choosing one refreshes the panel, because the line decides which stone is needed and whether
 * the action is possible. The server answers to HandleSuccess, which empties the panel, or to
 * HandleFailure, which may keep the line and correct its tier. That corrected tier lasts through
 * later bag changes as long as the line's value stays the same.
 */
#include "crafting/StoneEnhanceView.h"

#include "bag/UIInventoryItem.h"
#include "engine/Numbers.h"
#include "items/InventoryController.h"
#include "items/StatRowUI.h"
#include "session/NetworkSender.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/Names.h"

bool StoneEnhanceEquipFilter::Accept(const BagEntry& entry) const {
    const PlayerItem* item = entry.Item();
    // An entry without an item is refused first, so the other tests can read it. Items listed on
    // the market are left out even if they have lines.
    return item && StoneEnhanceRules::IsEnhanceableType(item->itemType) && !item->isMarketListed &&
           StoneEnhanceRules::HasLines(*item);
}

void StoneEnhanceView::BuildInputs(Box& page) {
    _equipPicker = AddPicker(page, "pickEquipment", "Icons/EquipmentSlots/weapon", [this] { OpenPicker(); });
    page.Text("ui.stone.pick_enhance", {.colour = Palette::Quiet, .align = Align::Centre});
    _lines.In(page, [this] { RefreshAll(); });
}

// ---- what goes in

bool StoneEnhanceView::HasStone(const StoneEnhanceLine& line) {
    return CountOwned(StackOf(ItemTypes::STONE, line.StoneTier())) >= StoneEnhanceRules::StonesPerEnhance;
}

bool StoneEnhanceView::HasSelection() const {
    const StoneEnhanceLine* line = _lines.Chosen();
    // Each test shields the next: no line, nothing to read; a line at its maximum takes no stone,
    // however many there are.
    return line && !line->IsMax() && HasStone(*line);
}

// Which stone the line takes, grey when there is none.
std::string StoneEnhanceView::RateText() const {
    const StoneEnhanceLine* line = _lines.Chosen();
    if (!line) return "";
    if (line->IsMax()) return L10n::Get("label.stone_enhance_max");
    const bool hasStone = HasStone(*line);
    // The picture follows the line's stone tier: for tier 2 it is stone_2, tinted when too few are
    // owned.
    const std::string stone = Filled("<sprite name=\"stone_{0}\"{1}>", line->StoneTier(), hasStone ? "" : " tint=1");
    const std::string text =
        L10n::Format("label.stone_enhance_require", stone, Filled("{0:0.#}", StoneEnhanceRules::SuccessRatePercent));
    return hasStone ? text : Coloured(text, StatRowUI::ColorInactive);
}

void StoneEnhanceView::OpenPicker() {
    // Cleared before the bag opens, so closing it without a choice leaves no old lines behind.
    ClearSelection();
    RefreshAll();
    InventoryController::Instance->ShowInventoryUIOnly(
        {.filter = Filter<StoneEnhanceEquipFilter>(),
         .onItemSelected = [this](const BagEntry& item) { SelectItem(item); },
         .offersInUse = true});
}

void StoneEnhanceView::SelectItem(const BagEntry& item) {
    HideOutcome();
    _lines.Show(StoneEnhanceRules::Lines(*item.Item()));
    _equipPicker->SetData(item);
    RefreshAll();
}

void StoneEnhanceView::DropWhatIsGone() {
    // The base may empty the cell, so it goes first and the cell is tested after it; reading the
    // item of an empty cell would dereference null.
    StonePanelBase::DropWhatIsGone();
    if (!_equipPicker->IsEmpty()) _lines.Follow(StoneEnhanceRules::Lines(*_equipPicker->GetItem().Item()));
}

void StoneEnhanceView::ClearSelection() {
    StonePanelBase::ClearSelection();
    _lines.Show({});
}

// ---- the request

void StoneEnhanceView::OnActionClicked() {
    // Copied, so the request describes the line as it was at the click. There must be a chosen
    // line here, which HasSelection demands.
    const StoneEnhanceLine line = *_lines.Chosen();
    Send(
        [=, this] {
            NetworkSender::SendStoneEnhance(_equipPicker->GetItem().Id(), line.key, line.index, line.value, line.tier);
        },
        {.statIndex = line.index});
}

void StoneEnhanceView::HandleSuccess(const StoneOpResultMessage& result) {
    // Clearing first loses nothing, as key and value come from the answer. If either is missing,
    // the panel is emptied without showing a gain.
    ClearSelection();
    if (result.statKey.empty() || result.newValue <= 0) return;
    ShowGained(Literal(L10n::Format("msg.stone.enhanced", Names::Stat(result.statKey),
                                    StatRowUI::FormatValue(result.statKey, result.newValue))),
               {});
}

// The line may have been better than was known here: then the server says how good it is.
void StoneEnhanceView::HandleFailure(const StoneOpResultMessage& result) {
    const StoneEnhanceLine* line = _lines.Chosen();
    // A negative index in the answer means that none was given, and the key alone decides. For a
    // chosen "attack" at index 2, an answer of "attack" and −1 matches, while "attack" and 0 is
    // another line.
    const bool isOther =
        line && (result.statKey != line->key || (result.statIndex >= 0 && result.statIndex != line->index));
    // The choice survives only if the answer is about this very line and names a tier; otherwise
    // everything is cleared.
    if (!line || isOther || result.lineTier < 0) return ClearSelection();
    _lines.SetTierOfChosen(result.lineTier);
}
