#include "bag/LoadoutPreview.h"

#include <cmath>

#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "items/PlayerTotals.h"

// Null for a key that is no stat of a player.
static float* ValueOf(PlayerObject& player, std::string_view key) {
    for (const auto& [type, total] : PlayerTotals)
        if (Utf8::EqualsIgnoringCase(PlayerStatNames[size_t(type)], key)) return &(player.*total);
    return nullptr;
}

static void Add(PlayerObject& player, const std::vector<Stat>& lines, float sign) {
    for (const Stat& line : lines)
        if (float* value = ValueOf(player, line.key)) *value += line.value * sign;
}

PlayerObject StatsWith(PlayerObject player, const Outfitting& worn, const Outfitting& draft) {
    constexpr float Nothing = 0.0001f;
    PlayerObject wornShares, draftShares;  // those of one stat add up
    Add(wornShares, worn.shares, 1);
    Add(draftShares, draft.shares, 1);
    for (const auto& [type, total] : PlayerTotals) {
        const float factor = wornShares.*total / 100 + 1;
        if (std::abs(factor) >= Nothing) player.*total /= factor;
    }
    Add(player, worn.lines, -1);
    Add(player, draft.lines, 1);
    // What remains of a stat that only the old pieces had is no stat.
    for (const auto& [type, total] : PlayerTotals)
        player.*total = float(RoundHalfEven(player.*total * (draftShares.*total / 100 + 1)));
    player.health = player.maxHealth;
    return player;
}
