#pragma once
// The map, what stands on it and what lies on it.

#include "engine/Event.h"
#include "engine/Geometry.h"
#include "engine/Utf8.h"
#include "protocol/Fields.h"

// What holds on a map. The server enforces it; the client shows and hides controls by it.
struct MapRuleSet {
    std::string mapId, mapName;
    bool pvpEnabled = true;
    std::string lootMode = "casual";
    bool allowShield = true, allowCatch = true, clanBuild = false;
    float width = 0, height = 0;
    std::string mode = "normal", season;

    void Read(const Fields& in) {
        mapId = in.Required("id");
        in("name", mapName)("mode", mode)("season", season)("width", width)("height", height);
        in("pvpEnabled", pvpEnabled)("lootMode", lootMode)("allowShield", allowShield)("allowCatch", allowCatch);
        in("clanBuild", clanBuild);
    }

    // ---- used nowhere else

    bool IsBrutal() const { return Utf8::EqualsIgnoringCase(lootMode, "brutal"); }
};

// A farm tile or a decoration.
struct FarmObject {
    std::string id, mapId, name, type;
    float x = 0, y = 0, health = 0, respawnTime = 0, maxhealth = 0;

    Vec2 Position() const { return {x, y}; }

    void Read(const Fields& in) {
        in.InAnyCase()("id", id)("mapId", mapId)("name", name)("type", type).Place("x", x, "y", y);
        in("health", health)("respawnTime", respawnTime)("maxhealth", maxhealth);
    }
};

struct Chunk {
    std::string key;  // chosen by the server, means nothing else
    std::vector<FarmObject> objects;
};

// A map of chunks by key, each a map of objects by id.
std::vector<Chunk> ReadChunks(const Fields& in, std::string_view key);

struct ChunkDataMessage {
    std::string mapId;
    std::vector<Chunk> chunks;              // to load, or to replace
    std::vector<std::string> unloadChunks;  // keys

    void Read(const Fields& in) {
        in.InAnyCase()("mapId", mapId);
        chunks = ReadChunks(in, "chunks");
        unloadChunks = in.Texts("unloadChunks");
    }
};

// Another map as a clan pet sees it.
struct RemoteMapChunkMessage {
    std::string mapId;
    std::vector<Chunk> farm, stat;  // farm tiles and decorations

    void Read(const Fields& in) {
        in.InAnyCase()("mapId", mapId);
        farm = ReadChunks(in, "farm");
        stat = ReadChunks(in, "stat");
    }
};

struct FarmTileMessage {
    std::string farmTileId;
    float health = 0;

    void Read(const Fields& in) { in("farmTileId", farmTileId)("health", health); }
};

// A pile on the ground.
struct GroundLootData {
    std::string id, itemType;
    int evolved = 0, quantity = 0;
    bool isEquipment = false;
    float pickupSeconds = 0;
    float x = 0, y = 0, fromX = 0, fromY = 0;  // where it lies and where it was thrown from
    std::string droppedBy;
    float remainSeconds = 0;

    void Read(const Fields& in) {
        id = in.Required("id");
        in("itemType", itemType)("evolved", evolved)("quantity", quantity)("isEquipment", isEquipment);
        in("pickupSeconds", pickupSeconds).Place("x", x, "y", y).Place("fromX", fromX, "fromY", fromY);
        in("droppedBy", droppedBy)("remainSeconds", remainSeconds);
    }
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const std::string&> OnMapConfigLoaded;  // map id, before the chunks that name it
inline constinit Event<const ChunkDataMessage&> OnChunkDataReceived;
inline constinit Event<const ChunkDataMessage&> OnStaticChunkDataReceived;
inline constinit Event<const RemoteMapChunkMessage&> OnRemoteMapChunk;
inline constinit Event<const FarmTileMessage&> OnUpdateFarmTile;
inline constinit Event<const std::string&> OnDestroyFarmTile;
inline constinit Event<const FarmObject&> OnRespawnFarmTile;
inline constinit Event<const std::string&, const std::string&, const std::string&, float, float>
    OnServerMapInfo;  // id, name, mode, width, height
inline constinit Event<bool, const std::string&, const std::string&> OnSwitchMapResult;  // success, map id, message
inline constinit Event<const std::vector<GroundLootData>&> OnGroundLootList;
inline constinit Event<const GroundLootData&> OnGroundLootSpawned;
inline constinit Event<const std::string&, const std::string&> OnGroundLootRemoved;             // pile, reason
inline constinit Event<const std::string&, bool, const std::string&> OnGroundLootPickupResult;  // pile, success, reason
}  // namespace NetworkEvents
