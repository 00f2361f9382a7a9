// Which tier a stat line reaches, with the game's own borders and with the server's, and how lines are written.

#include "items/StatRarity.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Widgets.h"
#include "items/StatRowUI.h"
#include "session/SessionCaches.h"

namespace {

using enum StatRarity;

// One stat line and the tier it has to reach. The first test uses it twice, with the borders built
// into the game and again after the server's have been put into the session cache.
struct Line {
    const char* key;
    float value;
    StatRarity tier;
};

TEST(StatRarity, FollowsTheBorders) {
    App app;
    // Damage keeps its border value in the lower tier, and 40.004 is close enough to 40 to stay
    // Rare. maxHealth is the other way round: 200 itself is already Epic. It is also judged apart
    // from Health, for which 200 is still Common. A key without borders is Common at any value.
    for (const auto& [key, value, tier] : {Line{"Damage", 20, Common},
                                           {"damage", 40, Rare},
                                           {"Damage", 40.004f, Rare},
                                           {"Damage", 70.01f, Legend},
                                           {"Damage", 110.5f, Mystic},
                                           {"Health", 200, Common},
                                           {"maxHealth", 199.99f, Rare},
                                           {"maxHealth", 200, Epic},
                                           {"maxHealth", 700, Mystic},
                                           {"Unknown", 999, Common},
                                           {"", 999, Common}})
        EXPECT_EQ(StatRarityResolver::GetRarity(key, value), tier) << key << " " << value;

    // Borders as the server may send them, with numbers and texts mixed: "30.5" has to be read as
    // a number.
    const auto maxes = [](Value rare) {
        return Value::Map(
            {{"common_max", 10}, {"rare_max", std::move(rare)}, {"epic_max", "30.5"}, {"legendary_max", 40}});
    };
    // From here on these borders replace the game's own. The key "damage" also serves lines
    // written "Damage", so 30.5 is Epic instead of Rare. Armor has a word where its Rare border
    // should be and must still reach Epic at 30.
    SessionCaches::CachedStatConfigs() = Value::Map({{"damage", maxes(20)}, {"Armor", maxes("many")}});
    for (const auto& [key, value, tier] : {Line{"Damage", 10, Common},
                                           {"Damage", 10.01f, Rare},
                                           {"Damage", 30.5f, Epic},
                                           {"Damage", 41, Mystic},
                                           {"Armor", 30, Epic}})
        EXPECT_EQ(StatRarityResolver::GetRarity(key, value), tier) << key << " " << value;

    EXPECT_EQ(StatRarityResolver::GetColorFromRarityName("Legendary"), StatRarityResolver::ColorLegend);
    EXPECT_EQ(StatRarityResolver::GetColorFromRarityName("MYSTHIC"), StatRarityResolver::ColorMystic);
    EXPECT_EQ(StatRarityResolver::GetColorFromRarityName("mystic"), StatRarityResolver::ColorMystic);
    // Only the spellings "mystic" and "mysthic" are known; any other name gets the common colour.
    EXPECT_EQ(StatRarityResolver::GetColorFromRarityName("mythic"), StatRarityResolver::ColorCommon);
}

TEST(StatRarity, SaysWhatAValueMeans) {
    using enum PlayerStatType;
    EXPECT_EQ(StatProbabilityFormat::GetSuffix(Critical, 50), "(20%)");
    EXPECT_EQ(StatProbabilityFormat::GetSuffix(WoodUp, 20), "(×1.83)");
    // A value of 0 gets no suffix, nor does a stat like Damage that stands for no chance or
    // factor.
    EXPECT_EQ(StatProbabilityFormat::GetSuffix(Critical, 0), "");
    EXPECT_EQ(StatProbabilityFormat::GetSuffix(Damage, 50), "");
}

TEST(StatRowUI, WritesEachKindOfLine) {
    App app;
    // A single row is reused for all kinds, so each call also has to replace what the last one
    // wrote.
    StatRowUI& row = StatRowUI::In(Loop::Root().AddChild("Canvas").Add<Canvas>());
    const auto shown = [&] { return row.ValueText()->ShownText(); };
    row.Set("Damage", 12.5f);
    EXPECT_EQ(shown(), "+ 12.5");
    // Remaining time is a whole number of seconds without a plus sign, and 91.5 becomes 92.
    row.Set("time_remaining", 91.5f);
    EXPECT_EQ(shown(), "92s");
    // The key is recognised in any case, and the gain has no space after its plus, unlike the row.
    EXPECT_EQ(StatRowUI::FormatGain("Time_Remaining", 900), "900s");
    EXPECT_EQ(StatRowUI::FormatGain("Damage", 12.5f), "+12.5");
    // The evolved form drops the fraction and puts the level in brackets: 12.5 at level 3 reads
    // +12(3).
    row.SetEvolved("Damage", 12.5f, 3);
    EXPECT_EQ(shown(), "+12(3)");
    row.SetMountEvolved("Speed", 5, "epic");
    EXPECT_EQ(shown(), "+5.0%");
    // The colour follows the rarity that was passed in, not one worked out from the value 5.
    EXPECT_EQ(row.ValueText()->GetColour(), StatRarityResolver::ColorEpic);
}

}  // namespace
