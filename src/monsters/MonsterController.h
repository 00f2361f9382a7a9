#pragma once
// One monster on the map. How healthy it is and when it dies, the server says; it tells the server who touches it.

#include "monsters/Creature.h"
#include "monsters/MonsterData.h"

class BossDangerZone;
class InvasionZone;
struct MonsterSpawnedBroadcastMessage;

class MonsterController : public Creature {
public:
    static bool IsBoss(const MonsterSpawnedBroadcastMessage& spawn);  // or an invader

    explicit MonsterController(const MonsterData& data) : Creature(data), _data(data) {}

    // Right after it was put in its place; from then on it is a whole monster.
    void Initialize(const std::string& instanceId, const MonsterSpawnedBroadcastMessage& spawn);
    const std::string& InstanceID() const { return _instanceID; }  // its key, in every message about it

    // ---- as the server says

    void Die(float zoneLingerSec);

    // ---- the local player and it

    void NotifyPlayerInRange(PlayerBase& player) override;
    void NotifyPlayerExitRange() override;
    void RequestTakeDamage(bool isPartialContact) override;

    void OnFrame() override;

private:
    void ShowName(const std::string& name);
    void AddZone(const MonsterSpawnedBroadcastMessage& spawn);
    void StandBehindTarget();

    const MonsterData& _data;
    std::string _instanceID;
    Ref<PlayerBase> _currentTarget;  // who touches it, as the server was told
    bool _isBehindTarget = false;    // drawn so, wherever it stands

    Ref<BossDangerZone> _dangerZone;
    Ref<InvasionZone> _invasionZone;
};
