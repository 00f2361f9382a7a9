/*
 * Keeps the tiers of the picked thing and derives the rest from them: whether there is a
 * selection, the overall rate and the percentage under each stone. ShowPicked fills them and
 * ClearSelection empties them, and both then redraw the percentages.
 */
#include "crafting/StoneRecyclePanelBase.h"

#include "bag/UIInventoryItem.h"
#include "engine/Numbers.h"
#include "items/OutfitRarityColor.h"
#include "items/StatRowUI.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

void StoneRecyclePanelBase::BuildInputs(Box& page) {
    _picker = AddPicker(page, "pick", Picture(), [this] {
        // Cleared before the picker opens, so leaving it without a choice leaves the panel empty.
        ClearSelection();
        HideOutcome();
        RefreshAll();
        OpenPicker();
    });
    page.Text(PickText(), {.colour = Palette::Quiet, .align = Align::Centre});
    Box& chances = page.Grid({.columns = StoneRarityRules::TierCount, .gap = 12});
    for (int tier = 0; tier < StoneRarityRules::TierCount; ++tier) {
        Box& chance = chances.Column({.frame = "ui/input", .gap = 4, .align = Align::Centre, .width = Fill});
        chance.Image("ItemIcons/stone/stone_" + std::to_string(tier));
        // Kept by tier for ShowPercents, which therefore needs the inputs to be built first.
        _percents[size_t(tier)] = chance.Text(
            {.align = Align::Centre, .letterSpacing = TierLetterSpacing, .name = "chance" + std::to_string(tier)});
    }
}

float StoneRecyclePanelBase::RatePercent() const {
    constexpr int PercentPerLine = 100 / StoneItem::RecycleLines;
    // Each line that counts adds the same share. With none, −1 makes RateText return an empty
    // text.
    return _tiers.empty() ? -1 : float(_tiers.size() * PercentPerLine);
}

void StoneRecyclePanelBase::ShowPicked(const BagEntry& picture, std::vector<int> tiers) {
    // Stored first, as the percentages are worked out from the tiers.
    _tiers = std::move(tiers);
    _picker->SetData(picture);
    ShowPercents();
    RefreshAll();
}

void StoneRecyclePanelBase::ClearSelection() {
    StonePanelBase::ClearSelection();
    _tiers.clear();
    ShowPercents();
}

void StoneRecyclePanelBase::ShowPercents() {
    const auto percents = StoneRarityRules::Percents(_tiers);
    for (size_t tier = 0; tier < percents.size(); ++tier) {
        _percents[tier]->Set(Literal(Filled("{0:0.#}%", percents[tier])));
        ShowInTierColour(*_percents[tier], percents[tier] > 0 ? OutfitRarityColor::GetColorFromTier(int(tier))
                                                              : StatRowUI::ColorInactive);
    }
}

void StoneRecyclePanelBase::HandleSuccess(const StoneOpResultMessage& result) {
    // Cleared before the roll is looked at, because the mount or outfit is gone either way.
    ClearSelection();
    if (!result.rollSuccess) return Notify(L10n::Get("msg.stone.recycle_fail"));
    ShowStones("title.result.stone_recycle", result.gained);
}
