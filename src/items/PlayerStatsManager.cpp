#include "items/PlayerStatsManager.h"

#include "engine/Palette.h"
#include "items/PlayerTotals.h"

PlayerStatsManager& PlayerStatsManager::In(Box& box) {
    Box& page = box.Column({.frame = "ui/page", .gap = 0, .name = "stats"});
    PlayerStatsManager& stats = page.node.Add<PlayerStatsManager>();
    for (size_t i = 0; i < PlayerStatNames.size(); ++i) {
        BoxOptions line{.padding = Insets{12, 4, 20, 4}, .gap = 12, .height = Fill};
        if (i % 2 == 0) line.fill = Palette::LightEarth.WithAlpha(0.45f);
        PlayerStatsUI& row = PlayerStatsUI::In(page, line);
        row.showProbability = true;
        stats._rows.emplace_back(row);
    }
    return stats;
}

void PlayerStatsManager::ApplySnapshot(const PlayerObject& player) {
    size_t used = 0;
    for (const auto& [type, total] : PlayerTotals) {
        const char* key = PlayerStatNames[size_t(type)];
        if (type == PlayerStatType::Health)
            _rows[used++]->UpdateStat(key, player.health, player.maxHealth);
        else if (player.*total > 0)
            _rows[used++]->UpdateStat(key, player.*total);
    }
    for (size_t i = 0; i < _rows.size(); ++i) _rows[i]->node.SetActive(i < used);
}

void PlayerStatsManager::ShowHiddenStats() {
    for (size_t i = 0; i < _rows.size(); ++i) {
        _rows[i]->node.SetActive(true);
        _rows[i]->ShowAsHidden(PlayerStatNames[i]);
    }
}
