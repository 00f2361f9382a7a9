#pragma once
// What a stat line is worth: the tier that a value reaches for its key, and that tier's colour. The server's borders
// count where it has sent some, else the ones that the game knows.
//
//     value.SetColour(StatRarityResolver::GetColor(stat.key, stat.value));

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/Geometry.h"

enum class PlayerStatType : uint8_t {
    Health,
    Damage,
    Speed,
    AttackSpeed,
    Armor,
    Accuracy,
    LifeSteal,
    Counter,
    Critical,
    IronUp,
    MatUp,
    WoodUp
};
// By type: the keys of stat lines, of icons and of texts ("stat.health").
constexpr std::array<const char*, 12> PlayerStatNames{"Health",   "Damage",   "Speed",     "AttackSpeed",
                                                      "Armor",    "Accuracy", "LifeSteal", "Counter",
                                                      "Critical", "IronUp",   "MatUp",     "WoodUp"};

enum class StatRarity : uint8_t { Common, Rare, Epic, Legend, Mystic };

class StatRarityResolver {
public:
    static constexpr const char* PET_HEALTH_KEY = "maxHealth";
    static constexpr Colour ColorCommon = White, ColorRare = Colour::Hex(0x2145b5), ColorEpic = Colour::Hex(0x9921de);
    static constexpr Colour ColorLegend = Colour::Hex(0xffd600), ColorMystic = Colour::Hex(0xe51f1f);

    static StatRarity GetRarity(std::string_view statKey, float value);
    static Colour GetColor(StatRarity rarity);
    static Colour GetColor(std::string_view statKey, float value) { return GetColor(GetRarity(statKey, value)); }
    // As the server names the rarity of a mount's bonus.
    static Colour GetColorFromRarityName(std::string_view rarityName);
};

// What a raw value means to the player: "(20%)" for a chance, "(×3.50)" for finds, nothing for all others.
class StatProbabilityFormat {
public:
    static constexpr float K_CRIT = 200, K_DROP = 100, DROP_GAIN = 5;

    static std::string GetSuffix(PlayerStatType type, float value);

    // ---- used nowhere else

    static std::string FormatChance(float value, float k);
    static std::string FormatMultiplier(float value, float k, float gain);
};
