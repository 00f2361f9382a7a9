#include "session/SessionCaches.h"

#include "protocol/NetworkEvents.h"

void SessionCaches::HandleStarterStatsRaw(const Fields& in) {
    CachedStarterStats().emplace().Read(in);
    NetworkEvents::OnStarterStats(*CachedStarterStats());
}

void SessionCaches::HandleGoldenHourStateRaw(const Fields& in) {
    CachedGoldenHour().emplace().Read(in);
    NetworkEvents::OnGoldenHourState(*CachedGoldenHour());
}

void SessionCaches::HandleBackpackListRaw(const Fields& in) {
    CachedBackpacks().emplace().Read(in);
    NetworkEvents::OnBackpackList(*CachedBackpacks());
}
