/*
 * Holds the plots as the server last told them and works out the rest for a time the caller gives:
 * stage, thirst, progress, crosses and their wording. Take fills the plots, limits their times and
 * sets `cols`, by which places are split into rows and columns. Two plots on opposite sides of a
 * third can improve it if they ripened nearly together: pairs in line raise the tier, diagonal
 * ones the yield. Places index `plots` unchecked, so callers must pass only those in the grid.
 */
#include "garden/Garden.h"

#include <algorithm>
#include <optional>

#include "engine/Label.h"
#include "engine/Numbers.h"
#include "engine/TextLayout.h"
#include "garden/GardenColours.h"
#include "items/SeedItem.h"
#include "ui/L10n.h"

// ---- what the server says

// Sums and differences of such times always fit, and any clock shows them.
static int64_t Sane(int64_t time) {
    // 2^53 milliseconds are some 285,000 years. Negative times become 0, which the checks for `<=
    // 0` and `> 0` below read as not set.
    constexpr int64_t Latest = int64_t(1) << 53;
    return std::clamp<int64_t>(time, 0, Latest);
}

void Garden::Take(const GardenStateMessage& state) {
    plots.assign(state.plots.begin(), state.plots.begin() + std::min(state.plots.size(), MostPlots));
    for (GardenPlotData& plot : plots)
        for (int64_t* time :
             {&plot.plantedAt, &plot.readyAt, &plot.thirstAt, &plot.wateredAt, &plot.growMs, &plot.witherAt})
            *time = Sane(*time);
    // At least 1 even without plots, as places are divided by it. The upper limit is raised to 1
    // as well, since clamp needs its limits in order.
    cols = std::clamp(state.cols, 1, std::max(1, int(plots.size())));
    stateNow = Sane(state.now);

    // What it leaves out stays as it was.
    if (state.crossToMs > 0) crossFrom = Sane(state.crossFromMs), crossTo = Sane(state.crossToMs);
    if (state.syncMs > 0) syncMs = Sane(state.syncMs);
    if (state.maxYield > 0) maxYield = state.maxYield;
    if (state.growMs > 0) growMs = Sane(state.growMs);
}

// ---- one plot

GardenStage Garden::StageOf(const GardenPlotData& plot, int64_t now) {
    if (plot.IsEmpty()) return GardenStage::EMPTY;
    // Withering is asked first, as a plot past both times would otherwise count as ready.
    if (plot.witherAt > 0 && now >= plot.witherAt) return GardenStage::WITHERED;
    return plot.readyAt <= 0 || now < plot.readyAt ? GardenStage::GROWING : GardenStage::READY;
}

bool Garden::Thirsty(const GardenPlotData& plot, int64_t now) {
    return plot.wateredAt <= 0 && plot.thirstAt > 0 && now >= plot.thirstAt &&
           StageOf(plot, now) == GardenStage::GROWING;
}

// Growth has two halves: planting to thirst, and watering to ripeness. Planted at 0 with thirst at
// 60,000, a plot stands at 0.25 at 30,000 and waits at 0.5 until it is watered. Watered at 90,000
// and ready at 150,000, it reaches 0.75 at 120,000.
float Garden::Progress(const GardenPlotData& plot, int64_t now) {
    if (plot.IsEmpty() || plot.growMs <= 0) return 0;
    const auto half = [now](int64_t from, int64_t to) {
        // The times are subtracted as whole numbers, since a float is too coarse for them; the 1
        // keeps an empty span from dividing by zero.
        return Clamp01(float(now - from) / float(std::max<int64_t>(to - from, 1))) / 2;
    };
    return plot.wateredAt > 0 ? 0.5f + half(plot.wateredAt, plot.readyAt) : half(plot.plantedAt, plot.thirstAt);
}

// ---- neighbours

std::vector<Garden::Pair> Garden::LinesAround(int place) const {
    std::vector<Pair> pairs;
    const int column = place % cols;
    // The column check keeps a pair from reaching into the next row; InGrid catches a last row
    // that isn't full. With 3 columns and 9 plots, place 4 gives 3 and 5, then 1 and 7.
    if (column >= 1 && column < cols - 1 && InGrid(place + 1)) pairs.emplace_back(place - 1, place + 1);
    if (InGrid(place - cols) && InGrid(place + cols)) pairs.emplace_back(place - cols, place + cols);
    return pairs;
}

std::vector<Garden::Pair> Garden::DiagonalsAround(int place) const {
    std::vector<Pair> pairs;
    const int column = place % cols;
    if (column == 0 || column == cols - 1) return pairs;
    // With 3 columns and 9 plots, the steps are 4 and 2, so place 4 gives 0 and 8, then 2 and 6.
    for (const int across : {cols + 1, cols - 1})
        if (InGrid(place - across) && InGrid(place + across)) pairs.emplace_back(place - across, place + across);
    return pairs;
}

