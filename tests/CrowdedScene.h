/*
 * Builds the whole game offline and fills it by raising the events and calling the raw handlers
 * that messages of a server would reach. The constructor loads what the scene draws with, builds
 * it, reports the player and the map, then brings the crowd and runs frames until it has settled.
 * After that a caller may add more load and call Frame(), which moves the crowd if asked, turns
 * the app and draws into a painter whose batches can be counted. Places come from one generator
 * with a fixed seed, so they depend on the order of the calls.
 */
#pragma once
// The scene "Game" as it is played, without a window and a server: map, HUD and panels, and in view as many players,
// monsters and things of the map as are asked for. Benchmarks measure it, tests count in it.

#include <chrono>
#include <random>

#include "actors/GamePlayerManager.h"
#include "actors/PlayerBase.h"
#include "app/GameScene.h"
#include "app/Panels.h"
#include "engine/App.h"
#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Fonts.h"
#include "protocol/ClanPets.h"
#include "protocol/ClanTerritory.h"
#include "protocol/Effects.h"
#include "protocol/Items.h"
#include "protocol/Monsters.h"
#include "protocol/World.h"
#include "session/Bootstrap.h"
#include "session/Cosmetics.h"
#include "session/NetworkManager.h"
#include "session/PlayersCache.h"
#include "session/ServerClock.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"

// How long an action takes.
inline double SecondsOf(const auto& action) {
    // The steady clock does not jump when the system's time is set, so a measurement can't be
    // spoiled by that.
    const auto begin = std::chrono::steady_clock::now();
    action();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}

class CrowdedScene {
public:
    CrowdedScene(int players, int monsters, int tiles) {
        Sprites::Load(Assets::Path("sprites"));
        Fonts::Load(Assets::Fonts());
        L10n::LoadLanguage("en");
        AddPanels();
        // No server tells its time, so the local one stands in; MoveAll stamps its moves with
        // ServerNowMs().
        ServerClock::Seed(Clock::WallMs());

        BuildGameOffline(_scene);
        // The node was added with false, and is switched on only after BuildGameOffline has filled
        // it.
        _scene.SetActive(true);

        // The map's id is also the one that Tiles writes into its messages, so the two have to be
        // changed together.
        Bootstrap::HandlePlayerInfoRaw(Fields(Value::Map(
            {{"profile",
              Value::Map({{"username", "me"}, {"level", 12}, {"health", 80}, {"maxHealth", 100}, {"gold", 12345}})},
             {"map", Value::Map({{"id", "map_meadow"}, {"width", 200}, {"height", 200}, {"season", "spring"}})}})));
        NetworkEvents::OnChunkDataReceived(Tiles("farmtile_wood", tiles / 2));
        // The second kind takes what the halving leaves over: of 7 tiles 3 are wood and 4 are of
        // this one.
        NetworkEvents::OnChunkDataReceived(Tiles("farmtile", tiles - tiles / 2));
        NetworkManager::OnReveal();
        for (int i = 0; i < players; ++i) AddPlayer(i);
        for (int i = 0; i < monsters; ++i) AddMonster(i);
        constexpr double UntilAllStand = 4;
        // About 240 frames, counted in steps of a sixtieth. Nobody walks yet, since _walking
        // starts as false.
        for (double passed = 0; passed < UntilAllStand; passed += 1.0 / 60) Frame();
    }
    // The scene goes first, while the fonts and pictures it draws with are still loaded. The app
    // is a member and outlives this body.
    ~CrowdedScene() {
        Destroy(_scene);
        Fonts::Unload();
        Sprites::Unload();
    }

    // Everyone walks from now on, and the server tells ten times a second where.
    void SetWalking(bool walking) { _walking = walking; }

    // All that a frame costs, up to the moment when the batches go to the renderer.
    void Frame() {
        constexpr int FramesPerMessage = 6;
        // True on the frames 0, 6, 12 and so on; _frames stands still while nobody walks. By the
        // time `way` is worked out it has gone up by one: 7 / 6 % 8 = 1 gives 0.2, 43 / 6 % 8 = 7
        // gives 1.4, and 49 / 6 % 8 = 0 starts again at home.
        if (_walking && _frames++ % FramesPerMessage == 0) MoveAll(float(_frames / FramesPerMessage % 8) * 0.2f);
        app.Turn();
        Fonts::BeginFrame();
        _painter.Begin({1080, 2400}, 4, &Camera::Main()->background);
        // The world is drawn before the canvases, so that the interface comes after it in the
        // painter.
        Camera::DrawAll(_painter);
        Canvas::DrawAll(_painter);
    }
    int Batches() const { return _painter.Batches(); }

