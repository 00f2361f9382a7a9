/*
 * Shows a small counter with an icon for each entry of Goals and redraws it from the starter
 * stats. OnCreate() fills _goals in the order of Goals, which lets Render() use one index for
 * both. Stats that are already cached are drawn on enabling, later ones when their event comes.
 */
#include "hud/StarterGoals.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "protocol/Rankings.h"
#include "session/SessionCaches.h"

static constexpr std::pair<StarterStatKey, const char*> Goals[] = {{StarterStatKey::KillMonster, "sword"},
                                                                   {StarterStatKey::BreakTileMaterial, "material"},
                                                                   {StarterStatKey::BreakTileWood, "wood"},
                                                                   {StarterStatKey::BreakTileIron, "iron"}};

void StarterGoals::OnCreate() {
    for (const auto& [key, icon] : Goals) {
        auto& place = node.Get<Box>()->Row({.frame = "ui/hud", .padding = Sides(8, 4), .gap = 4, .height = 56});
        place.Image(std::string("Icons/Inline/") + icon, {.width = 36});
        _goals.push_back({place, place.Text({.minSize = TextSize::Small, .lines = 1, .width = Fill, .name = icon})});
        place.solid = true;  // a tap on it isn't meant for whoever stands behind
        // Hidden until Render() finds a goal, so no empty counter stands there before the first
        // stats.
        place.Hide();
    }
}

void StarterGoals::OnEnable() {
    Listen(NetworkEvents::OnStarterStats, &StarterGoals::Render);
    if (const auto& known = SessionCaches::CachedStarterStats()) Render(*known);
}

void StarterGoals::Render(const StarterStatsMessage& stats) {
    for (size_t i = 0; i < _goals.size(); ++i) {
        const int milestone = stats.GetMilestone(Goals[i].first);
        // Capped at the goal: 12 of 10 shows as 10/10. A milestone of 0 hides the place below, so
        // its 0/0 isn't seen.
        const int count = std::min(stats.GetValue(Goals[i].first), milestone);
        _goals[i].count->Set(Literal(Filled("{0}/{1}", count, milestone)));
        _goals[i].place->Show(stats.isStarter && milestone > 0);
    }
}
