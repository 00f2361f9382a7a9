#pragma once
// A clan's herb garden as the server last told it, and what follows from that at any moment: how far each plant is,
// what its menu says, and which crosses there are.
//
// Two plots that lie in one line with a third between them make a cross when they ripen at almost the same moment and
// the third a few seconds later. Its harvest brings a better seed: left and right or above and below one of a higher
// tier, across its corners one that yields more. The server decides; what is foretold here fills the time until it
// has said so.

#include <string>
#include <vector>

#include "protocol/Garden.h"

enum class GardenStage : uint8_t { EMPTY, GROWING, READY, WITHERED };

// What a harvest brings beyond the plot's own seed.
struct GardenBonus {
    int tier = -1, yld = -1;  // −1: nothing
    bool operator==(const GardenBonus&) const = default;
};

// A growing plot that would earn a bonus if it were ripe now, and the two to which it would owe it.
struct GardenCross {
    int plot = 0, a = 0, b = 0;
    GardenBonus bonus;    // one of the two
    int64_t endsAt = -1;  // later it is too late
    bool operator==(const GardenCross&) const = default;
};

class Garden {
public:
    static constexpr size_t MostPlots = 200;  // however many the server sends

    std::vector<GardenPlotData> plots;  // row by row; a plot is known by its place in this list
    int cols = 6;
    int64_t crossFrom = 5000, crossTo = 10000;  // milliseconds after the later of two neighbours: when a cross succeeds
    int64_t syncMs = 1000;                      // neighbours ripen together when it is less than this apart
    int maxYield = 5;
    int64_t growMs = 1200000;
    int64_t stateNow = 0;  // when the server told it

    void Take(const GardenStateMessage& state);
    bool InGrid(int place) const { return place >= 0 && place < int(plots.size()); }

    // ---- one plot. `now` is the server's clock.

    static GardenStage StageOf(const GardenPlotData& plot, int64_t now);
    static bool Thirsty(const GardenPlotData& plot, int64_t now);
    static float Progress(const GardenPlotData& plot, int64_t now);  // from 0 to 1, watered at a half

    // ---- neighbours

    GardenBonus BonusOf(int place, int64_t now) const;
    // For each growing plot the best of either kind.
    std::vector<GardenCross> CrossesNow(int64_t now) const;

    // ---- in words, with markup

    static std::string FormatLeft(int64_t ms);  // "1:05", begun seconds in full
    static std::string PlantName(int tier);
    static std::string Worth(int tier, int yield);  // short: what its herbs heal, and how many there are
    static std::string Worth(const GardenBonus& bonus);
    std::string StatusLine(int place, int64_t now) const;
    std::string HelpBody() const;

    // ---- used nowhere else

    using Pair = std::pair<int, int>;
    std::vector<Pair> LinesAround(int place) const;
    std::vector<Pair> DiagonalsAround(int place) const;
    static int CrossTier(const GardenPlotData& a, const GardenPlotData& b);
    int CrossYield(const GardenPlotData& a, const GardenPlotData& b) const;

    // Would two neighbours give a plot a cross that ripens at this time?
    bool PairInWindow(const GardenPlotData& a, const GardenPlotData& b, int64_t ripeAt) const;
    GardenBonus PredictCross(int place, int64_t ripeAt) const;
    // Until when two ripe neighbours still give one; −1 when they don't now.
    int64_t WindowEnd(const GardenPlotData& a, const GardenPlotData& b, int64_t now) const;
};