    // A message that brings so many.
    ChunkDataMessage Tiles(const std::string& type, int count) {
        // The type is part of the key and of each id, which keeps the two kinds apart. A second
        // call with the same type would repeat the ids from 0.
        ChunkDataMessage message{.mapId = "map_meadow", .chunks = {{"0:0 " + type, {}}}};
        for (int i = 0; i < count; ++i) {
            const Vec2 at = Somewhere();
            message.chunks[0].objects.push_back({.id = type + std::to_string(i),
                                                 .mapId = message.mapId,
                                                 .type = type,
                                                 .x = at.x,
                                                 .y = at.y,
                                                 .health = 6,
                                                 .maxhealth = 6});
        }
        return message;
    }
    // A different sword in each place of the bag.
    void FillBag(int swords) {
        // The count must not be negative, as it is turned into a size. Id and Damage differ from
        // sword to sword, while `evolved` runs through 0 to 4.
        std::vector<PlayerItem> items(size_t(swords), PlayerItem{.itemType = "weapon"});
        for (int i = 0; i < swords; ++i) {
            items[size_t(i)].id = "sword" + std::to_string(i);
            items[size_t(i)].evolved = i % 5;
            items[size_t(i)].stats = {{"Damage", float(i)}};
        }
        NetworkEvents::OnLoadPlayerItem(items);
    }
    // Skin 7 gets SkinTypes[7 % 5 = 2] and evolved 7 % 6 = 1; a pair of the two comes back only
    // after 30 skins. An outfit has a slot for each of the SkinTypes, all with the same `evolved`.
    void FillWardrobe(int skins, int outfits) {
        std::vector<Value> pieces(size_t(skins), Value::Map()), sets(size_t(outfits), Value::Map());
        for (int i = 0; i < skins; ++i)
            pieces[size_t(i)] = Value::Map(
                {{"id", "skin" + std::to_string(i)}, {"skinType", SkinTypes[size_t(i) % 5]}, {"evolved", i % 6}});
        for (int i = 0; i < outfits; ++i) {
            std::vector<Value> slots;
            for (const char* type : SkinTypes)
                slots.push_back(Value::Map({{"slotType", type}, {"evolved", i % 6}, {"bonusStat", "Armor"}}));
            const std::string id = "outfit" + std::to_string(i);
            sets[size_t(i)] = Value::Map({{"id", id}, {"name", id}, {"slots", Value::List(std::move(slots))}});
        }
        Cosmetics::HandlePlayerSkinsRaw(Fields(Value::Map({{"skins", Value::List(std::move(pieces))}})));
        Cosmetics::HandlePlayerOutfitsRaw(Fields(Value::Map({{"outfits", Value::List(std::move(sets))}})));
    }
    // A blow that will land on so many places in view.
    void Cast(int zones) {
        // 1e9 ms are more than eleven days, so the blow stays announced for as long as a test or
        // benchmark looks at it.
        VfxCastMessage cast{.telegraphMs = 1e9f, .zoneRadius = 1};
        for (int i = 0; i < zones; ++i) cast.zones.push_back(Somewhere());
        NetworkEvents::OnVfxCast(cast);
    }
    // Every player gets an aura and plates, and every second one rides with fire.
    void WearFinery() {
        for (size_t i = 0; i < _players.size(); ++i) {
            const std::string& name = _players[i].name;
            // Ranks go from 1 to 4 and round again: player 5 gets 5 % 4 + 1 = 2.
            const int rank = int(i % 4) + 1;
            PlayersCache::HandleVfxAuraRaw(
                Fields(Value::Map({{"username", name}, {"aura", "aura_merit_" + std::to_string(rank)}})));
            PlayersCache::HandleVfxNametagRaw(
                Fields(Value::Map({{"username", name}, {"nametag", rank}, {"clanNametag", rank}})));
            PlayersCache::HandleVfxAnimRaw(Fields(Value::Map({{"username", name}, {"vfxAnim", 1}})));
            // This goes to the player's own object and not through a message, so the player has to
            // have joined before. Of five players 0, 2 and 4 ride.
            if (i % 2 == 0) GamePlayerManager::GetPlayer(name)->HandlePlayerEquipMount("horse", 0);
        }
    }
    // The land of a clan, with buildings and pets all over the screen.
    void AddClanLand(int buildings, int pets) {
        constexpr const char* Kinds[] = {"main", "storage", "medical", "garden", "ballista", "cannon"};
        constexpr const char* Species[] = {"fox", "boar", "tortoise", "owl"};
        // The clan's name is the one that AddPlayer gives to every third player, and the pets
        // below carry this zone's clanId.
        ClanZoneData zone{.clanId = "clan", .clanName = "Highlanders", .size = 24};
        for (int i = 0; i < buildings; ++i) {
            const Vec2 at = Somewhere();
            // The reference holds only until the next emplace_back, which may move the list; it is
            // not kept beyond its turn of the loop.
            ClanObjectData& building = zone.objects.emplace_back();
            building.id = "building" + std::to_string(i), building.type = Kinds[i % 6];
            building.x = at.x, building.y = at.y, building.range = 20;
            building.health = 50, building.maxHealth = 100;
        }
        NetworkEvents::OnClanZoneList({.zones = {zone}});
        ClanPetListMessage list;
        for (int i = 0; i < pets; ++i) {
            const Vec2 at = Somewhere();
            ClanPetData& pet = list.pets.emplace_back();
            pet.id = "pet" + std::to_string(i), pet.type = Species[i % 4], pet.clanId = zone.clanId;
            pet.x = at.x, pet.y = at.y, pet.health = 50, pet.maxHealth = 100;
        }
        NetworkEvents::OnClanPetList(list);
    }
    // The number makes the id, and the constructor has used those from 0 up to its own count, so
    // further monsters need higher ones. It also picks the kind: 7 % 6 = 1 is a mushroom. The
    // monster is remembered, so MoveAll takes it along.
    void AddMonster(int number) {
        constexpr const char* Kinds[] = {"slime", "mushroom", "boar", "bat", "spider", "golem"};
        MonsterSpawnedBroadcastMessage spawn;
        spawn.instanceId = "monster" + std::to_string(number);
        spawn.monsterId = Kinds[number % 6];
        spawn.health = 50;
        spawn.maxHealth = 100;
        const Vec2 at = Somewhere();
        spawn.x = at.x, spawn.y = at.y;
        NetworkEvents::OnMonsterSpawned(spawn);
        _monsters.push_back({spawn.instanceId, at});
    }

