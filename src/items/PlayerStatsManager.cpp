#include "items/PlayerStatsManager.h"

#include "engine/Palette.h"
#include "items/StatRarity.h"
#include "protocol/Players.h"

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
    const std::pair<PlayerStatType, float> values[] = {
        {PlayerStatType::Damage, player.atk},           {PlayerStatType::Speed, player.speed},
        {PlayerStatType::AttackSpeed, player.atkSpeed}, {PlayerStatType::Armor, player.armor},
        {PlayerStatType::Accuracy, player.accuracy},    {PlayerStatType::LifeSteal, player.lifeSteal},
        {PlayerStatType::Counter, player.counter},      {PlayerStatType::Critical, player.critical},
        {PlayerStatType::WoodUp, player.wood_up},       {PlayerStatType::MatUp, player.mat_up},
        {PlayerStatType::IronUp, player.iron_up}};
    size_t used = 0;
    _rows[used++]->UpdateStat("Health", player.health, player.maxHealth);
    for (const auto& [type, value] : values)
        if (value > 0) _rows[used++]->UpdateStat(PlayerStatNames[size_t(type)], value);
    while (used < _rows.size()) _rows[used++]->ClearStat();
}

void PlayerStatsManager::ShowHiddenStats() {
    for (size_t i = 0; i < _rows.size(); ++i) _rows[i]->ShowAsHidden(PlayerStatNames[i]);
}
