// What a frame may cost, as far as it can be counted. docs/budgets.md has what was measured.

#include <gtest/gtest.h>

#include <cstdlib>
#include <new>

#include "AwaitPainting.h"
#include "CrowdedScene.h"
#include "app/PanelGallery.h"

namespace {
bool counting = false;
int allocations = 0;
}  // namespace

// All of the program's memory comes through here.
void* operator new(size_t size) {
    allocations += counting;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

// How many of the next frames take memory.
int CountBusy(CrowdedScene& scene, int frames) {
    int busy = 0;
    for (int i = 0; i < frames; ++i) {
        allocations = 0;
        counting = true;
        scene.Frame();
        counting = false;
        busy += allocations > 0;
    }
    return busy;
}

TEST(Budget, AQuietFrameTakesNoMemory) {
    CrowdedScene scene(20, 20, 200);
    for (int i = 0; i < 120; ++i) scene.Frame();
    EXPECT_LE(CountBusy(scene, 120), 2) << "only the clock on the screen may tick";
}

TEST(Budget, AGardenFullOfSparksTakesMemoryOnlyWhenItIsRefreshed) {
    CrowdedScene scene(0, 0, 0);
    ShowFullGarden();
    for (int i = 0; i < 240; ++i) scene.Frame();
    constexpr int Seconds = 4, RefreshesASecond = 4, ClockTicks = 1;
    EXPECT_LE(CountBusy(scene, 60 * Seconds), (RefreshesASecond + ClockTicks) * Seconds);
}

TEST(Budget, AFullSceneNeedsFewBatches) {
    CrowdedScene scene(100, 150, 2000);
    EXPECT_LE(scene.Batches(), 100);
}

TEST(Budget, ManyAnnouncedBlowsAmongTheBestDressedNeedFewBatches) {
    CrowdedScene scene(20, 0, 0);
    scene.WearFinery();
    const int before = scene.Batches();
    for (int i = 0; i < 8; ++i) scene.Cast(64);
    AwaitPainting(scene.app);
    scene.Frame();
    EXPECT_GT(scene.Batches(), before);  // they are seen
    EXPECT_LE(scene.Batches(), 100);
}

// What every object does to every other would take sixteen times as long. The quickest frame of many counts, and a
// failure must come three times, for the machine does other things, too.
TEST(Budget, FourTimesAsMuchTakesAboutFourTimesAsLong) {
    const auto quickest = [](int times) {
        CrowdedScene scene(50 * times, 75 * times, 500 * times);
        scene.SetWalking(true);
        double seconds = 1;
        for (int i = 0; i < 60; ++i) seconds = std::min(seconds, SecondsOf([&] { scene.Frame(); }));
        return seconds;
    };
    double ratio = 0;
    for (int i = 0; i == 0 || (i < 3 && ratio >= 8); ++i) {
        const double once = quickest(1);
        ratio = quickest(4) / once;
    }
    EXPECT_LT(ratio, 8);
}

}  // namespace
