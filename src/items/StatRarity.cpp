/*
 * Sorts a stat's value into one of five tiers, gives the tier's colour, and words some raw values
 * as chances. GetRarity looks for borders in the server's configs first, then treats pet health,
 * then searches the built-in table; a key that none of them knows is Common. The chance texts are
 * independent of the tiers and rest on value / (value + k), which grows ever more slowly as the
 * value rises.
 */
#include "items/StatRarity.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "items/OutfitRarityColor.h"
#include "session/SessionCaches.h"

// ---- the borders between the tiers

using Borders = std::array<float, 4>;

// The highest values of Common, Rare, Epic and Legend; what lies above the last is Mystic. They
// must ascend, because TierBelow stops at the first border that is not exceeded.
struct KeyedBorders {
    const char* key;
    Borders borders;
};
static constexpr KeyedBorders Thresholds[] = {{"Health", {200, 400, 800, 1400}},
                                              {"Damage", {20, 40, 70, 110}},
                                              {"Speed", {2, 5, 10, 15}},
                                              {"AttackSpeed", {3, 7, 12, 18}},
                                              {"Armor", {10, 25, 50, 80}},
                                              {"Accuracy", {5, 10, 20, 35}},
                                              {"LifeSteal", {4, 8, 12, 18}},
                                              {"Counter", {2, 4, 6, 8}},
                                              {"Critical", {4, 8, 15, 25}},
                                              {"IronUp", {2, 4, 7, 10}},
                                              {"MatUp", {2, 4, 7, 10}},
                                              {"WoodUp", {2, 4, 7, 10}},
                                              {"Time_Remaining", {600, 1200, 2400, 3600}}};
// The number of borders reached is the tier: 400 reaches three of them and is Legend, while 399 is
// Epic.
static constexpr Borders HealthTiers{100, 200, 400, 700};  // of a pet's health

// A maximum may be a number or a text that holds one. If one of the four cannot be read there are
// no borders at all, so that tiers are not judged by a half-filled set.
static std::optional<Borders> ReadMaxes(const Value& config) {
    constexpr const char* MaxKeys[] = {"common_max", "rare_max", "epic_max", "legendary_max"};
    Borders maxes;
    for (size_t i = 0; i < maxes.size(); ++i) {
        const Value& max = config[MaxKeys[i]];
        double number = max.Number();
        if (!max.IsNumber() && !ParseNumber(max.Text(), number)) return {};
        maxes[i] = float(number);
    }
    return maxes;
}

static std::optional<Borders> ServerMaxes(std::string_view statKey) {
    // An entry with unreadable borders does not end the search: another whose key differs just in
    // case may still serve.
    for (const auto& [key, config] : SessionCaches::CachedStatConfigs().Entries())
        if (Utf8::EqualsIgnoringCase(key.Text(), statKey))
            if (const auto maxes = ReadMaxes(config)) return maxes;
    return {};
}

// ---- tiers

static double Round2(float value) { return std::round(double(value) * 100) / 100; }

// A value on a border stays below it.
static StatRarity TierBelow(const Borders& borders, float value) {
    // Both sides are rounded to two decimals, so float noise does not lift a value over a border.
    // For Damage, 20 and 20.004 are Common and 20.01 is Rare.
    for (size_t tier = 0; tier < borders.size(); ++tier)
        if (Round2(value) <= Round2(borders[tier])) return StatRarity(tier);
    return StatRarity::Mystic;
}

StatRarity StatRarityResolver::GetRarity(std::string_view statKey, float value) {
    if (statKey.empty()) return StatRarity::Common;
    // Server borders go before the pet rule too: pet health of 100 is Rare by the built-in
    // borders, but Common if the server's first maximum is 100.
    if (const auto maxes = ServerMaxes(statKey)) return TierBelow(*maxes, value);
    // A pet's health is the exception: on a border it has reached the next tier.
    if (Utf8::EqualsIgnoringCase(statKey, PET_HEALTH_KEY))
        return StatRarity(std::count_if(HealthTiers.begin(), HealthTiers.end(), [&](float t) { return value >= t; }));
    for (const auto& [key, borders] : Thresholds)
        if (Utf8::EqualsIgnoringCase(statKey, key)) return TierBelow(borders, value);
    return StatRarity::Common;
}

Colour StatRarityResolver::GetColor(StatRarity rarity) {
    switch (rarity) {
        case StatRarity::Common: return ColorCommon;
        case StatRarity::Rare: return ColorRare;
        case StatRarity::Epic: return ColorEpic;
        case StatRarity::Legend: return ColorLegend;
        case StatRarity::Mystic: return ColorMystic;
    }
    // Reached just by a number cast to StatRarity that names no tier.
    return ColorCommon;
}

Colour StatRarityResolver::GetColorFromRarityName(std::string_view rarityName) {
    return OutfitRarityColor::GetColorFromRarity(rarityName);
}

// ---- chances

std::string StatProbabilityFormat::GetSuffix(PlayerStatType type, float value) {
    // Also keeps the divisors below above zero, as each `k` is positive.
    if (value <= 0) return {};
    switch (type) {
        case PlayerStatType::Critical: return FormatChance(value, K_CRIT);
        case PlayerStatType::IronUp:
        case PlayerStatType::MatUp:
        case PlayerStatType::WoodUp: return FormatMultiplier(value, K_DROP, DROP_GAIN);
        default: return {};
    }
}

std::string StatProbabilityFormat::FormatChance(float value, float k) {
    // A value of 50 with K_CRIT gives 50 / 250, so "(20%)"; 200 gives half.
    return Filled("({0}%)", Rounded(value / (value + k) * 100));
}

std::string StatProbabilityFormat::FormatMultiplier(float value, float k, float gain) {
    // A value of 100 with K_DROP and DROP_GAIN gives 100 * 5 / 200 + 1, so "(×3.50)". The factor
    // starts at 1 and approaches gain + 1, here 6.
    return "(×" + Fixed(value * gain / (value + k) + 1, 2) + ")";
}
