/*
 * Sizes the stones from maxLevel before copying what was sent, so missing rows, and rows that are
 * themselves maps or lists, stay 0 and surplus rows are dropped.
 */
#include "protocol/ClanTerritory.h"

#include <algorithm>

#include "engine/Numbers.h"

void ClanLevelStateMessage::Read(const Fields& in) {
    in("clanId", clanId)("level", level)("perLevel", perLevel)("maxLevel", maxLevel)("dailyMerit", dailyMerit);
    stones.assign(size_t(std::clamp(maxLevel, 0, MostRows)), 0);
    const Value* sent = in.Find("stones");
    if (!sent) return;
    for (size_t row = 0; row < std::min(stones.size(), sent->Items().size()); ++row) {
        const Value& count = sent->Items()[row];
        if (!count.IsMap() && !count.IsList()) stones[row] = Saturated<int>(ToLong(count));
    }
}
