// What follows from the state of a garden: how far plants are, and who crosses whom.

#include "garden/Garden.h"

#include <gtest/gtest.h>

#include "engine/TextLayout.h"
#include "ui/L10n.h"

namespace {

// The rules take the time as an argument, so a fixed one makes each edge exact to the millisecond.
constexpr int64_t Now = 1'800'000'000'000;

// A tier of -1 stands for an empty bed and a readyAt of 0 for a time not yet known. Both bonuses
// start at -1, for none.
GardenPlotData Plant(int tier, int yield, int64_t readyAt) {
    GardenPlotData plot;
    plot.seed = tier, plot.yld = yield, plot.growMs = 1000, plot.readyAt = readyAt, plot.wateredAt = 1;
    plot.bonus = plot.bonusYield = -1;
    return plot;
}

// Six in a row; nothing grows in them yet.
Garden Beds(size_t count, int columns = 6) {
    Garden garden;
    garden.plots.assign(count, Plant(-1, 0, 0));
    garden.cols = columns;
    return garden;
}

TEST(GardenPlot, GrowsDrinksRipensAndWithers) {
    struct Row {
        int64_t thirstAt, wateredAt, readyAt, witherAt;
        GardenStage stage;
        bool isThirsty;
        float progress;
    };
    using enum GardenStage;
    // Growth has two halves, before and after watering. Planted 100 ms ago and thirsty in 100, a
    // plant is halfway through the first: 0.25. Watered 50 ms ago and ready in 50, it is halfway
    // through the second: 0.75. Unwatered it waits at 0.5. Each moment counts from its own
    // millisecond on, so witherAt equal to Now is already withered, and a withered plant is no
    // longer thirsty.
    for (const Row& row :
         {Row{Now + 100, 0, 0, 0, GROWING, false, 0.25f}, Row{Now, 0, 0, 0, GROWING, true, 0.5f},
          Row{0, 0, 0, 0, GROWING, false, 0.5f}, Row{Now - 50, Now, Now + 100, 0, GROWING, false, 0.5f},
          Row{Now - 90, Now - 50, Now + 50, 0, GROWING, false, 0.75f},
          Row{Now - 90, Now - 50, Now, Now + 1, READY, false, 1},
          Row{Now - 90, Now - 50, Now - 9, Now, WITHERED, false, 1}, Row{Now - 90, 0, 0, Now, WITHERED, false, 0.5f}}) {
        GardenPlotData plot = Plant(0, 1, row.readyAt);
        plot.plantedAt = Now - 100, plot.thirstAt = row.thirstAt, plot.wateredAt = row.wateredAt;
        plot.witherAt = row.witherAt;
        EXPECT_EQ(Garden::StageOf(plot, Now), row.stage);
        EXPECT_EQ(Garden::Thirsty(plot, Now), row.isThirsty);
        EXPECT_FLOAT_EQ(Garden::Progress(plot, Now), row.progress);
    }
}

TEST(GardenPlot, CountsEveryBegunSecond) {
    // Rounds up to whole seconds, so 0:00 appears only when nothing is left: 3599001 ms are 3600
    // begun seconds, an hour. Hours run on past 24, and times gone by read as zero.
    for (const auto& [ms, text] : {std::pair<int64_t, const char*>{-5, "0:00"},
                                   {0, "0:00"},
                                   {1, "0:01"},
                                   {1000, "0:01"},
                                   {1001, "0:02"},
                                   {59000, "0:59"},
                                   {3599001, "1:00:00"},
                                   {90000000, "25:00:00"}})
        EXPECT_EQ(Garden::FormatLeft(ms), text);
}

TEST(GardenNeighbours, LieInOneLineWithThePlot) {
    using Pairs = std::vector<Garden::Pair>;
    // Three rows of six. Place 7 has neighbours on all sides; 6 begins a row, so 5 at the end of
    // the row above must not pass for its left neighbour. A pair counts only when both of its
    // places exist.
    const Garden garden = Beds(18);
    for (const auto& [place, lines, diagonals] :
         {std::tuple<int, Pairs, Pairs>{7, {{6, 8}, {1, 13}}, {{0, 14}, {2, 12}}},
          {0, {}, {}},
          {12, {}, {}},
          {10, {{9, 11}, {4, 16}}, {{3, 17}, {5, 15}}},
          {6, {{0, 12}}, {}},
          {13, {{12, 14}}, {}}}) {
        EXPECT_EQ(garden.LinesAround(place), lines) << place;
        EXPECT_EQ(garden.DiagonalsAround(place), diagonals) << place;
    }
    EXPECT_EQ(Beds(8).LinesAround(7), Pairs()) << "the last row is not full";
    EXPECT_EQ(Beds(9, 1).LinesAround(4), Pairs({{3, 5}}));
    EXPECT_EQ(Beds(9, 1).DiagonalsAround(4), Pairs());
    EXPECT_EQ(Beds(9, 2).DiagonalsAround(4), Pairs());
}

// The plots 6 and 8 ripen, and 7 between them after a while.
TEST(GardenCross, NeedsTwoTogetherAndAThirdALittleLater) {
    // Far enough back that the neighbours are ripe before Now. Two plants count as together when
    // less than 1000 ms lie between them: 999 passes in either order, 1000 doesn't. The third may
    // follow from 5000 to 10000 ms later, both ends included.
    const int64_t ripe = Now - 7000;
    struct Row {
        int64_t second, third, withersAt;  // after the first
        int tier, expected;
    };
    // The better neighbour has tier 2, so a cross gives 3, and nothing to a plant that is of tier
    // 3 already. A neighbour withering at the very moment the third ripens is lost; one
    // millisecond later is enough.
    for (const Row& row : {Row{999, 5999, 0, 1, 3}, Row{-999, 5000, 0, 1, 3}, Row{1000, 7000, 0, 1, -1},
                           Row{0, 4999, 0, 1, -1}, Row{0, 10000, 0, 1, 3}, Row{0, 10001, 0, 1, -1},
                           Row{0, 7000, 7000, 1, -1}, Row{0, 7000, 7001, 1, 3}, Row{0, 7000, 0, 3, -1}}) {
        Garden garden = Beds(18);
        garden.plots[6] = Plant(2, 1, ripe);
        garden.plots[8] = Plant(0, 1, ripe + row.second);
        garden.plots[8].witherAt = row.withersAt ? ripe + row.withersAt : 0;
        garden.plots[7] = Plant(row.tier, 1, ripe + row.third);
        EXPECT_EQ(garden.BonusOf(7, ripe + row.third), (GardenBonus{.tier = row.expected}))
            << row.second << " " << row.third << " " << row.withersAt;
        EXPECT_EQ(garden.BonusOf(7, ripe + row.third - 1), GardenBonus()) << "it isn't ripe yet";
    }
}

TEST(GardenCross, IsWhatTheServerSaysOnceItHasSaidSo) {
    // The pair in line gives the tier, the diagonal pair the yield. Both would go one beyond the
    // limit, 4 to 5 and 5 to 6, and are held at 4 and 5. This reckoning only fills the gap until a
    // state as recent as the ripening arrives; from then on its own numbers hold, even when they
    // are lower.
    Garden garden = Beds(18);
    garden.plots[0] = garden.plots[14] = Plant(4, 5, Now - 6000);
    garden.plots[6] = garden.plots[8] = Plant(4, 3, Now - 6000);
    garden.plots[7] = Plant(3, 1, Now);
    garden.plots[7].bonusYield = 2;
    garden.stateNow = Now - 1;
    EXPECT_EQ(garden.BonusOf(7, Now), (GardenBonus{4, 5})) << "the best tier, and the garden's highest yield";
    garden.stateNow = Now;
    EXPECT_EQ(garden.BonusOf(7, Now), (GardenBonus{-1, 2}));
}

TEST(GardenCross, IsForetoldWhileItCanStillSucceed) {
    Garden garden = Beds(18);
    // Both pairs in line could give tier 2, but only the first is told. The diagonal pair ripens
    // 400 ms later, so its window opens at 5400 and ends at 10400, each end included.
    garden.plots[6] = garden.plots[8] = garden.plots[1] = garden.plots[13] = Plant(1, 1, Now);
    garden.plots[0] = garden.plots[14] = Plant(0, 1, Now + 400);
    garden.plots[7] = Plant(0, 1, 0);
    EXPECT_TRUE(garden.CrossesNow(Now + 4999).empty());
    const GardenCross tier{7, 6, 8, {.tier = 2}, Now + 10000}, yield{7, 0, 14, {.yld = 2}, Now + 10400};
    EXPECT_EQ(garden.CrossesNow(Now + 5399), std::vector{tier}) << "left and right before above and below";
    EXPECT_EQ(garden.CrossesNow(Now + 10000), (std::vector{tier, yield}));
    EXPECT_EQ(garden.CrossesNow(Now + 10001), std::vector{yield});
    // Known to ripen at 6000, the plant drops out at that very millisecond, though its neighbours'
    // windows are still open.
    garden.plots[7].readyAt = Now + 6000;
    EXPECT_TRUE(garden.CrossesNow(Now + 6000).empty()) << "it has ripened itself";
}

TEST(Garden, KeepsWhatAStateLeavesOut) {
    Garden garden;
    GardenStateMessage state;
    // Zero means left out and keeps what the garden had. The two ends of the window are taken only
    // together: 77 without its partner leaves 5000 and 10000 in place, and once 88 comes with it
    // both are used.
    state.cols = 4, state.crossFromMs = 77;
    state.crossToMs = state.syncMs = state.maxYield = state.growMs = 0;
    state.plots.resize(12);
    garden.Take(state);
    EXPECT_EQ(std::tuple(garden.cols, garden.crossFrom, garden.crossTo, garden.syncMs, garden.maxYield, garden.growMs),
              std::tuple(4, 5000, 10000, 1000, 5, 1200000));
    state.crossToMs = 88;
    garden.Take(state);
    EXPECT_EQ(garden.crossFrom, 77);
    EXPECT_EQ(garden.crossTo, 88);
}

TEST(Garden, SurvivesAnyNumbers) {
    constexpr int64_t Least = std::numeric_limits<int64_t>::min(), Most = std::numeric_limits<int64_t>::max();
    constexpr int MostInt = std::numeric_limits<int>::max();
    Garden garden;
    GardenStateMessage state;
    // With times at the limits of their type, a plain sum or difference would overflow, which C++
    // leaves undefined. The 5000 plots and the columns are both cut to MostPlots.
    state.cols = MostInt, state.maxYield = MostInt;
    state.now = state.crossFromMs = state.crossToMs = state.syncMs = state.growMs = Most;
    for (int i = 0; i < 5000; ++i) {
        GardenPlotData& plot = state.plots.emplace_back();
        plot.i = MostInt, plot.seed = plot.yld = i % 3 == 0 ? 0 : MostInt;
        plot.plantedAt = Least, plot.readyAt = i % 2 == 0 ? 1 : Most, plot.thirstAt = Most, plot.growMs = Most;
    }
    garden.Take(state);
    EXPECT_EQ(std::pair(garden.plots.size(), garden.cols), std::pair(Garden::MostPlots, int(Garden::MostPlots)));
    // With as many columns as plots there would be a single row and no neighbours above or below,
    // so a usual width is set to reach those paths too. The two calls after it have no result to
    // compare; they only have to come through.
    garden.cols = 6;
    garden.CrossesNow(Now);
    garden.HelpBody();
    for (int place = 0; garden.InGrid(place); ++place) {
        garden.BonusOf(place, Now);
        EXPECT_FALSE(garden.StatusLine(place, Now).empty());
        const float progress = Garden::Progress(garden.plots[size_t(place)], Now);
        // Written as a range that must hold, so that NaN, which fails every comparison, fails here
        // too.
        EXPECT_TRUE(progress >= 0 && progress <= 1);
    }
}

// The status line is laid out with markup on, as its own tags need, so a tag in the owner's name
// has to come through as plain letters. The plot's own i says 99, yet the line is found by place
// 1.
TEST(Garden, TellsOfAnOwnerWithAnyName) {
    L10n::LoadLanguage("en");
    Garden garden = Beds(2);
    garden.plots[1] = Plant(1, 3, Now - 1);
    garden.plots[1].i = 99;
    garden.plots[1].owner = "<b>Ann";
    TextLayout layout;
    layout.Set(garden.StatusLine(1, Now), {.markup = true});
    EXPECT_EQ(layout.Plain(), "Ripe: +20 herbs × 3\nYields 3 · sown by <b>Ann");
}

}  // namespace
