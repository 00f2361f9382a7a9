// Pictures that come to the fore while the player is behind them.

#include "engine/App.h"
#include "engine/Drawing.h"
#include "world/SortingByOrder.h"
#include "world/SortingOrderForRampart.h"

#include <gtest/gtest.h>

namespace {

// Checks how sprite orders change when a box tagged Player overlaps other boxes and when it leaves
// them. The player starts at x 100, away from the rest; a test moves it, then calls app.Turn()
// before reading the orders.
struct Sorting : testing::Test {
    App app;
    Node& player = AddBox("Player", {100, 0});

    Sorting() { player.Get<Collider>()->asks = true; }

    static Node& AddBox(const char* tag, Vec2 position) {
        Node& node = Loop::Root().AddChild(tag);
        node.tag = tag;
        node.SetPosition(position);
        node.Add<SpriteView>();
        node.Add<Collider>();
        return node;
    }
    static int OrderOf(const Node& node) { return node.Get<SpriteView>()->order; }
};

TEST_F(Sorting, TreesThatTouchMakeAClump) {
    std::vector<Node*> trees;
    for (const Vec2 position : {Vec2{0, 0}, {0.8f, 0.5f}, {1.6f, 1}, {9, 9}}) {
        trees.push_back(&AddBox("Tree", position));
        trees.back()->Add<SortingByOrder>();
    }
    const auto orders = [&] {
        std::string text;
        for (const Node* tree : trees) text += std::to_string(OrderOf(*tree)) + " ";
        return text;
    };
    // No turn has run yet, so adding the component already sorts: the chain counts down 2, 1, 0
    // and the distant tree gets 0.
    EXPECT_EQ(orders(), "2 1 0 0 ");
    player.SetPosition({-0.6f, 0});  // touches only the first
    app.Turn();
    EXPECT_EQ(orders(), "102 101 100 0 ");
    trees[1]->SetActive(false);
    // Switching the middle tree off splits the chain without a turn: the first, still touched,
    // gets 0 + 100, the third drops to 0, and the inactive one keeps 101.
    EXPECT_EQ(orders(), "100 101 0 0 ");
    player.SetPosition({100, 0});
    app.Turn();
    EXPECT_EQ(orders(), "0 101 0 0 ");
}

TEST_F(Sorting, AWallRisesWithWhatBelongsToIt) {
    Node &wall = AddBox("Wall", {}), &tower = AddBox("Tower", {5, 5});
    // The player will not reach the tower at 5, 5; it rises through group.
    wall.Add<SortingOrderForRampart>().group = {tower};
    player.SetPosition({});
    app.Turn();
    EXPECT_EQ(std::pair(OrderOf(wall), OrderOf(tower)), std::pair(19, 20));
    player.SetPosition({100, 0});
    app.Turn();
    EXPECT_EQ(std::pair(OrderOf(wall), OrderOf(tower)), std::pair(3, 5));
}

}  // namespace