int Garden::CrossTier(const GardenPlotData& a, const GardenPlotData& b) {
    // One above the better of the two, at most MaxTier. The cap comes before the addition, so that
    // a huge tier can't overflow.
    return std::min(std::max(a.seed, b.seed), SeedItem::MaxTier - 1) + 1;
}

int Garden::CrossYield(const GardenPlotData& a, const GardenPlotData& b) const {
    // Yields below 1 count as 1, so 0 and 0 give 2 where `maxYield` allows it.
    return std::min(std::max({a.yld, b.yld, 1}), maxYield - 1) + 1;
}

// When the later of two became ripe that did so together.
static std::optional<int64_t> RipeTogether(const GardenPlotData& a, const GardenPlotData& b, int64_t syncMs) {
    if (a.IsEmpty() || b.IsEmpty() || a.readyAt <= 0 || b.readyAt <= 0) return {};
    // With a syncMs of 60,000, plots that ripen 59,999 apart belong together; at 60,000 they
    // don't.
    if (std::abs(a.readyAt - b.readyAt) >= syncMs) return {};
    return std::max(a.readyAt, b.readyAt);
}

bool Garden::PairInWindow(const GardenPlotData& a, const GardenPlotData& b, int64_t ripeAt) const {
    const auto since = RipeTogether(a, b, syncMs);
    const auto withers = [ripeAt](const GardenPlotData& plot) { return plot.witherAt > 0 && ripeAt >= plot.witherAt; };
    // Both ends belong to the window, which counts from the later plot. Ripe together at 1,000,000
    // and 1,010,000, with crossFrom 5,000 and crossTo 30,000, it lasts from 1,015,000 to
    // 1,040,000, or until one of the two withers.
    return since && ripeAt >= *since + crossFrom && ripeAt <= *since + crossTo && !withers(a) && !withers(b);
}

int64_t Garden::WindowEnd(const GardenPlotData& a, const GardenPlotData& b, int64_t now) const {
    const bool areReady = StageOf(a, now) == GardenStage::READY && StageOf(b, now) == GardenStage::READY;
    return areReady && PairInWindow(a, b, now) ? std::max(a.readyAt, b.readyAt) + crossTo : -1;
}

GardenBonus Garden::PredictCross(int place, int64_t ripeAt) const {
    GardenBonus bonus;
    for (const auto& [a, b] : LinesAround(place))
        if (PairInWindow(plots[size_t(a)], plots[size_t(b)], ripeAt))
            bonus.tier = std::max(bonus.tier, CrossTier(plots[size_t(a)], plots[size_t(b)]));
    for (const auto& [a, b] : DiagonalsAround(place))
        if (PairInWindow(plots[size_t(a)], plots[size_t(b)], ripeAt))
            bonus.yld = std::max(bonus.yld, CrossYield(plots[size_t(a)], plots[size_t(b)]));
    if (bonus.tier <= plots[size_t(place)].seed) bonus.tier = -1;  // no better than what grows there
    if (bonus.yld <= plots[size_t(place)].yld) bonus.yld = -1;
    return bonus;
}

// What ripened after the server's last word isn't in it yet.
GardenBonus Garden::BonusOf(int place, int64_t now) const {
    const GardenPlotData& plot = plots[size_t(place)];
    if (StageOf(plot, now) != GardenStage::READY) return {};
    // With a plot ready at 5,000 and a last message from 4,000, the bonus is worked out here. It
    // is taken at the moment of ripening, not at `now`, so it doesn't change as the neighbours'
    // window passes.
    if (stateNow < plot.readyAt) return PredictCross(place, plot.readyAt);
    return {plot.bonus, plot.bonusYield};
}

std::vector<GardenCross> Garden::CrossesNow(int64_t now) const {
    std::vector<GardenCross> crosses;
    for (int place = 0; InGrid(place); ++place) {
        const GardenPlotData& plot = plots[size_t(place)];
        if (StageOf(plot, now) != GardenStage::GROWING) continue;
        // Both start from what the plot already has, so only a gain is kept. Tier and yield are
        // sought apart, and one plot can yield two crosses.
        GardenCross tier{.plot = place, .bonus = {.tier = plot.seed}}, yield{.plot = place, .bonus = {.yld = plot.yld}};
        const auto keepBetter = [&](GardenCross& best, int GardenBonus::* kind, const Pair& pair, int value) {
            const int64_t end = WindowEnd(plots[size_t(pair.first)], plots[size_t(pair.second)], now);
            // Of equal gains the first pair stays, even if the window of another lasts longer.
            if (end < 0 || value <= best.bonus.*kind) return;
            best.a = pair.first, best.b = pair.second, best.endsAt = end;
            best.bonus.*kind = value;
        };
        for (const Pair& pair : LinesAround(place))
            keepBetter(tier, &GardenBonus::tier, pair,
                       CrossTier(plots[size_t(pair.first)], plots[size_t(pair.second)]));
        for (const Pair& pair : DiagonalsAround(place))
            keepBetter(yield, &GardenBonus::yld, pair,
                       CrossYield(plots[size_t(pair.first)], plots[size_t(pair.second)]));
        for (const GardenCross& cross : {tier, yield})
            if (cross.endsAt >= 0) crosses.push_back(cross);
    }
    return crosses;
}

