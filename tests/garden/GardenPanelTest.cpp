// The open garden: what it asks for, what it makes of the answers, and when it closes.

#include "garden/GardenPanelUI.h"

#include "PanelTest.h"
#include "engine/Assets.h"
#include "engine/Picture.h"
#include "engine/Text.h"
#include "garden/GardenPlotMenu.h"
#include "items/SeedItem.h"
#include "protocol/Clan.h"
#include "protocol/Garden.h"
#include "protocol/Items.h"
#include "protocol/MessageTable.h"
#include "protocol/NetworkEvents.h"
#include "session/ClanZones.h"
#include "session/LostAnswers.h"
#include "session/ServerClock.h"
#include "ui/L10n.h"

namespace {

// The land as the server tells it.
void TellZone(const char* garden) {
    // The table is given a function that receives each message type with its handler. This one
    // keeps nothing: when the handler for clanzone_list is offered, it is called on the spot with
    // the made-up land, so the zones are known once RegisterMessages returns.
    const MessageTable tell([&](const std::string& type, const MessageHandler& hear) {
        if (type == "clanzone_list")
            hear(Json::Read(R"({"zones": [{"clanId": "c", "clanName": "Oak", "objects": [)" + std::string(garden) +
                            "]}]}"));
    });
    ClanZones::RegisterMessages(tell);
}
// The id is the one the fixture shows and puts into its state, and the six plots match the size
// given to state.plots.
constexpr const char* Standing = R"({"id": "g", "type": "garden", "level": 2, "gardenPlot": 6})";

// Zone and seed are told before Show, because the panel closes when its building isn't in the
// land. The state is kept as a member, so a test changes a few plots and tells the whole of it
// again.
struct GardenPanel : PanelTest {
    GardenPanelUI& panel = AddPanel<GardenPanelUI>();
    GardenStateMessage state;

