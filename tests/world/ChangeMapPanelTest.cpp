// The panel that leads from one map to another.

#include "world/ChangeMapPanelUI.h"

#include "ScriptedRoom.h"
#include "engine/App.h"
#include "engine/Widgets.h"
#include "protocol/NetworkEvents.h"
#include "session/MapRules.h"
#include "session/MapSession.h"
#include "session/NetworkManager.h"
#include "ui/L10n.h"

namespace {

// Checks how maps are ordered and described, and how the panel asks to travel. The constructor
// loads the English texts before a test compares with them. Press looks a button up by name each
// time, as cards may be rebuilt between two presses. The second test then walks one request
// through refusal, a lost connection and a late success.
struct ChangeMapPanel : testing::Test {
    App app;
    ScriptedRoom server;

    ChangeMapPanel() { L10n::LoadLanguage("en"); }

    static void Press(std::string_view name) { Canvas::Find(name)->node.GetAbove<Button>()->Click(); }
};

TEST_F(ChangeMapPanel, ShowsKnownMapsInTheGamesOrderAndDescribesThem) {
    MapsResponse answer;
    for (const char* id : {"x", "map_highland", "", "a", "map_meadow"}) answer.maps.push_back({.id = id, .name = id});
    MapSession::Apply(answer);
    std::string order;
    for (const MapInfoDto* map : ChangeMapPanelUI::OrderedMaps()) order += map->id + " ";
    // Known maps come first in the game's order, unknown ones follow as the answer listed them,
    // and the one without an id is dropped.
    EXPECT_EQ(order, "map_meadow map_highland x a ");

    MapInfoDto map{.id = "x", .name = "Somewhere", .width = 100.5f, .height = 101.5f, .lootMode = "BRUTAL"};
    EXPECT_EQ(MapRules::DisplayName(map), "Somewhere");
    EXPECT_EQ(MapRules::BuildInfoTags(map)[1], L10n::Get("map.tag.brutal"));
    // Halves are rounded to the even number: 100.5 becomes 100 and 101.5 becomes 102.
    EXPECT_EQ(MapRules::BuildInfoTags(map)[3], L10n::Format("map.tag.size", 100, 102));
    map.mode = "Mount_Battle";
    EXPECT_EQ(MapRules::DisplayName(map), L10n::Get("map.name.mount_battle"));
    EXPECT_EQ(MapRules::BuildInfoTags(map)[1], "");
}

TEST_F(ChangeMapPanel, AsksOnceUntilThereIsAnAnswer) {
    server.http.answers["/api/maps"] = {
        200, R"({"maps": [{"id": "map_meadow"}, {"id": "map_highland"}], "currentMapId": "MAP_meadow"})"};
    Loop::Root().AddChild("Network").Add<NetworkManager>();
    auto& panel = Loop::Root().AddChild("Canvas").Add<Canvas>().node.AddChild("map", false).Add<ChangeMapPanelUI>();
    for (int i = 0; i < 4; ++i) app.Turn();
    panel.Open();
    app.Turn();
    const Ref<Button> underTheFinger = Canvas::Find("go_map_highland")->node.GetAbove<Button>();
    // The same maps once more: this must not replace the button held above, or a press under way
    // would be lost.
    MapSession::Apply({MapSession::Maps(), MapSession::CurrentMapId()});

    const auto pressTwice = [this] {
        Press("go_map_highland");
        Press("go_map_highland");
        // This counts all requests so far, so 1, 2, 3 below means one more for each pair of
        // presses.
        return server.CountSent("switchMapRequest");
    };
    EXPECT_EQ(pressTwice(), 1);
    // A refusal is an answer too, and frees the button for another try.
    server.Play("switch_map_result", Value::Map({{"success", false}}));
    EXPECT_EQ(pressTwice(), 2);
    NetworkEvents::OnRoomReconnected();  // the answer went with the connection
    EXPECT_EQ(pressTwice(), 3);
    EXPECT_TRUE(underTheFinger) << "nothing on its card has changed";
    EXPECT_EQ(server.Sent("switchMapRequest"), Value::Map({{"mapId", "map_highland"}}));
    // The map told by "info" decides where the player is, even before the result arrives.
    server.Play("info", Value::Map({{"map", Value::Map({{"id", "map_highland"}})}}));
    EXPECT_TRUE(Canvas::Find("go_map_meadow")) << "the player has travelled, though the answer was lost";
    server.Play("switch_map_result", Value::Map({{"success", true}, {"mapId", "map_highland"}}));
    EXPECT_FALSE(panel.IsOpen());
}

}  // namespace
