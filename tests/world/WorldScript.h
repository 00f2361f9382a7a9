/*
 * Builds the game world under a scene node and drives it with scripted server messages instead of
 * a connection. Tests compose objects with Tile and Bush, send them through SendChunk or EnterMap,
 * turn frames on app, and read back what stands in the scene through Shown and Tiles.
 */
#pragma once
// The world without a window, fed by messages.

#include "MessageScript.h"
#include "engine/App.h"
#include "world/DecoratorObjectManager.h"
#include "world/FarmTile.h"
#include "world/MapConfig.h"
#include "world/MapManager.h"
#include "world/WorldScene.h"

struct World : testing::Test {
    // Members are made in this order and destroyed in reverse, so app exists before the scene is
    // added to the root and outlives it.
    App app;
    MessageScript server;
    // The node starts inactive so that BuildWorld can finish putting everything in place before
    // the constructor switches it on.
    Ref<Node> scene = Loop::Root().AddChild("Game", false);

    World() {
        BuildWorld(*scene);
        scene->SetActive(true);
    }

    void EnterMap(const std::string& id, float size = 200, const std::string& season = "spring") {
        server.Play(
            "info",
            Value::Map(
                {{"profile", Value::Map({{"username", "me"}})},
                 {"map",
                  Value::Map(
                      {{"id", id}, {"name", "a map"}, {"width", size}, {"height", size}, {"season", season}})}}));
    }

    static Value Tile(const std::string& mapId, float x = 0, float y = 0, int health = 6) {
        return Value::Map(
            {{"mapId", mapId}, {"type", "farmtile_wood"}, {"x", x}, {"y", y}, {"health", health}, {"maxhealth", 6}});
    }
    static Value Bush(const std::string& mapId) {
        return Value::Map({{"mapId", mapId}, {"name", "bush"}, {"x", 1}, {"y", 1}});
    }

    // A chunk of objects by their ids.
    void SendChunk(const std::string& type, const std::string& mapId, const std::string& key, Value objects,
                   const std::vector<std::string>& unloaded = {}) {
        Value chunks = Value::Map();
        // With an empty key the objects are ignored and chunks stays empty, which makes a message
        // that just unloads.
        if (!key.empty()) chunks.Set(key, std::move(objects));
        server.Play(type,
                    Value::Map({{"mapId", mapId}, {"chunks", chunks}, {"unloadChunks", Value::ListOf(unloaded)}}));
    }

    template <class Thing>
    std::vector<Thing*> Shown() const {
        std::vector<Thing*> shown;
        scene->Each<Thing>([&](Thing& thing) { shown.push_back(&thing); }, true);
        return shown;
    }
    // Every id is followed by a space, so a lone tile reads "new " and an empty text means that no
    // tile is shown.
    std::string Tiles() const {
        std::string ids;
        for (const FarmTile* tile : Shown<FarmTile>()) ids += tile->Id + " ";
        return ids;
    }
};
