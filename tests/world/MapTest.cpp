// Maps: their size and look, their zones, and the camera on them.

#include "WorldScript.h"
#include "engine/Camera.h"
#include "engine/Device.h"
#include "protocol/NetworkEvents.h"
#include "session/NetworkManager.h"
#include "ui/YSorter.h"
#include "world/CameraFollow.h"
#include "world/FrameView.h"
#include "world/GroundGrid.h"
#include "world/MapConfig.h"
#include "world/MapDesignRoot.h"
#include "world/RemoteMapView.h"
#include "world/SafeZoneManager.h"
#include "world/SafeZoneView.h"

namespace {

using Maps = World;

// The rows run in order on one map, so each may build on the one before. Without a size the map
// has 200 at first, but the last row keeps the 300 sent just before it. The larger side counts,
// 300 of 300 by 280, and anything beyond 4000 is cut to that.
TEST_F(Maps, TheServerSaysHowLargeAMapIs) {
    MapManager& map = *MapManager::Instance;
    struct Sent {
        float width, height, size;
    };
    const float infinite = std::numeric_limits<float>::infinity();
    for (const Sent& sent :
         {Sent{0, 0, 200}, {infinite, 100, 4000}, {1e9f, 1e9f, 4000}, {300, 280, 300}, {0, 0, 300}}) {
        map.ApplyServerMapInfo("map_meadow", "", sent.width, sent.height, "");
        EXPECT_EQ(map.EffectiveMapSize(), sent.size) << sent.width;
    }
    EXPECT_EQ(YSorter::WorldHalfExtent, 150);
    // Half of 300 is 150, and positions stay one unit inside the edge.
    EXPECT_EQ(map.ClampPosition({500, -500}), (Vec2{149, -149}));
}

// A place where nobody can stand is moved to the nearest ground: 2.1 goes back to the bridge's
// edge at 2, and -17 goes outwards to the rim at -17.5. Places that are allowed stay as they are.
TEST_F(Maps, NobodyWalksIntoTheArenasPits) {
    EnterMap(std::string(MountBattleArena::MAP_ID), 96);
    struct Step {
        Vec2 to, stands;
    };
    for (const auto& [to, stands] : {Step{{0, -21}, {0, -21}},    // where everybody arrives
                                     {{0, 3}, {0, 3}},            // on the bridge
                                     {{2.1f, 0}, {2, 0}},         // and over its edge
                                     {{0, -40}, {0, -24.8f}},     // the wall
                                     {{-17, 0}, {-17.5f, 0}}}) {  // the rim
        const Vec2 at = MapManager::Instance->ClampPosition(to);
        EXPECT_NEAR(Distance(at, stands), 0, 1e-4f) << to.x << " " << to.y;
    }
    const MountBattleArena& arena = MapRegistry::GetArena();
    EXPECT_EQ(arena.StartOf("east", true), (Vec2{8.8f, 5}));
    EXPECT_EQ(arena.StartOf("East", false), (Vec2{-8.2f, -5.2f}));
}

TEST_F(Maps, TheLoadingScreenWaitsForTheMapItself) {
    app.Turn();
    EXPECT_FALSE(NetworkManager::IsMapReady("map_highland"));
    EnterMap("MAP_highland", 200, "WINTER");
    EXPECT_FALSE(NetworkManager::IsMapReady("map_highland"));  // nothing stands there yet
    // Knowing the map's name and size is not enough: it counts as ready once its static things
    // have arrived. The case of the id makes no difference.
    SendChunk("staticChunkData", "map_highland", "0_0", Value::Map({{"bush", Bush("map_highland")}}));
    EXPECT_TRUE(NetworkManager::IsMapReady("map_highland"));
    EXPECT_EQ(MapManager::Instance->ActiveMap()->LookIn("WINTER").border, "rocks_snow");
    // A season the map does not know gets its ordinary look.
    EXPECT_EQ(MapManager::Instance->ActiveMap()->LookIn("monsoon").border, "rocks");
    Destroy(*scene);
    // The hook is emptied along with the scene, so nobody can call into a map that is gone.
    EXPECT_FALSE(NetworkManager::IsMapReady);
}

TEST_F(Maps, WhatBelongsToAMapIsShownOnlyThere) {
    const auto add = [&](const char* mapId) {
        auto& root = scene->AddChild("Root").Add<MapDesignRoot>();
        root.mapId = mapId, root.spawnPosition = {3, 4};
        return Ref(root);
    };
    // The root with an empty mapId belongs to every map and must stay active.
    const auto village = add("map_meadow"), camp = add("map_highland"), everywhere = add("");
    EnterMap("map_highland");
    EXPECT_FALSE(village->node.IsActive());
    EXPECT_TRUE(camp->node.IsActive() && everywhere->node.IsActive());
    EXPECT_EQ(camp->node.Position(), (Vec2{3, 4}));
}

TEST_F(Maps, SafeZonesGoWithTheirListAndWithTheScene) {
    // Both zones called "a" are kept, but one id gets one view, that of the first.
    server.Play("safezone_list", R"({"mapId": "map_meadow", "zones": [
        {"id": "a", "name": "A", "xMin": -5, "yMin": -3, "xMax": 5, "yMax": 3},
        {"id": "a", "name": "again", "xMin": 0, "yMin": 0, "xMax": 5, "yMax": 3},
        {"id": "huge", "name": "H", "xMin": -1e30, "yMin": 0, "xMax": 1e30, "yMax": 3}]})");
    EXPECT_EQ(Shown<SafeZoneView>().size(), 1u);
    EXPECT_EQ(SafeZoneManager::Instance->Zones().size(), 2u) << "the huge one lies on no map";
    // 10 by 6 with half a unit of margin, in cells of about 4.
    const Rect ground = Shown<GroundGrid>().back()->Bounds();
    // The first "a" is 10 wide and gets 0.5 on either side, which makes 11; the second would have
    // made 6.
    EXPECT_EQ(ground, (Rect{-5.5f, -3.5f, 11, 7}));
    EnterMap("map_meadow");
    EXPECT_EQ(Shown<SafeZoneView>().size(), 1u);
    EnterMap("map_highland");
    EXPECT_EQ(Shown<SafeZoneView>().size(), 0u) << "no list came for it";
    // This list names no map, yet it serves map_highland, where the player is.
    server.Play("safezone_list", R"({"zones": [{"name": "B", "xMin": 0, "yMin": 0, "xMax": 5, "yMax": 3}]})");
    EnterMap("map_highland");
    EXPECT_EQ(Shown<SafeZoneView>().size(), 1u);
    // An empty list is an answer as well, and takes away the view that was there.
    server.Play("safezone_list", R"({"mapId": "map_highland", "zones": []})");
    EXPECT_EQ(Shown<SafeZoneView>().size(), 0u);
    Destroy(*scene);
    EXPECT_FALSE(SafeZoneManager::Instance);
}

