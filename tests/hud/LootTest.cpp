// What the player gains is shown once, in the right number.

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Text.h"
#include "items/LootDispatcher.h"
#include "protocol/Items.h"
#include "protocol/NetworkEvents.h"

namespace {

// Sends loot messages to the dispatcher and watches the icons and labels that fly over the canvas.
// The stock is loaded first, because an item's message carries the new total and only the
// difference is shown, while a currency's message carries the gain itself. The rows therefore
// build on each other and must stay in order: wood goes from 5 to 7 to 10, which shows +2 and +3.
TEST(Loot, ShowsWhatIsNewOfAnItemAndAllOfACurrency) {
    App app;
    Sprites::Load("assets/sprites");
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
    LootDispatcher::SetDefaultTarget(canvas.Column());
    LootDispatcher& loot = Loop::Root().AddChild("Loot").Add<LootDispatcher>();

    PlayerItem wood;
    wood.itemType = "wood";
    wood.quantity = 5;
    PlayerItem fault;
    fault.itemType = "iron";
    // Taking this from 3 would overflow, so it has to count as none, which makes the iron show +3.
    fault.quantity = std::numeric_limits<int>::min();
    NetworkEvents::OnLoadPlayerItem({wood, fault, fault});

    const struct {
        const char* what;
        int quantity;
        const char* label;
    } gains[] = {{"wood", 7, "+2"},   // how many there are now
                 {"wood", 10, "+3"},  // since then
                 {"gold", 25, "+25"},      {"gold", 900, "+900"},
                 {"red_diamond", 2, "+2"}, {"iron", 3, "+3"},  // there can't have been fewer than none
                 {"wood", 0, ""},          {"no_such_thing", 4, ""}};
    for (const auto& gain : gains) {
        NetworkEvents::OnPlayerItemLootAnimation(gain.what, gain.quantity, 0);
        bool flies = false;
        std::string label;
        // Eight seconds in steps of 0.02. The label is noted while it flies, since it is gone by
        // the end.
        for (int frame = 0; frame < 400; ++frame) {
            app.Turn(0.02);
            for (const auto& shown : loot.node.Children()) {
                flies |= shown->name == "LootIcon";
                if (shown->name == "LootLabel") label = shown->Get<Text>()->ShownText();
            }
        }
        EXPECT_EQ(label, gain.label) << gain.what << gain.quantity;
        EXPECT_EQ(flies, *gain.label != 0) << gain.what << gain.quantity;
        EXPECT_TRUE(loot.node.Children().empty()) << "everything has flown";
    }
    // Gold gets fewer icons than its amount; wood gets one apiece, up to 20.
    EXPECT_EQ(LootDispatcher::CalcIconCount("gold", 25), 3);
    EXPECT_EQ(LootDispatcher::CalcIconCount("wood", 3), 3);
    EXPECT_EQ(LootDispatcher::CalcIconCount("wood", 40), 20);
    Sprites::Unload();
}

}  // namespace
