/*
 * Refines one stat line of a rune. Picking a rune fills the cell and lists its lines through
 * RefinableLines, and the player then chooses one of them in StatLineChoice. The cost depends on
 * the rune alone, so a rune is enough for HasSelection; whether a line is chosen is checked only
 * at the click. Success empties the panel and shows the refined rune, failure keeps the selection
 * and shows the reason.
 */
#include "crafting/RefiningController.h"

#include "actors/StaticNpcController.h"
#include "bag/UIInventoryItem.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Picture.h"
#include "items/InventoryController.h"
#include "items/StatRowUI.h"
#include "protocol/Workshops.h"
#include "session/NetworkSender.h"
#include "ui/IconLoader.h"
#include "ui/ItemTypes.h"
#include "ui/L10n.h"
#include "ui/StatIconRegistry.h"

void RefiningController::BuildInputs(Box& page) {
    _runePicker = AddPicker(page, "pickRune", "ItemIcons/rune/rune_0", [this] { HandleRuneRequested(); });
    page.Text("ui.refine.pick", {.colour = Palette::Quiet, .align = Align::Centre});
    // Choosing a line only takes away the last outcome; cost and HasSelection do not depend on it,
    // so nothing else is refreshed.
    _lines.In(page, [this] { HideOutcome(); });
}

void RefiningController::OnEnable() {
    StaticNpcController::NotifyServiceOpened();
    WorkshopPanelBase::OnEnable();
}

int RefiningController::Cost() const {
    constexpr int FirstCost = 2;
    const PlayerItem* rune = _runePicker->GetItem().Item();
    // Two for a rune never refined and one more for each time: after 5 it is 7. The sum is made in
    // 64 bits and then limited to int, so a huge count cannot wrap round. −1 stands for no rune.
    return rune ? Saturated<int>(int64_t(FirstCost) + rune->countRefine) : -1;
}

// ---- what goes in

bool RefiningController::HasSelection() const { return !_runePicker->IsEmpty(); }

void RefiningController::HandleRuneRequested() {
    InventoryController::Instance->ShowInventoryUIOnly(
        {.filter = Filter<ItemTypeFilter>(ItemTypes::RUNE),
         .onItemSelected = [this](const BagEntry& rune) { OnRuneSelected(rune); }});
}

// Its first lines, without the one that only counts.
static std::vector<StoneEnhanceLine> RefinableLines(PlayerItem rune) {
    constexpr size_t Most = 3;
    // If there are extra effects, they take the place of the stats. The rune is passed by value,
    // so the caller's item keeps its own.
    if (!rune.extEffects.empty()) rune.stats = rune.extEffects;
    std::vector<StoneEnhanceLine> lines = StoneEnhanceRules::Lines(rune);
    // Cuts only what is beyond the third line; a rune with two keeps both.
    if (lines.size() > Most) lines.resize(Most);
    return lines;
}

void RefiningController::OnRuneSelected(const BagEntry& rune) {
    HideOutcome();
    _runePicker->SetData(rune);
    const std::vector<StoneEnhanceLine> lines = RefinableLines(*rune.Item());
    // Starts with no line chosen, even if the same rune is picked again.
    _lines.Show(lines);
    std::string keys;
    for (const StoneEnhanceLine& line : lines) keys += (keys.empty() ? "" : ", ") + line.key;
    Log::Info(Filled("[RefiningController] Rune selected: id={0} itemType={1} statKeys=[{2}] countRefine={3}",
                     rune.Id(), rune.Item()->itemType, keys, rune.Item()->countRefine));
    RefreshAll();
}

void RefiningController::DropWhatIsGone() {
    // The base goes first: if it empties the cell, HasSelection is false and the missing item is
    // not read below. A rune that is still there gets its current lines, and the choice stands if
    // their keys are the same.
    WorkshopPanelBase::DropWhatIsGone();
    if (HasSelection()) _lines.Follow(RefinableLines(*_runePicker->GetItem().Item()));
}

void RefiningController::ClearSelection() {
    WorkshopPanelBase::ClearSelection();
    _lines.Show({});
}

// ---- the request

void RefiningController::OnActionClicked() {
    const StoneEnhanceLine* line = _lines.Chosen();
    // Reached when a rune is in but no line has been chosen.
    if (!line) return ShowError(L10n::Get("msg.refine_select_stat"));
    Log::Info(Filled("[RefiningController] Refine → runeId={0} statIndex={1} statKey='{2}'",
                     _runePicker->GetItem().Id(), _lines.ChosenIndex(), line->key));
    // The lambda refers to the local pointer, which points into the list of lines, so it has to
    // run before this method returns and before the lines are replaced.
    SendRequest(NetworkEvents::OnRefineResult, &RefiningController::HandleRefineResult,
                [&] { NetworkSender::SendRefineRune(_runePicker->GetItem().Id(), line->key); });
}

// "+2 +1 +3", each behind its icon.
static std::string Describe(const std::vector<StoneEnhanceLine>& lines) {
    std::string text;
    for (const StoneEnhanceLine& line : lines) {
        const Sprite* icon = StatIconRegistry::GetSmall(line.key);
        // Keeps what follows the last slash: "stats/attack" becomes "attack". With no slash rfind
        // gives npos, which wraps to 0 when 1 is added, so the whole name stays. A line without an
        // icon shows its value alone.
        if (icon) text += "  <sprite name=\"" + icon->name.substr(icon->name.rfind('/') + 1) + "\">";
        text += " +" + StatRowUI::FormatValue(line.key, line.value);
    }
    return text;
}

// Bag and purse have taken it already.
void RefiningController::HandleRefineResult(const RefineResultMessage& result) {
    if (result.success) {
        Log::Info(Filled("[RefiningController] Refine thành công — countRefine={0}", result.countRefine));
        ClearSelection();
        if (result.rune) {
            // A copy, since the type may have to be filled in before both the icon lookup and the
            // bag entry use it.
            PlayerItem rune = *result.rune;
            if (rune.itemType.empty()) rune.itemType = ItemTypes::RUNE;  // the answer may leave it out
            const Sprite* icon = IconLoader::LoadItemIconByType(rune.itemType, 0);
            Log::Info("[RefiningController] Result icon: type=" + rune.itemType +
                      " sprite=" + (icon ? icon->name : "NULL"));
            ShowGained(Describe(RefinableLines(rune)), {BagEntry(rune)});
        }
    } else {
        Log::Warning("[RefiningController] Refine thất bại: " + result.message);
        ShowError(Refusal(result.message, "msg.refine_fail"));
    }
}