    GardenPanel() {
        ServerClock::Seed(Clock::WallMs());
        TellZone(Standing);
        GiveSeed(7, 2);
        state.objectId = "g", state.cols = 3;
        state.plots.resize(6);
        panel.Show("g");
        Tell();
    }
    // Stamps the state with the server's present time, then turns the app once so that the panel
    // takes it in before the test looks.
    void Tell() {
        state.now = ServerNowMs();
        NetworkEvents::OnGardenState(state);
        app.Turn();
    }
    // The kind goes into evolved and comes back in the name of the button: kind 7 is pressed as
    // Seed_7.
    static void GiveSeed(int kind, int count) {
        PlayerItem seed;
        seed.id = "seed", seed.itemType = "seed", seed.evolved = kind, seed.quantity = count;
        NetworkEvents::OnLoadPlayerItem({seed});
    }
    // thirstIn is counted in milliseconds from now; with 0 the plant is thirsty at once.
    void Plant(size_t place, int64_t thirstIn) {
        GardenPlotData& plot = state.plots[place];
        plot.seed = 1, plot.yld = 1, plot.growMs = 60000, plot.mine = true;
        plot.thirstAt = ServerNowMs() + thirstIn;
        Tell();
    }
    void Answer(const char* action, bool ok, int plot = 0, const char* message = "") {
        AnswerWith("garden_result", NetworkEvents::OnGardenResult,
                   {.action = action, .ok = ok, .message = message, .plot = plot});
        app.Turn();
    }
    // False for a node that isn't there as well as for one that is switched off.
    static bool Reacts(const char* name) { return Canvas::Find(name) && Canvas::Find(name)->Reacts(); }
};

// Goes through a whole sowing twice. A refusal shows its reason, leaves the menu open and frees
// the button; only the success closes the menu.
TEST_F(GardenPanel, SowsASeedOfTheBag) {
    EXPECT_EQ(server.Sent("gardenOpenRequest"), Value::Map({{"objectId", "g"}}));
    Press("Plot_4");
    Press("Seed_7");
    EXPECT_EQ(server.Sent("gardenActionRequest"),
              Value::Map({{"objectId", "g"}, {"plot", 4}, {"action", "sow"}, {"seed", 7}}));
    EXPECT_FALSE(Reacts("Seed_7")) << "the answer is awaited";
    Answer("sow", false, 4, "msg.seed_missing");
    EXPECT_EQ(Canvas::Find("toastText")->ShownText(), L10n::Get("msg.seed_missing"));
    EXPECT_TRUE(Reacts("Seed_7"));
    Press("Seed_7");
    Answer("sow", true, 4);
    EXPECT_FALSE(Canvas::Find("plotMenu"));
    panel.Close();
    EXPECT_EQ(server.Sent("gardenCloseRequest"), Value::Map({{"objectId", "g"}}));
}

TEST_F(GardenPanel, SaysOfTheBestSeedWhatItIsWorth) {
    Sprites::Load("assets/sprites");
    Fonts::Load(Assets::Fonts());
    GiveSeed(SeedItem::Evolved(SeedItem::MaxTier, SeedItem::MaxYield), 99);
    app.TurnFor(0.3);
    // 49 is the kind that Evolved gives for the highest tier and yield, so the name has to follow
    // when those limits change. The fonts are loaded because the widths are measured.
    Canvas::Find("Seed_49")->node.Each<Text>(
        [](Text& text) { EXPECT_LE(text.PreferredSize().x, text.Area().width) << text.ShownText(); });
    Fonts::Unload();
}

TEST_F(GardenPanel, DigsUpOnlyAfterASecondTap) {
    Plant(0, 5000);
    Plant(1, 5000);
    Press("Plot_0");
    Press("remove");
    // Leaving the menu has to forget the first tap. If it were kept, the single tap on the next
    // plot would already dig it up.
    panel.OnBackKey();
    Press("Plot_1");
    Press("remove");
    EXPECT_EQ(server.CountSent("gardenActionRequest"), 0);
    Press("remove");
    EXPECT_EQ(server.Sent("gardenActionRequest")["plot"], Value(1));
}

// Each tap asks at once, also the second on a plot whose answer is still due, which makes three
// requests. The answers to them, good or bad, must neither close the menu opened meanwhile nor
// free its button.
TEST_F(GardenPanel, WatersSeveralInARowWithoutTouchingTheMenu) {
    Plant(0, 0);
    Plant(1, 0);
    Press("quickWater");
    Press("Plot_0");
    Press("Plot_1");
    Press("Plot_1");
    EXPECT_EQ(server.CountSent("gardenActionRequest"), 3);
    Press("Plot_4");
    Press("Seed_7");
    Answer("care", true, 1);
    Answer("care", false, 0, "msg.garden.not_thirsty");
    Answer("care", false, 1, "msg.garden.not_thirsty");
    EXPECT_TRUE(Canvas::Find("plotMenu"));
    EXPECT_FALSE(Reacts("Seed_7")) << "it still waits for its own answer";
    Answer("sow", true);
    EXPECT_FALSE(Canvas::Find("plotMenu")) << "also when the answer names no plot";
}

TEST_F(GardenPanel, GoesOnAfterALostAnswer) {
    Press("Plot_4");
    // First the connection is cut and restored, then the answer simply never comes until patience
    // runs out. Both must ask for the state anew and let the seed be pressed again.
    for (const bool isCut : {true, false}) {
        Press("Seed_7");
        server.sent.clear();
        isCut ? NetworkEvents::OnRoomReconnected() : app.TurnFor(LostAnswers::PatienceSeconds + 0.1);
        EXPECT_GE(server.CountSent("gardenOpenRequest"), 1);
        EXPECT_TRUE(Reacts("Seed_7"));
    }
}

TEST_F(GardenPanel, ClosesTheMenuOfAPlotThatIsGone) {
    Press("Plot_4");
    state.plots.resize(2);
    Tell();
    EXPECT_FALSE(Canvas::Find("plotMenu"));
    EXPECT_FALSE(Canvas::Find("Plot_2"));
}

TEST_F(GardenPanel, AsksOnceWhenACountdownHasRunOut) {
    // The two thirsts fall 100 ms apart. Nothing is asked yet after two seconds, and the one
    // request that follows has to serve both. The list is cleared first because opening the panel
    // sent a request of its own.
    Plant(0, 2000);
    Plant(1, 2100);
    server.sent.clear();
    app.TurnFor(2);
    EXPECT_EQ(server.CountSent("gardenOpenRequest"), 0);
    app.TurnFor(3);
    EXPECT_EQ(server.CountSent("gardenOpenRequest"), 1);
}

TEST_F(GardenPanel, ClosesWithItsBuildingAndNotWhenThatIsToldAnew) {
    TellZone(Standing);
    app.TurnFor(1);
    EXPECT_TRUE(panel.IsOpen());
    // The building goes in two ways: it collapses, or the land is told without it. Each round puts
    // it back and opens the panel again for the next.
    for (const char* garden : {R"({"id": "g", "state": "collapsed"})", R"({"id": "other"})"}) {
        Press("help");
        EXPECT_TRUE(Canvas::Find("prompt"));
        TellZone(garden);
        app.TurnFor(1);
        EXPECT_FALSE(panel.IsOpen()) << garden;
        EXPECT_FALSE(Canvas::Find("prompt")) << "nor lies its help over the map";
        TellZone(Standing);
        panel.Show("g");
    }
    Answer("open", false, 0, "msg.garden.gone");
    EXPECT_FALSE(panel.IsOpen());
    panel.Show("g");
    NetworkEvents::OnClanKicked({});
    EXPECT_FALSE(panel.IsOpen());
}

// The menu stands 8 beside the plot, centred on its height: x = 40 + 140 + 8 = 188, y = 900 + 100
// - 300 = 700. Without room on the right it goes left: 900 - 8 - 500 = 392. When neither side has
// room it is pushed in from the edge, 1080 - 500 - 8 = 572, and may cover the plot. Heights are
// held the same way, between 8 and 2000 - 600 - 8 = 1392.
TEST(GardenMenu, LiesBesideItsPlot) {
    const Vec2 menu{500, 600}, layer{1080, 2000};
    for (const auto& [plot, corner] : {std::pair{Rect{40, 900, 140, 200}, Vec2{188, 700}},
                                       {{900, 900, 140, 200}, {392, 700}},
                                       {{480, 0, 140, 200}, {572, 8}},
                                       {{900, 1900, 140, 100}, {392, 1392}}})
        EXPECT_EQ(GardenPlotMenu::PlaceNextTo(plot, menu, layer), corner);
}

}  // namespace
