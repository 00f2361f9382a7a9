#include <gtest/gtest.h>

#include "engine/Event.h"

// Whatever still listens when a test has ended would hear the next one, too.
class ListenerCheck : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        EXPECT_EQ(Listener::Living(), _livingBefore) << "listeners outlived the test";
        _livingBefore = Listener::Living();
    }
    int _livingBefore = 0;
};

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new ListenerCheck);
    return RUN_ALL_TESTS();
}
