// What a frame may cost, as far as it can be counted. docs/budgets.md has what was measured.

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <new>

#include "CrowdedScene.h"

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

TEST(Budget, AQuietFrameTakesNoMemory) {
    CrowdedScene scene(20, 20, 200);
    for (int i = 0; i < 120; ++i) scene.Frame();
    allocations = 0;
    counting = true;
    for (int i = 0; i < 120; ++i) scene.Frame();
    counting = false;
    EXPECT_EQ(allocations, 0);
}

TEST(Budget, AFullSceneNeedsFewBatches) {
    CrowdedScene scene(100, 150, 2000);
    EXPECT_LE(scene.Batches(), 100);
}

}  // namespace
