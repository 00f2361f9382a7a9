// The arena's board: how the player's own mount stands, and hundreds of entries that scroll.

#include <gtest/gtest.h>

#include "ScriptedRoom.h"
#include "engine/App.h"
#include "mounts/MountArenaListPanel.h"
#include "session/MountArenaState.h"
#include "session/NetworkSender.h"
#include "session/ServerClock.h"

namespace {

// The arena's board is tested at three depths: the words for the player's own mount, the clock of
// a fight, and the panel with its scrolling list. The first two call plain functions with a board
// or a fight made on the spot; the third feeds the raw list message to MountArenaState and looks
// at the Canvas. IsShown searches the canvas's description for the text with its quotation marks,
// so that "o1" is not found inside "o100".
bool IsShown(const std::string& text) { return Canvas::Describe().find('"' + text + '"') != std::string::npos; }

TEST(ArenaBoard, TellsHowTheOwnMountStands) {
    App app;
    MountArenaBoard board;
    for (const char* id : {"a", "b", "c", "d", "e", "f", "g", "h"}) board.entries.emplace_back().id = id;
    board.fights.push_back({.pit = "east", .a = "a", .b = "gone"});
    board.upcoming = {{"b", "c"}, {"d", "e"}};
    // The small times lie long in the past and the last one is a minute ahead, so the round is
    // under way.
    MountArenaSched sched{1, 2, 3, ServerNowMs() + 60000};
    // Gives the first line made of words, or an empty text if the mount gets none.
    const auto status = [&](const char* mine) -> std::string {
        for (const MountArenaLine& line : MountArenaLines(&board, sched, mine))
            if (line.kind == MountArenaLine::Kind::Words) return line.text;
        return "";
    };
    EXPECT_EQ(status("a"), "Your mount is fighting: East pit");
    EXPECT_EQ(status("e"), "Your mount is in the next fights, pair 2.");
    // "a" is already fighting, so b to g are the six before h.
    EXPECT_EQ(status("h"), "6 mounts fight before yours.");
    // It is named in a fight but has no entry, and that leaves it without words.
    EXPECT_EQ(status("gone"), "");
    sched.startAt = ServerNowMs() + 1000;
    EXPECT_EQ(status("e"), "Your mount is registered.") << "the pairs are not settled yet";
}

TEST(ArenaBoard, CountsAFightDown) {
    App app;
    constexpr int64_t Least = std::numeric_limits<int64_t>::min();
    // The clock runs down from one minute and rounds up: 500 ms in, 59.5 s are left and 1:00 is
    // shown; at 59999 ms it is still 0:01. A fight whose end has come is "Over", whatever the
    // minute says. Least is passed on as it is, since now minus that value does not fit into
    // int64_t.
    const std::tuple<int64_t, int64_t, const char*> rows[] = {
        {1, 90000, "Soon"},      {0, 90000, "1:00"},      {-500, 90000, "1:00"},  {-1000, 90000, "0:59"},
        {-59999, 90000, "0:01"}, {-60000, 90000, "0:00"}, {Least, 90000, "0:00"}, {-500, 0, "Over"}};
    const int64_t now = ServerNowMs();
    for (const auto& [startsIn, endsIn, shown] : rows)
        EXPECT_EQ(FightClock({.startAt = startsIn == Least ? Least : now + startsIn, .endAt = now + endsIn}, now),
                  shown);
}

TEST(ArenaBoard, ScrollsThroughHundredsAndStaysThere) {
    App app;
    ScriptedRoom server;
    NetworkSender::SetRoom(server.Join());
    auto& panel = Loop::Root().AddChild("Panels").Add<Canvas>().node.AddChild("list", false).Add<MountArenaListPanel>();
    const auto tell = [](int count) {
        std::vector<Value> entries;
        for (int i = 1; i <= count; ++i)
            entries.push_back(Value::Map({{"id", std::to_string(i)}, {"owner", "o" + std::to_string(i)}}));
        MountArenaState::HandleMountArenaListRaw(Fields(Value::Map({{"entries", Value::List(std::move(entries))}})));
    };
    panel.Open();
    tell(300);
    app.Turn();
    EXPECT_TRUE(IsShown("o1"));
    EXPECT_FALSE(IsShown("o100")) << "only what is in sight has a row";
    auto& list = *Canvas::Find("board")->node.Get<ScrollList>();
    list.ScrollToEnd();
    app.Turn();
    EXPECT_TRUE(IsShown("o300"));
    const float position = list.Position();
    // One more entry at the end must not move a reader who has scrolled.
    tell(301);
    app.Turn();
    EXPECT_EQ(list.Position(), position);
    // The list shrinks far below the position it was scrolled to, and must come back to rows that
    // exist.
    tell(2);
    app.Turn();
    app.Turn();
    EXPECT_TRUE(IsShown("o1"));
    // The room was set through a static call, so it is unset before the server of this test goes
    // out of scope.
    NetworkSender::SetRoom(nullptr);
}

}  // namespace
