/*
 * Shows a player's stats in a column of rows that are built once and then filled again and again.
 * In makes a row for each stat name; ApplySnapshot fills them from the top with what the player
 * has and hides the rest, while ShowHiddenStats uses them all. Both go through Use, which binds a
 * row to the stat it shows now. A tap opens a description below the row, and at most one is open
 * at a time.
 */
#include "items/PlayerStatsManager.h"

#include <algorithm>

#include "engine/Pointer.h"
#include "engine/Widgets.h"
#include "items/PlayerStatsDescription.h"
#include "items/PlayerTotals.h"

PlayerStatsManager& PlayerStatsManager::In(Box& box) {
    Box& page = box.Column({.frame = "ui/page", .gap = 0, .name = "stats"});
    PlayerStatsManager& stats = page.node.Add<PlayerStatsManager>();
    for (size_t i = 0; i < PlayerStatNames.size(); ++i) {
        Button& place = page.Button({}, {.padding = Insets{12, 4, 20, 4}, .width = Fill, .height = Fill});
        if (i % 2 == 0) place.SetFill(Palette::LightEarth.WithAlpha(0.45f));
        PlayerStatsUI& row = PlayerStatsUI::In(place, {.gap = 12, .width = Fill});
        row.showProbability = true;
        stats._rows.push_back({place, row});
    }
    return stats;
}

// A row may have shown another stat before, so its name and its click are set anew each time. The
// index is not checked: it must be below _rows.size().
PlayerStatsUI& PlayerStatsManager::Use(size_t row, PlayerStatType type) {
    Button& place = *_rows[row].place;
    place.Show();
    place.node.name = std::string("stat_") + PlayerStatNames[size_t(type)];
    place.onClick = [this, &place, type] { Describe(place, type); };
    return *_rows[row].stat;
}

void PlayerStatsManager::ApplySnapshot(const PlayerObject& player, bool byType) {
    size_t used = 0;
    // A copy, because the shared table is constant and byType sorts it.
    auto totals = std::to_array(PlayerTotals);
    if (byType) std::ranges::sort(totals, {}, [](auto& total) { return total.first; });
    for (const auto& [type, total] : totals) {
        const char* key = PlayerStatNames[size_t(type)];
        // Health is shown even at 0, as current and maximum. The others move up: if Damage is 0
        // and Speed is 5, Speed takes the second row.
        if (type == PlayerStatType::Health)
            Use(used++, type).UpdateStat(key, player.health, player.maxHealth);
        else if (player.*total > 0)
            Use(used++, type).UpdateStat(key, player.*total);
    }
    for (size_t i = used; i < _rows.size(); ++i) _rows[i].place->Hide();
}

void PlayerStatsManager::ShowHiddenStats() {
    // Here the row's index is the stat's number, so the rows follow the order of PlayerStatNames.
    for (size_t i = 0; i < _rows.size(); ++i) Use(i, PlayerStatType(i)).ShowAsHidden(PlayerStatNames[i]);
}

void PlayerStatsManager::ClearAllStats() {
    for (const Row& row : _rows) row.place->Hide();
}

// ---- what a stat does

void PlayerStatsManager::Describe(Button& row, PlayerStatType type) {
    // An open description is closed first, whichever row it hangs on; this click opens no other.
    if (_description) return HideDescription();
    constexpr At Below{{0, 1}, {1, 1}, {0.5f, 0}};
    _description = row.Column({.frame = "ui/toast", .padding = Sides(24, 16), .at = Below, .name = "statDescription"});
    _description->Text(Literal(PlayerStatsDescription::GetDescription(type)), {.align = Align::Centre, .width = Fill});
    _description->SetOrder(row.Order() + 1);
}

void PlayerStatsManager::HideDescription() {
    if (_description) Destroy(_description->node);
}

// By a press anywhere but on its row, which does it by itself.
void PlayerStatsManager::OnFrame() {
    if (!_description || !Pointer::BeganThisFrame()) return;
    // The parent is the row that was tapped. Were the description closed here for a press on that
    // row, the click that follows would open it again.
    if (!_description->node.Parent()->element->Contains(Pointer::Position())) HideDescription();
}
