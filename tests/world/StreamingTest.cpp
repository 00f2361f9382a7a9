// What stands on the map follows what the server sends, whatever comes in between.

#include "WorldScript.h"
#include "ui/YSorter.h"

namespace {

using Streaming = World;

// Plays server messages into the world and compares the tiles and static objects that are shown
// with what was sent. New chunk objects need app.Turn() to appear, while felling, unloading and
// growing back are checked straight after the message. The tests cover chunks that overlap, repeat
// or belong to another map, and map details that arrive after the objects.
const std::string Meadow = "map_meadow", Highland = "map_highland";

TEST_F(Streaming, NewTilesAppearOverSeveralFramesOnceThePlayerIsKnown) {
    Value tiles = Value::Map();
    for (int i = 0; i < 25; ++i) tiles.Set("t" + std::to_string(i), Tile(Meadow));
    SendChunk("chunkData", Meadow, "0:0", tiles);
    // Half a second of frames shows nothing because no map has been entered. The tiles are held
    // rather than dropped: they appear below without being sent again.
    app.TurnFor(0.5);
    EXPECT_EQ(Shown<FarmTile>().size(), 0u);
    EnterMap(Meadow);
    // At most ten tiles appear in a frame, so 25 take three turns: 10, 20, 25. The fourth turn
    // shows that the count then stays.
    for (const size_t count : {10u, 20u, 25u, 25u}) {
        app.Turn();
        EXPECT_EQ(Shown<FarmTile>().size(), count);
    }
}

TEST_F(Streaming, AMessageBetweenTwoFramesLosesAndDoublesNothing) {
    EnterMap(Meadow);
    Value tiles = Value::Map();
    for (int i = 0; i < 12; ++i) tiles.Set("t" + std::to_string(i), Tile(Meadow));
    SendChunk("chunkData", Meadow, "0:0", tiles);
    SendChunk("chunkData", Meadow, "9:9", Value::Map({{"far", Tile(Meadow)}}));
    app.Turn();
    ASSERT_EQ(Shown<FarmTile>().size(), 10u);
    // Of the three that wait one is hidden and one goes with its chunk; the chunk that is sent again brings no second
    // copies.
    server.Play("clanzone_hide_objects", R"({"ids": ["t11"]})");
    tiles = Value::Map();
    for (int i = 0; i < 11; ++i) tiles.Set("t" + std::to_string(i), Tile(Meadow));
    // One message both repeats 0:0 and unloads 9:9. Of the 12 + 1 tiles sent at first, t11 and far
    // drop out, which leaves 11.
    SendChunk("chunkData", Meadow, "0:0", tiles, {"9:9"});
    app.TurnFor(0.1);
    EXPECT_EQ(Shown<FarmTile>().size(), 11u);
    EXPECT_EQ(Tiles().find("t11"), std::string::npos);
    EXPECT_EQ(Tiles().find("far"), std::string::npos);
}

TEST_F(Streaming, AChunkThatComesAgainTellsHowItIsNow) {
    EnterMap(Meadow);
    SendChunk("chunkData", Meadow, "0:0",
              Value::Map({{"felled", Tile(Meadow)}, {"gone", Tile(Meadow)}, {"struck", Tile(Meadow)}}));
    app.Turn();
    // There are two ways to be felled: "felled" is listed with health 0, and "gone" is missing
    // from the repeated chunk. "struck" stays and takes over the new health of 2.
    SendChunk("chunkData", Meadow, "0:0",
              Value::Map({{"felled", Tile(Meadow, 0, 0, 0)}, {"struck", Tile(Meadow, 0, 0, 2)}}));
    app.Turn();
    ASSERT_EQ(Tiles(), "struck ");
    EXPECT_EQ(Shown<FarmTile>()[0]->Health(), 2);

    // Both can grow back, also when the server leaves out how healthy they are, and what grew back goes with its chunk.
    for (const std::string id : {"gone", "felled"}) {
        // Health 0 fells a tile in a chunk message, but here in respawnObject it must still bring
        // the tile back.
        Value grown = Tile("", 0, 0, id == "gone" ? 6 : 0);
        grown.Set("id", id);
        server.Play("respawnObject", Value::Map({{"farmObject", grown}}));
    }
    EXPECT_EQ(Shown<FarmTile>().size(), 3u);
    // The empty key sends no chunk, just the unloading of 0:0. The respawn messages named no
    // chunk, so the regrown tiles must still be known as belonging to this one.
    SendChunk("chunkData", Meadow, "", {}, {"0:0"});
    EXPECT_EQ(Tiles(), "");
}

TEST_F(Streaming, ATileBreaksAndItsPlaceInTheOrderIsNew) {
    EnterMap(Meadow);
    SendChunk("chunkData", Meadow, "0:0", Value::Map({{"a", Tile(Meadow, 0, 50)}}));
    app.Turn();
    FarmTile* tile = Shown<FarmTile>()[0];
    const int before = tile->order;
    server.Play("update_farm_tile", R"({"farmTileId": "a", "health": 0.5})");
    // Health is a fraction here; cut down to a whole number, 0.5 would become 0, which fells the
    // tile.
    EXPECT_EQ(tile->Health(), 0.5f);
    server.Play("update_farm_tile", R"({"farmTileId": "a", "health": 0})");
    EXPECT_EQ(Tiles(), "");

    SendChunk("chunkData", Meadow, "0:1", Value::Map({{"b", Tile(Meadow, 0, -50)}}));
    app.Turn();
    // The felled tile's object now serves "b", so the same pointer comes back. Its order must be
    // worked out afresh: y went from 50 to -50, and 100 lower at 10 per unit gives 1000 more.
    ASSERT_EQ(Shown<FarmTile>()[0], tile) << "it should have been used again";
    EXPECT_EQ(tile->order, before + 1000);

    // The object that once showed "a" is taken by "b", so what is known of "a" has to outlive its
    // object for healing to work.
    server.Play("update_farm_tile", R"({"farmTileId": "a", "health": 2})");
    app.Turn();
    EXPECT_NE(Tiles().find("a "), std::string::npos) << "healed, it stands again";
}

TEST_F(Streaming, AnotherMapTakesTheOldThingsAwayAndKeepsItsOwnThatCameFirst) {
    EnterMap(Meadow);
    SendChunk("chunkData", Meadow, "0:0", Value::Map({{"old", Tile(Meadow)}}));
    SendChunk("staticChunkData", Meadow, "0:0", Value::Map({{"old bush", Bush(Meadow)}}));
    app.Turn();
    EXPECT_EQ(Shown<StaticObject>().size(), 1u);

    // Highland is never entered through EnterMap here; its chunk messages alone bring the change.
    // The bush comes a turn before the tiles and must survive until they arrive.
    SendChunk("staticChunkData", Highland, "5:5", Value::Map({{"new bush", Bush(Highland)}}));
    app.Turn();
    SendChunk("chunkData", Highland, "5:5", Value::Map({{"new", Tile(Highland)}}));
    app.Turn();
    EXPECT_EQ(Tiles(), "new ");
    ASSERT_EQ(Shown<StaticObject>().size(), 1u);
    EXPECT_EQ(Shown<StaticObject>()[0]->node.name, "new bush");

    // A map that the game does not know looks like the first one, without any of its things.
    SendChunk("chunkData", "map_unknown", "0:0", Value::Map({{"t", Tile("map_unknown")}}));
    app.Turn();
    EXPECT_EQ(MapManager::Instance->ActiveMap()->mapId, Meadow);
    EXPECT_EQ(Tiles(), "");

    // Where the first one lies already, nothing is lost.
    EnterMap(Meadow);
    SendChunk("chunkData", Meadow, "1:1", Value::Map({{"home", Tile(Meadow)}}));
    app.Turn();
    SendChunk("chunkData", "map_unknown", "0:0", Value::Map({{"t", Tile("map_unknown")}}));
    app.Turn();
    EXPECT_EQ(Tiles(), "home ");
    // The unknown id is displayed as Meadow, so the displayed map alone would not reveal this
    // change; "home" has to go all the same.
    EnterMap("map_unknown");
    EXPECT_EQ(Tiles(), "") << "until the player is there";
}

TEST_F(Streaming, WhatStandsThereAlreadyFollowsWhatIsToldOfTheMapLater) {
    EnterMap(Meadow);
    Sprites::Load("assets/sprites");
    Value path = Bush(Highland);
    path.Set("name", "path_ns");
    SendChunk("chunkData", Highland, "0:0", Value::Map({{"tree", Tile(Highland, 0, -50)}}));
    SendChunk("staticChunkData", Highland, "0:0", Value::Map({{"path", path}}));
    app.Turn();
    const FarmTile& tree = *Shown<FarmTile>().at(0);
    const Sprite* inSpring = tree.GetSprite();
    // The objects were placed before the season and size of their map were told. This message must
    // therefore give standing tiles a new picture and a new order, not just those that come later.
    EnterMap(Highland, 2000, "winter");
    EXPECT_NE(tree.GetSprite(), inSpring);
    EXPECT_EQ(tree.order, YSorter::OrderAt(-50, 0)) << "sorted as on a smaller map";

    const StaticObject& gate = *Shown<StaticObject>().at(0);
    const int before = gate.order;
    // The path lies at 1, 1, on the zone's upper edge: yMax is 1 and x 1 is between -9 and 9. That
    // is why its order has to rise.
    server.Play("safezone_list", R"({"zones": [{"id": "z", "xMin": -9, "yMin": -9, "xMax": 9, "yMax": 1}]})");
    EXPECT_GT(gate.order, before) << "the path leads through the zone's frame";
    Sprites::Unload();
}

}  // namespace