TEST_F(Maps, WhatAPetSeesElsewhereIsSortedAsOnItsOwnMap) {
    server.Play("remote_map_chunk",
                Value::Map({{"mapId", "map_highland"},
                            {"farm", Value::Map({{"0", Value::Map({{"t", Tile("", 3, -50)}})}})},
                            {"stat", Value::Map({{"0", Value::Map({{"b", Bush("")}, {"?", Tile("")}})}})}}));
    const Node& view = RemoteMapView::Instance->node;
    std::vector<const Scenery*> copies;
    view.Each<Scenery>([&](Scenery& copy) { copies.push_back(&copy); });
    // Three entries make two copies, as the tile among the static things gives none.
    ASSERT_EQ(copies.size(), 2u);
    // Copies are moved by 4000 both ways: 3 becomes 4003 and -50 becomes 3950.
    EXPECT_EQ(copies[0]->node.Position(), (Vec2{4003, 3950}));
    // The order comes from the place on its own map. The moved one would sort it differently from
    // what its players see.
    EXPECT_EQ(copies[0]->order, YSorter::OrderAt(-50, 3));
    // A copy is only there to be looked at, so it must not block anybody.
    EXPECT_FALSE(view.GetBelow<Collider>());

    const Camera& main = *CameraFollow::Instance->node.Get<Camera>();
    Camera& ofPet = scene->AddChild("Pet").Add<Camera>();
    RemoteMapView::BindPetCamera(ofPet);
    // Tests the bit of the copies' layer in the camera's mask: the pet's camera has it, the main
    // one does not.
    const auto sees = [&](const Camera& camera) { return camera.layers >> unsigned(copies[0]->node.layer) & 1; };
    EXPECT_TRUE(sees(ofPet) && !sees(main));
    NetworkEvents::OnRoomReconnected();
    EXPECT_FALSE(view.GetBelow<Scenery>() || view.GetBelow<GroundGrid>());
}

