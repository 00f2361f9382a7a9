#pragma once
// The monsters on the map, as the server tells of them. Each has a key: the server's own, or its kind and place. On a
// crowded map only those nearest to the player have figures.
//
//     if (MonsterController* monster = MonsterSpawnManager::GetActiveMonster(instanceId)) …

#include <map>
#include <string>

#include "engine/Label.h"
#include "engine/Singleton.h"
#include "protocol/Monsters.h"

class MonsterController;
struct MonsterData;
struct Sprite;
struct InvasionCorpseZone;

struct LivingBoss {
    std::string instanceId, monsterId;
    Label name;
    Vec2 position;
};

class MonsterSpawnManager : public MonoSingleton<MonsterSpawnManager> {
public:
    // Null when no such monster lives here, or it is too far away to be seen.
    static MonsterController* GetActiveMonster(const std::string& instanceId);
    static std::vector<LivingBoss> LivingBosses();  // also those too far away to be seen
    // What the server gives for a boss, by tier; null when it told nothing.
    static const Value* GetBossRewardConfig(const std::string& instanceId);

    static const Sprite* GetMonsterSprite(std::string_view monsterId);  // its face; null for an unknown kind

    void OnEnable() override;

    // ---- used nowhere else

    static MonsterController* TryGetActiveMonsterByName(std::string_view monsterName);  // whatever its letters' case
    void DespawnMonster(const std::string& instanceId);                                 // without its falling

private:
    static constexpr size_t MostMonsters = 20000;  // whatever the server says
    static constexpr size_t MostFigures = 600;     // four times what a busy map has

    struct Active {
        const MonsterData* data;
        MonsterSpawnedBroadcastMessage spawn;  // but where it is now
        std::optional<float> health;           // since a blow has changed it
        Ref<MonsterController> controller;     // null while too many others are nearer
    };
    using Entry = std::map<std::string, Active>::value_type;

    static Active* Find(const std::string& instanceId);  // null when no such monster lives here

    Task<> KeepNearestShown();
    void ShowNearest();
    void Show(Entry& entry);

    void HandleMonsterSpawned(const MonsterSpawnedBroadcastMessage& spawn);
    void HandleMonsterPositionUpdate(const std::string& instanceId, Vec2 position, const std::string& state,
                                     Vec2 direction);
    void HandleMonsterDamaged(const MonsterDamagedMessage& message);
    void HandleMonsterDied(const MonsterDiedMessage& message);
    void HandleMonsterAttackStart(const std::string& instanceId, const std::string& targetSessionId, float dirX,
                                  float dirY, float attackInterval);
    void HandleMonsterAttackHit(const std::string& instanceId, const std::string& targetUsername, float dirX,
                                float dirY, float damage, bool isCrit, float reflectDamage, float lifestealHeal);
    void HandleInvasionCorpseZone(const InvasionCorpseZone& zone);
    void HandleRoomReconnected();
    Ref<MonsterController> Remove(const std::string& instanceId);

    std::map<std::string, Active> _activeMonsters;  // by key
};
