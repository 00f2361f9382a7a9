// The activity log: what a line says, and which lines are shown.

#include "PanelTest.h"
#include "engine/Widgets.h"
#include "items/LogTextBuilder.h"
#include "protocol/Clan.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Quests.h"
#include "session/ClanCache.h"
#include "social/ContentLogsView.h"
#include "ui/L10n.h"

namespace {

// These tests build log entries from JSON as the server would send them, and check the text made
// of each and which lines the log's tab shows. The fixture holds the clock and the time zone still
// and names the player, since both times and name colours depend on them. The tab's tests feed
// lists and new lines in through the network events and then count the text nodes or read what was
// sent. Now is a midnight in UTC, so an entry 60000 ms later reads 00:01.
constexpr int64_t Now = 1766620800000;

GameLogEntry Line(const char* json) {
    GameLogEntry entry;
    entry.Read(Fields(Json::Read(json)));
    return entry;
}

struct Logs : PanelTest {
    Logs() {
        Clock::HoldForTest(Now);
        // Times are written in local time, so the zone must be fixed for the expected hours to
        // hold on every machine; tzset makes the C library read the variable again.
        setenv("TZ", "UTC", 1);
        tzset();
        L10n::LoadLanguage("en");
        PlayerObject player;
        player.username = "ann", player.displayName = "Ann";
        GameManager::SetPlayerData(player);
    }
    ~Logs() override {
        // The environment belongs to the whole process, so later tests would otherwise run in this
        // zone.
        unsetenv("TZ");
        tzset();
    }

    static std::string Shown(const char* json) {
        // Markup is on, as colour tags are part of the built line; the text read back is what a
        // player sees, without those tags.
        Text text(Label(), {.markup = true});
        text.Set(LogTextBuilder::Build(Line(json)));
        return text.ShownText();
    }
};

// An unknown type stands for itself, a missing time is dashes, and a missing name is a question
// mark. An empty name gives way to "by", with ember_dragon made readable. Tags inside a name stay
// plain text, even one that would end the unparsed part. A rank of 0 is left out, but 0 gold is
// told.
TEST_F(Logs, ALineTellsWhenAndWhat) {
    const struct {
        const char *entry, *text;
    } cases[] = {
        {R"({"type": "foo"})", "[--:--] foo"},
        {R"({"type": "clan_create", "at": 1766620860000, "args": {"actor": "Ann"}})", "[00:01] Ann founded the clan"},
        {R"({"type": "kill", "args": {"name": "<b>Li"}})", "[--:--] Struck down <b>Li"},
        {R"({"type": "death", "args": {"name": "", "by": "ember_dragon"}})", "[--:--] Ember Dragon struck you down"},
        {R"({"type": "boss", "args": {"boss": "Nobody", "rank": 0}})", "[--:--] Fought Nobody"},
        {R"({"type": "rename", "args": {"to": "</noparse>"}})", "[--:--] Changed the name from ? to </noparse>"},
        {R"({"type": "season_start", "args": {"gold": 0, "locked": 2}})",
         "[--:--] A new season began with 0\u00a0Gold (locked things: 2)"},
        {R"({"type": "cook", "args": {"items": [{"t": "hat", "q": 12000}, {"t": "hat"}]}})",
         "[--:--] Cooked hat\u00a0x12.000, hat"},
    };
    for (const auto& [entry, text] : cases) EXPECT_EQ(Shown(entry), text);
}

TEST_F(Logs, NamesHaveTheColourOfTheirSide) {
    const std::string line =
        LogTextBuilder::Build(Line(R"({"type": "member_invite", "args": {"actor": "Ann", "target": "ann"}})"));
    // The two names differ only in case: the display name "Ann" is the player's own, while "ann",
    // though it is the username, counts as an ally.
    EXPECT_TRUE(line.find(Coloured("Ann", LogTextBuilder::SELF_COLOR)) != std::string::npos) << line;
    EXPECT_TRUE(line.find(Coloured("ann", LogTextBuilder::ALLY_COLOR)) != std::string::npos) << line;
}

struct LogsTab : Logs {
    // The page must be declared before the view, which is built on its node. It is shown only in
    // the constructor, once the view is there.
    Box& page = canvas.node.AddChild("page", false).Add<Box>();
    ContentLogsView& view = page.node.Add<ContentLogsView>();

    LogsTab() { page.Show(); }

    static std::vector<GameLogEntry> Lines(int count) {
        std::vector<GameLogEntry> lines(size_t(count), Line(R"({"type": "cook"})"));
        // Ids run from "0" up, so two calls give lines with the same ids.
        for (int i = 0; i < count; ++i) lines[size_t(i)].id = std::to_string(i);
        return lines;
    }
    int CountShown() {
        int count = 0;
        page.node.Each<Text>([&](Text& text) { count += text.node.name == "log"; }, true);
        return count;
    }
    static void SetClan(bool hasClan) {
        ClanCache::HandleClanInfoRaw(Fields(Value::Map({{"hasClan", hasClan}, {"clanName", "Alpha"}})));
    }
};

TEST_F(LogsTab, ShowsTheNewestLinesOnce) {
    EXPECT_EQ(server.Sent("logs_request")["scope"].Text(), "player");
    // The tab is showing the player's log, so a list for the clan changes nothing.
    NetworkEvents::OnLogsList("clan", Lines(3));
    EXPECT_EQ(CountShown(), 0);
    NetworkEvents::OnLogsList("player", Lines(80));
    // Of 80 lines no more than 50 are kept on show.
    EXPECT_EQ(CountShown(), 50);
    // An empty list clears the tab, so the counts below start from nothing.
    NetworkEvents::OnLogsList("player", {});
    NetworkEvents::OnLogNew("player", Lines(1)[0]);
    NetworkEvents::OnLogNew("player", Lines(1)[0]);
    EXPECT_EQ(CountShown(), 1);
    NetworkEvents::OnLogNew("player", Line(R"({"type": "cook"})"));
    NetworkEvents::OnLogNew("player", Line(R"({"type": "cook"})"));
    EXPECT_EQ(CountShown(), 3) << "lines without an id are all new";
    NetworkEvents::OnRoomReconnected();
    // One request came from opening the tab and one from the new connection, which may have missed
    // lines.
    EXPECT_EQ(server.CountSent("logs_request"), 2);
}

TEST_F(LogsTab, LeavesTheClansLogWithTheClan) {
    app.Turn();
    EXPECT_FALSE(Canvas::Find("clan")->Reacts());
    SetClan(true);
    EXPECT_TRUE(Canvas::Find("clan")->Reacts());
    Press("clan");
    EXPECT_EQ(server.Sent("logs_request")["scope"].Text(), "clan");
    // Losing the clan while its log is open leads back to the player's log without a press, and
    // the clan's button goes dead again.
    SetClan(false);
    EXPECT_EQ(server.Sent("logs_request")["scope"].Text(), "player");
    EXPECT_FALSE(Canvas::Find("clan")->Reacts());
}

}  // namespace
