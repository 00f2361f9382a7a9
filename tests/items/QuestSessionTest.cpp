// Daily quests: which points are new, what can be handed in, and how a quest reads.

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Text.h"
#include "items/QuestSession.h"
#include "items/QuestTextBuilder.h"
#include "protocol/Quests.h"
#include "ui/L10n.h"

namespace {

// Checks what a player is told about daily quests and what he may hand in. QuestSession compares
// each quest state with the one before and announces only a rise in points; the first state after
// a start or a logout is a baseline. CanSubmit judges one item against one quest, without any App.
// QuestTextBuilder turns a quest into text, which is read back through a Text node just as a
// player would see it.
TEST(QuestSession, TellsOfPointsThatAreNewToThisPlayer) {
    App app;
    Loop::Root().AddChild("Belongings").Add<QuestSession>();
    std::string gains;
    const auto listening = QuestSession::OnPointGained.Subscribe([&](int gained) { gains += std::to_string(gained); });
    const auto arrive = [](int point) {
        QuestStateMessage state;
        state.point = point;
        NetworkEvents::OnQuestState(state);
    };
    arrive(40);
    EXPECT_EQ(gains, "") << "they were there before";
    arrive(55);
    arrive(30);  // some were spent
    EXPECT_EQ(gains, "15");
    loginState.ClearAll();
    EXPECT_EQ(QuestSession::Point(), 0);
    arrive(90);
    EXPECT_EQ(gains, "15") << "somebody else's";
    listening->End();
}

TEST(QuestSession, TakesWhatFitsAndIsFree) {
    PlayerItem sword, stone, potion;
    // Has no evolved value, and one line more than any quest below asks for, which must not
    // matter.
    sword.itemType = "weapon", sword.stats = {{"Damage", 5}, {"Armor", 1}, {"Speed", 2}};
    stone.itemType = "stone", stone.evolved = 2;
    potion.itemType = "potion", potion.stats = {{"HealHp", 300}};
    // Holds the item by reference, so the three items have to outlive the table.
    struct Case {
        const char* kind;
        const PlayerItem& item;
        std::vector<std::string> lines;
        int evolved, hp;
        bool fits;
    };
    // Line quests want every named line present, and at least one named. Stones need the tier and
    // potions at least the healing: 300 does for 300 but not for 301. Kinds that aren't about
    // items, such as kill_monster, refuse whatever is offered.
    const Case cases[] = {
        {"submit_resource", sword, {}, 0, 0, true},
        {"submit_equip_lines", sword, {"Damage", "Armor"}, 0, 0, true},
        {"submit_equip_lines", sword, {"Damage", "Health"}, 0, 0, false},
        {"submit_equip_lines", sword, {}, 0, 0, false},
        {"submit_equip_evolved", sword, {}, 0, 0, false},
        {"submit_rune_lines", sword, {"Damage"}, 0, 0, false},
        {"submit_stone", stone, {}, 2, 0, true},
        {"submit_stone", stone, {}, 3, 0, false},
        {"submit_potion", potion, {}, 0, 300, true},
        {"submit_potion", potion, {}, 0, 301, false},
        {"submit_currency", sword, {}, 0, 0, false},
        {"kill_monster", sword, {}, 0, 0, false},
    };
    for (const Case& each : cases) {
        QuestEntryData quest;
        quest.kind = each.kind, quest.lines = each.lines, quest.evolved = each.evolved, quest.hp = each.hp;
        // The same for all cases, yet the stone and the potion still fit: their kinds go by what
        // they are, not by this type.
        quest.itemType = "weapon";
        SCOPED_TRACE(quest.kind);
        EXPECT_EQ(QuestSession::CanSubmit(quest, each.item), each.fits);
        // Each of the three flags must block on its own, so they are set one at a time on a fresh
        // copy.
        for (const auto taken : {&PlayerItem::isEquipped, &PlayerItem::isSelected, &PlayerItem::isMarketListed}) {
            PlayerItem used = each.item;
            used.*taken = true;
            EXPECT_FALSE(QuestSession::CanSubmit(quest, used));
        }
        // A finished quest takes nothing more, even what would fit.
        quest.done = true;
        EXPECT_FALSE(QuestSession::CanSubmit(quest, each.item));
    }
}

TEST(QuestTextBuilder, NamesWhatTheServerNamesWhateverIsInIt) {
    App app;
    L10n::LoadLanguage("en");
    const auto read = [](const std::string& text) {
        // Markup is switched on, so a name that wasn't escaped would lose its tags here and the
        // comparison would fail.
        return Loop::Root().AddChild("Text").Add<Text>(text, TextOptions{.markup = true}).ShownText();
    };
    QuestEntryData quest;
    quest.kind = "kill_monster", quest.target = 3;
    // Tags and a placeholder in a name from the server must come out letter by letter; {0} must
    // not be filled in either.
    quest.monsterId = "quest_beast", quest.monsterName = "</color><b>Beast {0}";
    EXPECT_EQ(read(QuestTextBuilder::BuildDescription(quest)), "Defeat 3 × </color><b>Beast {0}");
    quest.kind = "submit_equip_lines", quest.itemType = "weapon", quest.lines = {"Damage", "Armor"};
    EXPECT_EQ(read(QuestTextBuilder::BuildDescription(quest)), "Hand in: Sword with Damage + Armour");
    quest.kind = "dance";
    // A kind the game doesn't know is named by its raw word and has no description, so a newer
    // quest is still listed.
    EXPECT_EQ(QuestTextBuilder::BuildName(quest), "dance");
    EXPECT_EQ(QuestTextBuilder::BuildDescription(quest), "");
}

}  // namespace
