/*
 * Picks out the stat lines of an item that a stone can raise, and writes a raised value back.
 * ApplyNewValue finds a line by the same count that Lines gave it, so the order of item.stats must
 * not change between the two.
 */
#include "items/StoneEnhanceRules.h"

#include <algorithm>

#include "engine/Utf8.h"
#include "items/StoneRarityRules.h"
#include "ui/ItemTypes.h"

// The count of a rune's refinements stands among its lines, but it is none.
bool StoneEnhanceRules::IsLineKey(const std::string& key) { return !key.empty() && !IsRefineCount({key}); }

bool StoneEnhanceRules::IsEnhanceableType(std::string_view itemType) {
    using namespace ItemTypes;
    return std::ranges::any_of(std::array{WEAPON, HELMET, ARMOR, CLOAK, BOOTS},
                               [&](auto type) { return Utf8::EqualsIgnoringCase(type, itemType); });
}

bool StoneEnhanceRules::HasLines(const PlayerItem& item) {
    return std::ranges::any_of(item.stats, IsLineKey, &Stat::key);
}

std::vector<StoneEnhanceLine> StoneEnhanceRules::Lines(const PlayerItem& item) {
    std::vector<StoneEnhanceLine> lines;
    for (const Stat& stat : item.stats) {
        if (!IsLineKey(stat.key)) continue;
        const auto before = std::ranges::count(lines, stat.key, &StoneEnhanceLine::key);
        // Of two lines with the same key the first gets index 0 and the second 1, whatever stands
        // between them.
        lines.push_back({stat.key, int(before), stat.value, StoneRarityRules::TierOfStatLine(stat.key, stat.value)});
    }
    return lines;
}

bool StoneEnhanceRules::ApplyNewValue(PlayerItem& item, std::string_view key, int index, float value) {
    // Stats with an empty key are no lines, so an empty key must not match one.
    if (key.empty()) return false;
    int before = 0;  // lines of the same stat
    for (Stat& stat : item.stats)
        if (stat.key == key && before++ == index) {
            stat.value = value;
            return true;
        }
    return false;
}
