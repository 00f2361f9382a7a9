#include "bag/LoadoutPreview.h"

#include <cmath>

#include "engine/Numbers.h"

// Null for a key that is no stat of a player.
static float* ValueOf(PlayerObject& player, std::string_view key) {
    const std::pair<const char*, float*> values[] = {
        {"Health", &player.maxHealth},     {"Damage", &player.atk},      {"Speed", &player.speed},
        {"AttackSpeed", &player.atkSpeed}, {"Armor", &player.armor},     {"Accuracy", &player.accuracy},
        {"LifeSteal", &player.lifeSteal},  {"Counter", &player.counter}, {"Critical", &player.critical},
        {"WoodUp", &player.wood_up},       {"MatUp", &player.mat_up},    {"IronUp", &player.iron_up}};
    for (const auto& [name, value] : values)
        if (EqualsIgnoringCase(name, key)) return value;
    return nullptr;
}

static void Add(PlayerObject& player, const std::vector<Stat>& lines, float sign) {
    for (const Stat& line : lines)
        if (float* value = ValueOf(player, line.key)) *value += line.value * sign;
}

PlayerObject StatsWith(PlayerObject player, const Outfitting& worn, const Outfitting& draft) {
    constexpr float Nothing = 0.0001f;
    for (const Stat& share : worn.shares) {
        float* value = ValueOf(player, share.key);
        const float factor = share.value / 100 + 1;
        if (value && std::abs(factor) >= Nothing) *value /= factor;
    }
    Add(player, worn.lines, -1);
    Add(player, draft.lines, 1);
    for (const Stat& share : draft.shares)
        if (float* value = ValueOf(player, share.key)) *value *= share.value / 100 + 1;
    player.health = player.maxHealth;
    return player;
}
