// What the player gains is shown once, in the right number.

#include <gtest/gtest.h>

#include <set>

#include "engine/App.h"
#include "engine/Text.h"
#include "hud/LootDispatcher.h"
#include "protocol/Items.h"
#include "protocol/NetworkEvents.h"

namespace {

TEST(Loot, ShowsWhatIsNewOfAnItemAndAllOfACurrency) {
    App app;
    Sprites::Load("assets/sprites");
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
    LootDispatcher::SetDefaultTarget(canvas.Column());
    LootDispatcher& loot = Loop::Root().AddChild("Loot").Add<LootDispatcher>();

    PlayerItem wood;
    wood.itemType = "wood";
    wood.quantity = 5;
    NetworkEvents::OnLoadPlayerItem({wood});

    const struct {
        const char* what;
        int quantity, icons;
        const char* label;
    } gains[] = {{"wood", 7, 2, "+2"},   // how many there are now
                 {"wood", 10, 3, "+3"},  // since then
                 {"gold", 25, 3, "+25"}, {"gold", 900, 20, "+900"},  {"red_diamond", 2, 2, "+2"},
                 {"wood", 0, 0, ""},     {"no_such_thing", 4, 0, ""}};
    for (const auto& gain : gains) {
        NetworkEvents::OnPlayerItemLootAnimation(gain.what, gain.quantity, 0);
        std::set<const Node*> icons;
        std::string label;
        for (int frame = 0; frame < 400; ++frame) {
            app.Turn(0.02);
            for (const auto& shown : loot.node.Children()) {
                if (shown->name == "LootIcon") icons.insert(shown.get());
                if (shown->name == "LootLabel") label = shown->Get<Text>()->ShownText();
            }
        }
        EXPECT_EQ(label, gain.label) << gain.what << gain.quantity;
        EXPECT_EQ(std::min(int(icons.size()), 3), std::min(gain.icons, 3)) << gain.what << gain.quantity;
        EXPECT_TRUE(loot.node.Children().empty()) << "everything has flown";
    }
    EXPECT_EQ(LootDispatcher::CalcIconCount("gold", 25), 3);
    EXPECT_EQ(LootDispatcher::CalcIconCount("wood", 40), 20);
    Sprites::Unload();
}

}  // namespace
