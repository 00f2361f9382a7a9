/*
 * Keeps a record of each living monster and gives figures to those that matter most to the local
 * player. Server events arrive through the listeners set in OnEnable; they change the record first
 * and then the figure, if there is one. A record can outlive its figure: KeepNearestShown takes
 * figures away and makes them again from the record, so whatever must survive that has to be
 * stored in Active. Death, despawning and a reconnection take the record out of the map.
 */
#include "monsters/MonsterSpawnManager.h"

#include <algorithm>

#include "actors/DamagePopupSpawner.h"
#include "actors/GamePlayerManager.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "monsters/InvasionZone.h"
#include "monsters/MonsterController.h"
#include "protocol/Monsters.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Protection.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"

void MonsterSpawnManager::OnEnable() {
    namespace Events = NetworkEvents;
    Listen(Events::OnMonsterSpawned, &MonsterSpawnManager::HandleMonsterSpawned);
    Listen(Events::OnMonsterDamaged, &MonsterSpawnManager::HandleMonsterDamaged);
    Listen(Events::OnMonsterDied, &MonsterSpawnManager::HandleMonsterDied);
    Listen(Events::OnMonsterDespawned, [this](const std::string& instanceId) {
        // This has to come before DespawnMonster, because once the record is removed the key no
        // longer leads to the controller.
        if (auto* monster = GetActiveMonster(instanceId)) monster->NotifyPlayerExitRange();
        DespawnMonster(instanceId);
    });
    Listen(Events::OnMonsterPositionUpdate, &MonsterSpawnManager::HandleMonsterPositionUpdate);
    Listen(Events::OnMonsterAttackStart, &MonsterSpawnManager::HandleMonsterAttackStart);
    Listen(Events::OnMonsterAttackStop, [](const std::string& instanceId) {
        if (auto* monster = GetActiveMonster(instanceId)) monster->ApplyAttackStop();
    });
    Listen(Events::OnMonsterAttackHit, &MonsterSpawnManager::HandleMonsterAttackHit);
    Listen(Events::OnRoomReconnected, &MonsterSpawnManager::HandleRoomReconnected);
    Listen(Events::OnInvasionCorpseZone, &MonsterSpawnManager::HandleInvasionCorpseZone);
    Run(KeepNearestShown());
}

// ---- who is here

MonsterSpawnManager::Active* MonsterSpawnManager::Find(const std::string& instanceId) {
    if (!Instance) return nullptr;
    const auto found = Instance->_activeMonsters.find(instanceId);
    return found == Instance->_activeMonsters.end() ? nullptr : &found->second;
}

MonsterController* MonsterSpawnManager::GetActiveMonster(const std::string& instanceId) {
    const Active* active = Find(instanceId);
    return active ? active->controller.Get() : nullptr;
}

// Searches the figures alone, since the name is read from the controller; when several share a
// name, the first by key is returned.
MonsterController* MonsterSpawnManager::TryGetActiveMonsterByName(std::string_view monsterName) {
    if (monsterName.empty() || !Instance) return nullptr;
    for (const auto& [key, active] : Instance->_activeMonsters)
        if (active.controller && Utf8::EqualsIgnoringCase(active.controller->PlayerData()->username, monsterName))
            return active.controller.Get();
    return nullptr;
}

// Named as over their heads: by the server, or else by their kind.
std::vector<LivingBoss> MonsterSpawnManager::LivingBosses() {
    // Works from the records, so a boss without a figure is listed too. The position is current
    // because HandleMonsterPositionUpdate writes it back into spawn.
    std::vector<LivingBoss> bosses;
    if (!Instance) return bosses;
    for (const auto& [key, active] : Instance->_activeMonsters) {
        const MonsterSpawnedBroadcastMessage& spawn = active.spawn;
        if (!MonsterController::IsBoss(spawn)) continue;
        const Label name = spawn.name.empty() ? Label(active.data->monsterName) : Literal(spawn.name);
        bosses.push_back({key, spawn.monsterId, name, {spawn.x, spawn.y}});
    }
    return bosses;
}

// The pointer leads into the monster's own record, so it must not be kept past the monster's
// removal.
const Value* MonsterSpawnManager::GetBossRewardConfig(const std::string& instanceId) {
    const Active* active = Find(instanceId);
    return active && active->spawn.bossRewardConfig.Size() > 0 ? &active->spawn.bossRewardConfig : nullptr;
}

