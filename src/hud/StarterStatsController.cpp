/*
 * Lists eight counters in two columns and refills them from the starter stats, first the cached
 * ones and then each new message. Position ties it together: place i of names, of _values and of
 * StarterStatKey has to mean the same counter, so a change of order in one needs the same in the
 * others.
 */
#include "hud/StarterStatsController.h"

#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "protocol/Rankings.h"
#include "session/SessionCaches.h"

void StarterStatsController::OnCreate() {
    constexpr const char* names[] = {"ui.deeds.monsters",  "ui.deeds.bosses",   "ui.deeds.players", "ui.deeds.pets",
                                     "ui.deeds.buildings", "ui.deeds.material", "ui.deeds.wood",    "ui.deeds.iron"};
    Box& page = *node.Get<Box>();
    auto& grid = page.Grid({.columns = 2, .gap = 12});
    for (size_t i = 0; i < _values.size(); ++i) {
        auto& line = grid.Row({.padding = Sides(12, 0), .gap = 8, .width = Fill});
        line.Text(names[i], {.minSize = TextSize::Small, .lines = 1, .width = Fill});
        // The dash stays until the first stats arrive.
        _values[i] = line.Text("-", {.align = Align::Right, .lines = 1, .width = Fit});
    }
}

void StarterStatsController::OnEnable() {
    Listen(NetworkEvents::OnStarterStats, &StarterStatsController::Render);
    if (const auto& known = SessionCaches::CachedStarterStats()) Render(*known);
}

void StarterStatsController::Render(const StarterStatsMessage& stats) {
    for (size_t i = 0; i < _values.size(); ++i) {
        const int value = stats.GetValue(StarterStatKey(i)), milestone = stats.GetMilestone(StarterStatKey(i));
        // Unlike in StarterGoals the count isn't capped: 12 of 10 shows as 12/10, and as 12
        // without a goal.
        const bool hasGoal = stats.isStarter && milestone > 0;
        _values[i]->Set(Literal(hasGoal ? Filled("{0}/{1}", value, milestone) : std::to_string(value)));
    }
}