// ---- in words

std::string Garden::FormatLeft(int64_t ms) {
    // Rounded up, so that 0:00 shows only when the time is over: 1 ms gives 0:01, and 3,661,000 ms
    // give 1:01:01.
    const int64_t seconds = ms <= 0 ? 0 : (ms + 999) / 1000, hours = seconds / 3600;
    return hours > 0 ? Filled("{0}:{1:00}:{2:00}", hours, seconds / 60 % 60, seconds % 60)
                     : Filled("{0}:{1:00}", seconds / 60, seconds % 60);
}

std::string Garden::PlantName(int tier) {
    return Coloured(L10n::Format("ui.garden.plant", SeedItem::Value(tier)), GardenColours::OfTier(tier));
}

std::string Garden::Worth(int tier, int yield) {
    return Coloured("+" + std::to_string(SeedItem::Value(tier)), GardenColours::OfTier(tier)) +
           "<sprite name=\"herbYield\">" + Coloured(std::to_string(yield), SeedItem::YieldColor);
}

std::string Garden::Worth(const GardenBonus& bonus) {
    // A negative tier or yield means no bonus and its part is left out; with neither, the text is
    // empty.
    std::string text;
    if (bonus.tier >= 0)
        text = "<sprite name=\"cross_seed_" + std::to_string(SeedItem::ClampTier(bonus.tier)) + "\">" +
               Coloured("+" + std::to_string(SeedItem::Value(bonus.tier)), GardenColours::TierBonus);
    if (bonus.yld >= 0)
        text += "<sprite name=\"herbYield\">" + Coloured(std::to_string(bonus.yld), SeedItem::YieldColor);
    return text;
}

static std::string Ripe(const GardenPlotData& plot, const GardenBonus& bonus) {
    const bool isCross = bonus.tier >= 0 || bonus.yld >= 0;
    std::string text = Coloured(L10n::Format(isCross ? "ui.garden.status.ready_cross" : "ui.garden.status.ready",
                                             std::max(1, plot.yld), SeedItem::Value(plot.seed)),
                                GardenColours::Ripe);
    if (bonus.tier >= 0)
        text += "\n" + Coloured(L10n::Format("ui.garden.bonus", SeedItem::Value(bonus.tier)), GardenColours::TierBonus);
    if (bonus.yld >= 0) text += "\n" + Coloured(L10n::Format("ui.garden.bonus_yield", bonus.yld), SeedItem::YieldColor);
    return text;
}

std::string Garden::StatusLine(int place, int64_t now) const {
    const GardenPlotData& plot = plots[size_t(place)];
    std::string stage;
    switch (StageOf(plot, now)) {
        case GardenStage::EMPTY: return L10n::Get("ui.garden.pick_seed");
        case GardenStage::READY: stage = Ripe(plot, BonusOf(place, now)); break;
        case GardenStage::WITHERED:
            stage = Coloured(L10n::Get("ui.garden.status.withered"), GardenColours::Withered);
            break;
        case GardenStage::GROWING:
            // A plot that was not watered counts down to its thirst, not to its ripeness, which is
            // why the last two cases use different times.
            if (Thirsty(plot, now))
                stage = Coloured(L10n::Get("ui.garden.status.thirsty"), GardenColours::Thirst);
            else if (plot.wateredAt > 0)
                stage = L10n::Format("ui.garden.status.watered", FormatLeft(plot.readyAt - now));
            else
                stage = L10n::Format("ui.garden.status.growing", FormatLeft(plot.thirstAt - now));
    }
    // The name goes into a line with markup, so it passes through Literal first.
    const std::string owner = plot.mine ? L10n::Get("ui.garden.owner_me") : Literal(plot.owner).escaped;
    return stage + "\n<size=85%>" +
           Coloured(L10n::Format("ui.garden.yield_line", std::max(1, plot.yld)), SeedItem::YieldColor) + " · " +
           L10n::Format("ui.garden.owner", owner) + "</size>";
}

std::string Garden::HelpBody() const {
    constexpr double Minute = 60000;
    // The second number is one of the two halves that Progress shows: a growMs of 600,000 gives 10
    // and 5 minutes. A syncMs of less than a second still reads as 1.
    return L10n::Format("ui.garden.help.body", Rounded(double(growMs) / Minute), Rounded(double(growMs) / Minute / 2),
                        crossFrom / 1000, crossTo / 1000, maxYield, std::max(1, Rounded(double(syncMs) / 1000)));
}