const Sprite* MonsterSpawnManager::GetMonsterSprite(std::string_view monsterId) {
    const MonsterData* data = MonsterData::Find(monsterId);
    return data ? data->icon : nullptr;
}

// ---- how they come and go

void MonsterSpawnManager::HandleMonsterSpawned(const MonsterSpawnedBroadcastMessage& spawn) {
    // Without an id from the server the key is made of kind and place with no decimals: "slime" at
    // 3, 8 becomes "slime_3_8". Two of a kind whose places come out the same share a key, and the
    // second is ignored below.
    const std::string key =
        spawn.instanceId.empty() ? Filled("{0}_{1:F0}_{2:F0}", spawn.monsterId, spawn.x, spawn.y) : spawn.instanceId;
    const MonsterData* data = MonsterData::Find(spawn.monsterId);
    // A spawn told twice changes nothing: the first record stays, with its health and figure.
    if (!data || _activeMonsters.contains(key)) return;
    if (_activeMonsters.size() >= MostMonsters)
        return Log::Warning("[MonsterSpawnManager] one monster too many: " + key);
    Entry& entry = *_activeMonsters.emplace(key, Active{data, spawn, {}, nullptr}).first;
    // The size already counts the new one, so the 600th still gets its figure at once. The 601st
    // starts without one and waits for the next round of KeepNearestShown.
    if (_activeMonsters.size() <= MostFigures) Show(entry);
}

// The node gets its position before Initialize, which expects a monster already in its place. The
// same steps serve a fresh spawn and a figure that returns later.
void MonsterSpawnManager::Show(Entry& entry) {
    auto& [key, active] = entry;
    Node& place = node.AddChild(active.data->monsterID);
    place.SetPosition({active.spawn.x, active.spawn.y});
    MonsterController& monster = place.Add<MonsterController>(*active.data);
    monster.Initialize(key, active.spawn);
    // Initialize knows just the spawn message, so health lost since then is put back afterwards:
    // spawned with 100 and struck for 30, it comes back with 70.
    if (active.health) monster.UpdateHealth({active.health});
    active.controller = monster;
}

Task<> MonsterSpawnManager::KeepNearestShown() {
    constexpr double Between = 0.5;  // seconds, in which nobody walks far
    while (true) {
        co_await Wait(Between);
        const auto isShown = [](const Entry& entry) { return bool(entry.second.controller); };
        // While each monster has a figure there is nothing to choose, and the sorting is spared.
        // It starts again as soon as one lacks a figure, even if the crowd has since shrunk below
        // the limit.
        if (!std::ranges::all_of(_activeMonsters, isShown)) ShowNearest();
    }
}

// Bosses come first wherever they are: their circles are seen from afar and stay when they fall.
void MonsterSpawnManager::ShowNearest() {
    const Node* player = GamePlayerManager::LocalPlayerTransform();
    const Vec2 centre = player ? player->Position() : Vec2();
    std::vector<std::pair<float, Entry*>> byDistance;
    for (Entry& entry : _activeMonsters) {
        const auto& spawn = entry.second.spawn;
        // Distance 0 puts a boss ahead of the others, however far away it is.
        byDistance.emplace_back(MonsterController::IsBoss(spawn) ? 0 : Distance(centre, {spawn.x, spawn.y}), &entry);
    }
    // Splits the list without sorting it fully: of 1000 monsters the 600 nearest end up before
    // this point, in no set order. With 600 or fewer it is the end of the list, so nothing is
    // destroyed and those without a figure get one.
    const auto far = byDistance.begin() + std::ptrdiff_t(std::min(byDistance.size(), MostFigures));
    std::nth_element(byDistance.begin(), far, byDistance.end());
    // Distant figures go before nearer ones are made. The record keeps its Ref, so counting the
    // monster as unshown rests on that Ref reading null once the node is gone.
    for (auto one = far; one != byDistance.end(); ++one)
        if (const auto monster = one->second->second.controller) Destroy(monster->node);
    for (auto one = byDistance.begin(); one != far; ++one)
        if (!one->second->second.controller) Show(*one->second);
}

