/*
 * Puts what the server sent into the caches of the current login, then raises the matching
 * NetworkEvents event, so a listener that looks into the cache finds the new values. Backpack
 * lists and daily trade data both update the shared TradeLimits; the uses of each trade are only
 * raised, not kept.
 */
#include "session/SessionCaches.h"

#include "engine/Numbers.h"
#include "protocol/Backpacks.h"
#include "protocol/Items.h"
#include "protocol/Market.h"
#include "protocol/Rankings.h"

// Read whole before it takes the place of the one before. Gives a copy to raise.
template <class Record>
static Record Replace(std::optional<Record>& cached, const Fields& in) {
    return cached.emplace(in.As<Record>());
}

void SessionCaches::HandleStarterStatsRaw(const Fields& in) {
    NetworkEvents::OnStarterStats(Replace(CachedStarterStats(), in));
}

void SessionCaches::HandleGoldenHourStateRaw(const Fields& in) {
    NetworkEvents::OnGoldenHourState(Replace(CachedGoldenHour(), in));
}

void SessionCaches::HandleBackpackListRaw(const Fields& in) {
    const BackpackListMessage list = Replace(CachedBackpacks(), in);
    TradeLimits().backpacks = int(list.backpacks.size());
    TradeLimits().backpackMax = list.max;
    NetworkEvents::OnBackpackList(list);
}

// Uses of each trade today. What cannot be counted is left out.
void SessionCaches::HandleNpcTradeDailyDataRaw(const Fields& in) {
    NpcTradeLimits& limits = TradeLimits();
    // A missing count keeps the known one and a negative one becomes 0. For the two values below,
    // 0 or less changes nothing.
    limits.backpacks = std::max(0, in.Or("backpackOwned", limits.backpacks));
    if (const int most = in.Or("backpackMax", 0); most > 0) limits.backpackMax = most;
    if (const int cost = in.Or("resetCost", 0); cost > 0) limits.resetCost = cost;

    std::map<std::string, int> uses;
    if (const Value* trades = in.FindMap("trades")) {
        for (const auto& [trade, count] : trades->Entries()) {
            try {
                // The right side is evaluated first, so a count that throws leaves no zero entry
                // for its trade.
                uses[std::string(trade.Text())] = Saturated<int>(ToLong(count));
            } catch (const UnreadableMessage&) {
            }
        }
    }
    NetworkEvents::OnNpcTradeDailyData(uses);
}