// The player walks at an even pace through frames of uneven length. Once the camera has caught up, the figure must not
// move on the screen, not even by a pixel.
TEST_F(Maps, TheCameraFollowsWithoutATremble) {
    Node& player = scene->AddChild("Player");
    CameraFollow& follow = *CameraFollow::Instance;
    follow.player = player;
    const Camera& camera = *follow.node.Get<Camera>();
    const auto onScreen = [&] {
        // The figure and the edge of the view are rounded to pixels separately, since a tremble
        // arises when the two round in different directions.
        const auto whole = [](float at) { return std::floor(at * PixelsPerUnit + 0.5f); };
        const Rect view = camera.GetView().area;
        return Vec2{whole(player.Position().x) - whole(view.x), whole(player.Position().y) - whole(view.Bottom())};
    };
    Vec2 place;
    for (int frame = 0; frame < 300; ++frame) {
        // Every third frame differs, by turns 0.09 and 0.0171. Six frames therefore take 0.09,
        // 0.0166, 0.0166, 0.0171, 0.0166 and 0.0166 seconds.
        const double seconds = frame % 3 ? 0.0166 : frame % 2 ? 0.0171 : 0.09;
        player.SetPosition(player.Position() + Vec2{8.3f, 5.9f} * float(seconds));
        app.Turn(seconds);
        // Sixty frames, about 1.7 seconds, are left for catching up; this place then holds for all
        // the later ones.
        if (frame == 60) place = onScreen();
        if (frame > 60) ASSERT_EQ(onScreen(), place) << "frame " << frame;
    }
    // Put somewhere else and let go, it comes back from there without a jump.
    follow.SetEnabled(false);
    const Vec2 before = follow.node.Position(), away{30, 40};
    follow.node.SetPosition(away);
    follow.SetEnabled(true);
    app.Turn(0.0166);
    // After one short frame more than half of the way back must still lie ahead. A camera that
    // resumed from its old place would fail here.
    EXPECT_GT(Distance(follow.node.Position(), before), Distance(away, before) / 2);
    // It follows into the furthest corner, or the figure would stand below the HUD there.
    player.SetPosition({99, -99});
    app.TurnFor(2);
    EXPECT_LT(Distance(follow.node.Position(), player.Position()), 0.05f);
}

TEST(Ground, EachCellHasItsPictureAndOnlySeenOnesAreDrawn) {
    EXPECT_EQ(GroundGrid::HashIndex(0, 0, 3), 0u);
    EXPECT_EQ(GroundGrid::HashIndex(1, 0, 3), 2u);
    EXPECT_EQ(GroundGrid::HashIndex(-1, 0, 3), 2u);
    // Columns left of zero need a valid picture too, so the index is never negative.
    EXPECT_EQ(GroundGrid::HashIndex(-1, 0, 4), 3u);

    const Loop loop;
    auto& ground = Loop::Root().AddChild("Ground").Add<GroundGrid>();
    ground.Lay({}, {4, 4}, {}, {-38, 38, -38, 38});
    // The view spans x from -3 to 5 and y from 140 to 240. With cells of 4 that is columns -1 to 1
    // and rows 35 to 60, cut to 38, the last row laid.
    const auto seen = ground.Seen({-3, 140, 8, 100});
    EXPECT_EQ(seen.firstColumn, -1);
    EXPECT_EQ(seen.lastColumn, 1);
    EXPECT_EQ(seen.firstRow, 35);
    EXPECT_EQ(seen.lastRow, 38);
}

