#pragma once
// Which stat lines a stone can raise, and how requests and answers name a line: by its key, and by how many lines with
// the same key stand before it.

#include "items/StoneItem.h"

struct StoneEnhanceLine {
    std::string key;
    int index = 0;
    float value = 0;
    int tier = 0;

    int StoneTier() const { return StoneItem::ClampTier(tier + 1); }  // of the stone that raises it
    bool IsMax() const { return tier >= StoneItem::MaxTier; }
};

class StoneEnhanceRules {
public:
    static constexpr float SuccessRatePercent = 100;
    static constexpr int StonesPerEnhance = 1;

    static bool IsEnhanceableType(std::string_view itemType);
    static bool HasLines(const PlayerItem& item);
    static std::vector<StoneEnhanceLine> Lines(const PlayerItem& item);

    // False when the item has no such line.
    static bool ApplyNewValue(PlayerItem& item, std::string_view key, int index, float value);

    // ---- used nowhere else

    static bool IsLineKey(const std::string& key);
};
