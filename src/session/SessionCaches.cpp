#include "session/SessionCaches.h"

#include "protocol/NetworkEvents.h"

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
    NetworkEvents::OnBackpackList(Replace(CachedBackpacks(), in));
}