TEST(Frame, MissingPiecesAreThoseOfTheOtherSideMirrored) {
    const Loop loop;
    const Sprite side{.width = 32, .height = 64}, corner{.width = 32, .height = 32};
    auto& frame = Loop::Root().AddChild("Frame").Add<FrameView>();
    // Only the left side and one corner are given. The right side is the left one mirrored, the
    // other three corners come from the first, and with no picture for top or bottom those stay
    // out.
    frame.Build({.left = &side, .cornerTopLeft = &corner}, {-10, -10, 20, 20});
    std::string story;
    for (const auto& piece : frame.Pieces())
        story += std::string(piece.sprite == &side ? "side" : "corner") + (piece.isMirroredX ? " x" : "") +
                 (piece.isMirroredY ? " y" : "") + ", ";
    EXPECT_EQ(story, "side, side x, corner, corner x, corner y, corner x y, ");
    // The right side starts at the frame's right edge, -10 + 20 = 10, and runs along its whole
    // height.
    EXPECT_EQ(frame.Pieces()[1].area, (Rect{10, -10, 1, 20}));
}

TEST(Tiles, FallApartInSixStages) {
    struct Case {
        float health, maxhealth;
        size_t stage;
    };
    // Each stage is a sixth of the health lost: at 84 it is 0.96 sixths, still stage 0, and at 83
    // it is 1.02, stage 1. A maximum of 0 gives stage 0 and not a division by zero.
    for (const Case& c : {Case{84, 100, 0}, {83, 100, 1}, {50, 100, 3}, {16, 100, 5}, {1, 100, 5}, {5, 0, 0}})
        EXPECT_EQ(FarmTile::StageOf(c.health, c.maxhealth), c.stage) << c.health;
}

TEST(Registries, ASeasonChangesOnlyWhatItNames) {
    const Value row = Json::Read(R"({"id": "a", "size": 200, "preview": "", "ground": "meadow", "border": "hedge",
        "music": "tune", "seasons": [{"key": "winter", "border": "snow"}]})");
    MapConfig map;
    map.Read(Row(row, "row 1"));
    const MapLook& winter = map.LookIn("Winter");
    // The winter entry names a border only, so ground and music come from the row itself. "Winter"
    // finds the key "winter".
    EXPECT_EQ(winter.ground + " " + winter.border + " " + winter.music, "meadow snow tune");
}

TEST(Registries, SayWhichRowAndFieldIsWrong) {
    const auto fault = [](const char* json) -> std::string {
        const Value row = Json::Read(json);
        try {
            SafeZoneSkinConfig().Read(Row(row, "row 2"));
        } catch (const BadRegistry& error) {
            return error.what();
        }
        return "none";
    };
    // The other fields are missing as well, but reading stops at the first fault and names that
    // one.
    EXPECT_EQ(fault(R"({"skin": 5})"), "row 2: \"skin\" must be a text");
    // An empty text is allowed, a missing field is not: mapId passes and the next one is reported.
    EXPECT_EQ(fault(R"({"skin": "a", "mapId": ""})"), "row 2: \"safeZoneId\" is missing");
    // All the texts are in order here, so that reading gets as far as the numbers.
    const std::string start = R"({"skin": "a", "mapId": "", "safeZoneId": "", "zoneName": "", )";
    EXPECT_EQ(fault((start + R"("tileSize": 0, "margin": 0})").c_str()), "row 2: \"tileSize\" must be at least 0.1");
    EXPECT_EQ(fault((start + R"("tileSize": 4, "margin": 0})").c_str()), "none");
}

}  // namespace
