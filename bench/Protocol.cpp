// What the server tells everyone who joins: reading it into records must cost no more than decoding its bytes, and
// both together less than 8 ms.

#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "items/InventoryController.h"
#include "items/ItemScene.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "protocol/Players.h"
#include "protocol/Workshops.h"
#include "protocol/World.h"

namespace {

// The lines share one key and differ in value: three lines give 12.5, 13.5 and 14.5.
Value Stats(int lines) {
    std::vector<Value> stats;
    for (int i = 0; i < lines; ++i) stats.push_back(Value::Map({{"key", "AttackSpeed"}, {"value", 12.5 + i}}));
    return Value::List(std::move(stats));
}

// Ids are as long as those of a real database.
std::string Id(int number) { return "65a1f0c2b7d94e00" + std::to_string(10000000 + number); }

// One row of a bag. 200 of them share 40 item ids and 12 outfit ids, as i % 40 and i % 12 come
// round again, while the row's own id stays unique. The first nine are equipped.
Value Item(int i) {
    return Value::Map({
        {"id", Id(i)},
        {"itemId", Id(i % 40)},
        {"playerId", Id(1)},
        {"quantity", 1},
        {"isEquipped", i < 9},
        {"isSelected", false},
        {"stats", Stats(3)},
        {"pos", i},
        {"itemName", "Sword of the Highland"},
        {"itemDescription", "Sharp on one side, heavy on the other"},
        {"itemType", "weapon"},
        {"evolved", i % 8},
        {"canSelected", true},
        {"evoStats", Stats(1)},
        {"activeSet", 3},
        {"outfitId", Id(i % 12)},
        {"is_hatching", false},
        {"isMarketListed", false},
        {"ext_effect", 0},
        {"extEffects", Stats(2)},
    });
}

// Of 40 mounts every fifth is a baby, which makes eight, and the first alone is equipped. Each
// carries a nested map and three lists of stats, so a row costs more to read than its plain fields
// suggest.
Value Mount(int i) {
    return Value::Map({
        {"id", Id(i)},
        {"playerId", Id(1)},
        {"is_baby", i % 5 == 0},
        {"equipped", i == 0},
        {"is_selected", false},
        {"evolved", 2},
        {"gender", i % 2},
        {"stage_index", 1},
        {"stage_total", 3},
        {"phase", 1},
        {"isPet", false},
        {"allowBreed", true},
        {"countdown_seconds", 300},
        {"mount", Value::Map({{"id", "wolf"}, {"name", "Wolf"}, {"health", 250}, {"speed", 4.5}, {"type", "wolf"}})},
        {"ext_effect", Stats(6)},
        {"baby_effect", Stats(2)},
        {"evo_effect", Stats(1)},
        {"evo_rarity", "epic"},
        {"isMarketListed", false},
        {"isBred", true},
        {"isRaised", false},
        {"arenaEligible", true},
        {"arenaEntryId", ""},
        {"arenaPoints", 3},
        {"arenaWins", 2},
        {"arenaLosses", 1},
        {"arenaDormant", Value::List()},
    });
}

Value Player(int i) {
    return Value::Map({
        {"username", "player" + std::to_string(i)},
        {"displayName", "Somebody With A Name"},
        {"locationId", "map_1"},
        {"clanName", "Highlanders"},
        {"clanRank", "member"},
        {"aura", ""},
        {"nametag", 1},
        {"clanNametag", 0},
        {"vfxAnim", 0},
        {"x", 12.25 * i},
        {"y", -3.5},
        {"directionX", 1},
        {"directionY", 0},
        {"level", 40},
        {"experience", 1250.5},
        {"health", 800},
        {"maxHealth", 1000},
        {"armor", 12.5},
        {"speed", 5},
        {"atkSpeed", 1.2},
        {"counter", 0},
        {"atk", 75.5},
        {"accuracy", 3},
        {"lifeSteal", 1.5},
        {"critical", 12},
        {"gold", 15000.5},
        {"mat_up", 0},
        {"wood_up", 0},
        {"iron_up", 10},
    });
}

// Fifty objects, each keyed by its own id. Numbering goes on from chunk to chunk, so chunk 39 has
// the numbers 1950 to 1999 and no id comes twice. In x a chunk takes up 12.25 of the 16 units
// between two chunks.
Value Chunk(int chunk) {
    std::vector<Value::Entry> objects;
    for (int i = 0; i < 50; ++i)
        objects.push_back({Id(chunk * 50 + i), Value::Map({
                                                   {"id", Id(chunk * 50 + i)},
                                                   {"mapId", "map_1"},
                                                   {"name", "farmtile_wood"},
                                                   {"type", "farmtile_wood"},
                                                   {"x", chunk * 16 + i / 4.0},
                                                   {"y", i / 3.0},
                                                   {"health", 40},
                                                   {"respawnTime", 60},
                                                   {"maxhealth", 40},
                                               })});
    return Value::MapOf(std::move(objects));
}

// Calls make with 0 up to count - 1 and lists what it returns. The list is moved into the Value,
// not copied.
template <class Make>
Value Many(int count, Make make) {
    std::vector<Value> values;
    for (int i = 0; i < count; ++i) values.push_back(make(i));
    return Value::List(std::move(values));
}

// Gives a bare list of records a message to stand in: its Read() looks for the key "list", under
// which the items, mounts and players below are encoded.
template <class Record>
struct ListOf {
    std::vector<Record> list;
    void Read(const Fields& in) { in("list", list); }
};

// The bytes are what the benchmarks start from, so decoding sees the same format as with a message
// off the wire.
std::string Encoded(const Value& value) {
    std::string bytes;
    MessagePack::Write(value, bytes);
    return bytes;
}

// 40 chunks of 50 objects make the 2,000, under the keys "0_0" to "39_0".
std::string Chunks() {
    std::vector<Value::Entry> chunks;
    for (int i = 0; i < 40; ++i) chunks.push_back({std::to_string(i) + "_0", Chunk(i)});
    return Encoded(Value::Map({{"mapId", "map_1"}, {"chunks", Value::MapOf(std::move(chunks))}}));
}

// These four are made once, before main() runs, so building and encoding them never counts in a
// measurement. The benchmarks only read them.
const std::string items = Encoded(Value::Map({{"list", Many(200, Item)}}));
const std::string mounts = Encoded(Value::Map({{"list", Many(40, Mount)}}));
const std::string players = Encoded(Value::Map({{"list", Many(50, Player)}}));
const std::string objects = Chunks();

Value Decoded(std::string_view bytes) { return MessagePack::Read(bytes); }

// Bytes to Values, without any record. DoNotOptimize keeps the compiler from dropping a result
// that nobody uses.
void Decode(benchmark::State& state, const std::string& bytes) {
    for (auto _ : state) benchmark::DoNotOptimize(Decoded(bytes));
}

template <class Record>
void Read(benchmark::State& state, const std::string& bytes) {
    // Decoded once, ahead of the loop: what is timed is the step from Values to records alone, to
    // be held against Decode on the same bytes.
    const Value message = Decoded(bytes);
    for (auto _ : state) {
        // A new record each round, so that none is read into lists that are already full. Making
        // and destroying it counts too.
        Record record;
        record.Read(Fields(message));
        benchmark::DoNotOptimize(record);
    }
}

// The bag takes its lists over at once.
void JoinReplay(benchmark::State& state) {
    // Decoding, reading and handing over are timed together here. The app and the item scene come
    // first, outside the loop, so that they are there when the lists are announced.
    App app;
    BuildItems(Loop::Root());
    // The empty ListOf that is passed in tells the lambda which record to read; it is filled here
    // and its list goes to the event's handlers.
    const auto load = []<class Record>(auto& event, const std::string& bytes, ListOf<Record> rows) {
        rows.Read(Fields(Decoded(bytes)));
        event(rows.list);
    };
    for (auto _ : state) {
        load(NetworkEvents::OnLoadPlayerItem, items, ListOf<PlayerItem>());
        load(NetworkEvents::OnLoadPlayerMount, mounts, ListOf<PlayerMount>());
        // Players and objects are decoded and read but then dropped: no event carries them on, so
        // their handlers' work is not in this figure.
        ListOf<PlayerObject>().Read(Fields(Decoded(players)));
        ChunkDataMessage().Read(Fields(Decoded(objects)));
    }
}

// Plain names for the instances, because BENCHMARK_CAPTURE prints the function as it is written:
// the report says ReadItems/200_items instead of showing template arguments.
constexpr auto& ReadItems = Read<ListOf<PlayerItem>>;
constexpr auto& ReadMounts = Read<ListOf<PlayerMount>>;
constexpr auto& ReadPlayers = Read<ListOf<PlayerObject>>;
constexpr auto& ReadObjects = Read<ChunkDataMessage>;

// Decode and its Read get the same bytes and stand in pairs, so the two costs can be compared line
// by line.
BENCHMARK_CAPTURE(Decode, 200_items, items)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ReadItems, 200_items, items)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Decode, 40_mounts, mounts)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ReadMounts, 40_mounts, mounts)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Decode, 50_players, players)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ReadPlayers, 50_players, players)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Decode, 2000_objects, objects)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ReadObjects, 2000_objects, objects)->Unit(benchmark::kMicrosecond);
BENCHMARK(JoinReplay)->Unit(benchmark::kMillisecond);

}  // namespace
