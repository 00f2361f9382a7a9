/*
 * Shows stat lines as a two-column grid of buttons and remembers the chosen one by its index. Show
 * starts afresh, while Follow replaces the lines and tries to keep the choice; both end in
 * Refresh, which redraws every row from that state.
 */
#include "crafting/StatLineChoice.h"

#include <algorithm>

#include "engine/Widgets.h"
#include "items/StatRowUI.h"

void StatLineChoice::In(Box& page, std::function<void()> onChosen) {
    _onChosen = std::move(onChosen);
    _rows.In(page.Grid({.columns = 2, .gap = 16}), [](Box& grid) {
        Button& line = grid.Button({}, {.frame = "ui/input", .padding = Sides(20, 0), .width = Fill, .height = 88});
        return Row{line, StatRowUI::In(line), line.Image("ui/select", {.at = At::Everywhere, .margin = All(-8)})};
    });
}

void StatLineChoice::Show(std::vector<StoneEnhanceLine> lines) {
    _lines = std::move(lines);
    _chosen = -1;
    Refresh();
}

void StatLineChoice::Follow(std::vector<StoneEnhanceLine> lines) {
    // Keys are compared in order, values are not: "attack, armor" with new values keeps the
    // choice, "armor, attack" drops it.
    if (!std::ranges::equal(lines, _lines, {}, &StoneEnhanceLine::key, &StoneEnhanceLine::key)) _chosen = -1;
    // The server may have said that the chosen line is better than its value tells.
    const StoneEnhanceLine* known = Chosen();
    // Equal keys mean equal length, so the index fits the new list too. This must come before the
    // move, as known points into the old lines.
    if (known && lines[size_t(_chosen)].value == known->value) lines[size_t(_chosen)].tier = known->tier;
    _lines = std::move(lines);
    Refresh();
}

void StatLineChoice::SetTierOfChosen(int tier) {
    if (_chosen >= 0) _lines[size_t(_chosen)].tier = StoneItem::ClampTier(tier);
    Refresh();
}

void StatLineChoice::Refresh() {
    _rows.Show(_lines, [this](Row& row, const StoneEnhanceLine& line, int index) {
        const bool isChosen = _chosen == index;
        // With nothing chosen all lines keep their full colours; a choice dims the others.
        if (_chosen < 0 || isChosen)
            row.stat->SetTier(line.key, line.value, StatRarity(line.tier));
        else
            row.stat->SetDimmed(line.key, line.value, StatRowUI::ColorInactive);
        row.highlight->Show(isChosen);
        row.button->node.name = "line" + std::to_string(index);
        row.button->onClick = [this, index] {
            _chosen = index;
            Refresh();
            _onChosen();
        };
    });
}
