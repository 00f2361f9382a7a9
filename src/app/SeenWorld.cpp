#include "app/SeenWorld.h"

#include "actors/Player.h"
#include "actors/RemotePlayer.h"
#include "engine/Loop.h"
#include "monsters/MonsterController.h"
#include "session/GameManager.h"
#include "session/MapSession.h"
#include "session/Protection.h"
#include "world/FarmTile.h"

static Value DescribeUnit(PlayerBase& unit) {
    const Vec2 position = unit.node.Position();
    return Value::Map(
        {{"x", position.x}, {"y", position.y}, {"health", unit.PlayerData()->health}, {"isDead", unit.IsDead()}});
}

static Value DescribePlayer(PlayerBase& unit) {
    Value player = DescribeUnit(unit);
    player.Set("isMounted", unit.IsMounted());
    player.Set("isSafe", Protection::IsUserInSafeZone(unit.PlayerData()->username));
    return player;
}

Value DescribeSeenWorld() {
    const PlayerObject* own = GameManager::PlayerData();
    if (!own) return {};
    Value players = Value::Map(), monsters = Value::Map(), tiles = Value::Map();
    const Node& world = Loop::Root();
    const auto add = [&](PlayerBase& unit) { players.Set(unit.PlayerData()->username, DescribePlayer(unit)); };
    world.Each<Player>(add, true);
    world.Each<RemotePlayer>(add, true);
    world.Each<MonsterController>(
        [&](MonsterController& monster) {
            if (!monster.IsDead()) monsters.Set(monster.InstanceID(), DescribeUnit(monster));
        },
        true);
    world.Each<FarmTile>([&](FarmTile& tile) { tiles.Set(tile.Id, tile.Health()); }, true);
    return Value::Map({{"username", own->username},
                       {"map", MapSession::CurrentMapId()},
                       {"level", own->level},
                       {"gold", own->gold},
                       {"red_diamond", own->red_diamond},
                       {"green_diamond", own->green_diamond},
                       {"players", std::move(players)},
                       {"monsters", std::move(monsters)},
                       {"tiles", std::move(tiles)}});
}
