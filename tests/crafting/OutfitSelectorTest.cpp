// Choosing an outfit for another panel.

#include <gtest/gtest.h>

#include "crafting/OutfitSelectorView.h"
#include "engine/App.h"
#include "engine/Button.h"
#include "engine/Canvas.h"
#include "engine/Text.h"
#include "ui/L10n.h"

namespace {

// Opens an outfit picker twice on the same two outfits and follows which taps reach its callback.
// Outfit() builds the entries, the test collects their buttons from the node tree, and each tap
// goes straight to the PressHandlers, so no pointer has to be simulated.
PlayerOutfitData Outfit(const char* name, bool isActive) {
    PlayerOutfitData outfit;
    outfit.id = outfit.name = name;
    outfit.isActive = isActive;
    outfit.slots = {{.slotType = "helmet", .evolved = 1}};
    return outfit;
}

TEST(OutfitSelector, TwoTapsOnOneOutfitChooseItAndTapsOnTwoDont) {
    App app;
    L10n::LoadLanguage("en");
    Canvas& canvas = Loop::Root().AddChild("Panels").Add<Canvas>();
    OutfitSelectorView& picker = canvas.node.AddChild("picker", false).Add<OutfitSelectorView>();
    std::string chosen;
    const auto open = [&] {
        picker.Open({Outfit("<b>Knight", true), Outfit("", false)},
                    [&](const PlayerOutfitData& outfit) { chosen += "(" + outfit.id + ")"; });
        app.Turn();
    };
    open();
    std::vector<Button*> outfits;
    const auto find = [&] {
        outfits.clear();
        picker.node.Each<Button>([&](Button& button) {
            if (button.node.name == "outfit") outfits.push_back(&button);
        });
    };
    find();
    ASSERT_EQ(outfits.size(), 2);
    EXPECT_EQ(outfits[0]->node.GetBelow<Text>()->ShownText(), "<b>Knight\n[Active]");
    EXPECT_EQ(outfits[1]->node.GetBelow<Text>()->ShownText(), "Outfit");

    const auto tap = [](Button& button) {
        button.node.Each<PressHandler>([](PressHandler& handler) { handler.OnClick({}); });
    };
    tap(*outfits[0]);
    tap(*outfits[1]);
    EXPECT_TRUE(picker.IsOpen());
    // The tap before this one was already on the nameless outfit, so this is the second in a row:
    // it chooses and closes, where one tap on each outfit did neither.
    tap(*outfits[1]);
    EXPECT_FALSE(picker.IsOpen());
    open();
    tap(*outfits[0]);
    app.TurnFor(0.5);
    tap(*outfits[0]);
    EXPECT_TRUE(picker.IsOpen()) << "too slow for two taps";
    // The empty id logs as "()", so one pair of brackets means the callback ran once over both
    // openings.
    EXPECT_EQ(chosen, "()");
}

}  // namespace