// Takes the record out but leaves the figure standing; the caller decides how it ends. Null means
// either an unknown key or a monster without a figure, and callers have nothing more to do in both
// cases.
Ref<MonsterController> MonsterSpawnManager::Remove(const std::string& instanceId) {
    const auto found = _activeMonsters.extract(instanceId);
    return found ? found.mapped().controller : nullptr;
}

// The dead one stays for a while, but its key is free at once.
void MonsterSpawnManager::HandleMonsterDied(const MonsterDiedMessage& message) {
    if (const auto monster = Remove(message.instanceId)) monster->Die(message.corpseMs / 1000);
}

void MonsterSpawnManager::DespawnMonster(const std::string& instanceId) {
    if (const auto monster = Remove(instanceId)) Destroy(monster->node);
}

// The server tells of all that live once more.
void MonsterSpawnManager::HandleRoomReconnected() {
    // The map is emptied before the server names its monsters again; old records left in it would
    // make HandleMonsterSpawned ignore them as known keys.
    for (const auto& [key, active] : std::exchange(_activeMonsters, {}))
        if (active.controller) Destroy(active.controller->node);
    InvasionZone::ClearLingering();
}

void MonsterSpawnManager::HandleInvasionCorpseZone(const InvasionCorpseZone& zone) {
    InvasionZone::Linger(node, zone.id, {zone.x, zone.y}, zone.radius, zone.remainMs / 1000);
}

void MonsterSpawnManager::HandleMonsterPositionUpdate(const std::string& instanceId, Vec2 position,
                                                      const std::string& state, Vec2 direction) {
    Active* active = Find(instanceId);
    if (!active) return;
    // Stored even without a figure, since ShowNearest measures from here and Show places the new
    // figure here.
    active->spawn.x = position.x;
    active->spawn.y = position.y;
    if (active->controller) active->controller->ReconcilePosition(position, state, direction);
}

// ---- blows, and the numbers that rise from them

void MonsterSpawnManager::HandleMonsterDamaged(const MonsterDamagedMessage& message) {
    Active* active = Find(message.instanceId);
    if (!active) return;
    // The server's figure wins if it is given; otherwise the damage is taken from the last known
    // health, or from the spawn health at the first blow. With 100 at the start, blows of 30 and
    // 20 leave 70, then 50. This precedes the check for a figure, so hidden monsters keep count as
    // well.
    active->health = message.newHealth.value_or(active->health.value_or(active->spawn.health) - message.damage);
    MonsterController* monster = active->controller.Get();
    if (!monster) return;
    monster->UpdateHealth({active->health});
    GamePlayerManager::OnRemoteHit(message.attackerUsername, monster->node);

    // The local player's own blow was seen when it landed, and only that has numbers.
    if (!GameManager::IsLocalPlayer(message.attackerUsername)) {
        if (!monster->UnitRoot().IsUnseen()) monster->ShowHit();
        return;
    }
    DamagePopupSpawner::ShowBlow(GamePlayerManager::GetPlayer(message.attackerUsername), monster, message);
}

// Who strikes the local player does not strike on and on: it swings once for each hit.
void MonsterSpawnManager::HandleMonsterAttackStart(const std::string& instanceId, const std::string& targetSessionId,
                                                   float dirX, float dirY, float attackInterval) {
    MonsterController* monster = GetActiveMonster(instanceId);
    // An empty target never counts as ours, even while our own session id is empty too.
    const bool isForUs = !targetSessionId.empty() && targetSessionId == NetworkSender::SessionId();
    if (monster && !isForUs) monster->ApplyAttackStart({dirX, dirY}, attackInterval);
}

void MonsterSpawnManager::HandleMonsterAttackHit(const std::string& instanceId, const std::string& targetUsername,
                                                 float dirX, float dirY, float damage, bool isCrit, float reflectDamage,
                                                 float lifestealHeal) {
    MonsterController* monster = GetActiveMonster(instanceId);
    if (!monster) return;
    // The swing is played even when the target cannot be found; just the numbers need one. Damage
    // rises from the target, lifesteal and reflected damage from the monster.
    monster->PlayAttackOnce({dirX, dirY});
    PlayerBase* target = GamePlayerManager::GetPlayer(targetUsername);
    if (!target) return;
    DamagePopupSpawner::ShowDamage(target, damage, isCrit);
    DamagePopupSpawner::ShowLifesteal(monster, lifestealHeal);
    DamagePopupSpawner::ShowReflect(monster, reflectDamage);
}