    App app;

private:
    // One of the crowd, player or monster. `home` stays where it was put, and moves are reckoned
    // from there, so nobody drifts out of view however long the crowd walks.
    struct Walker {
        std::string name;
        Vec2 home;
    };

    // In view, and out of the player's reach.
    Vec2 Somewhere() {
        std::uniform_real_distribution<float> x(-4, 4), y(-9, 9);
        const Vec2 at{x(_random), y(_random)};
        // Places within 2 of the middle are drawn again. That circle is about 12.6 of the field's
        // 144, so roughly one draw in eleven is repeated.
        return at.Length() > 2 ? at : Somewhere();
    }

    void AddPlayer(int number) {
        const Walker walker{"player" + std::to_string(number), Somewhere()};
        // The join goes ahead of the equipment, so that there is someone to put it on; playerId
        // below is the same username.
        PlayersCache::HandleNewPlayerJoinRaw(Fields(Value::Map({{"username", walker.name},
                                                                {"clanName", number % 3 == 0 ? "Highlanders" : ""},
                                                                {"health", 60},
                                                                {"maxHealth", 100},
                                                                {"x", walker.home.x},
                                                                {"y", walker.home.y}})));
        std::vector<PlayerItem> items;
        for (const char* type : {"helmet", "armor", "boots", "cloak", "weapon"}) {
            PlayerItem& item = items.emplace_back();
            item.playerId = walker.name;
            item.itemType = type;
            item.evolved = number % 5;
            item.isEquipped = true;
        }
        NetworkEvents::OnLoadRemotePlayerItem(items);
        _players.push_back(walker);
    }

    void MoveAll(float way) {
        Value moves = Value::List();
        for (const Walker& player : _players)
            moves.Add(Value::List({player.name, player.home.x + way, player.home.y, 1, 0, 1}));
        // Players share one message with one time, while each monster gets an event of its own.
        PlayersCache::HandleMoveBatchRaw(Fields(Value::Map({{"m", moves}, {"t", ServerNowMs()}})));
        for (const Walker& monster : _monsters)
            NetworkEvents::OnMonsterPositionUpdate(monster.name, monster.home + Vec2{way, 0}, "move", {1, 0});
    }

    // Initialized after `app`, because members are made in the order of their declaration.
    Node& _scene = Loop::Root().AddChild("Game", false);
    Painter _painter;
    std::mt19937 _random{1};
    std::vector<Walker> _players, _monsters;
    bool _walking = false;
    int _frames = 0;
};
