#pragma once
// One monster on the map. Where it is, whom it strikes, how healthy it is and when it dies, the server says; here it
// glides from place to place, looks where it strikes, winces and falls, and tells the server who touches it.

#include "monsters/MonsterData.h"
#include "ui/SnapshotInterpolator.h"

class BossDangerZone;
class InvasionZone;
struct MonsterSpawnedBroadcastMessage;

class MonsterController : public PlayerBase {
public:
    explicit MonsterController(const MonsterData& data) : PlayerBase(data.unit), _data(data) {}

    // Right after it was put in its place; from then on it is a whole monster.
    void Initialize(const std::string& instanceId, const MonsterSpawnedBroadcastMessage& spawn);
    const std::string& InstanceID() const { return _instanceID; }  // its key, in every message about it

    // ---- as the server says

    void ReconcilePosition(Vec2 serverPos, std::string_view state, Vec2 dir);
    void ApplyAttackStart(Vec2 dir, float attackInterval);  // 0 seconds: as fast as before
    void ApplyAttackStop();
    void PlayAttackOnce(Vec2 dir);
    void UpdateHealth(float health) override;
    void Die(float zoneLingerSec);

    // ---- the local player and it

    void NotifyPlayerInRange(PlayerBase& player) override;
    void NotifyPlayerExitRange() override;
    void RequestTakeDamage(bool isPartialContact) override;

    void UpdateAttackSpeed(float attackSpeed) override;
    void OnHealthDepleted() override {}  // only the server lets it die

    void OnFrame() override;

private:
    void ShowName(const std::string& name);
    void AddZone(const MonsterSpawnedBroadcastMessage& spawn);
    void Play(PlayerAnimation animation);  // at its kind's own pace
    void Swing(Vec2 dir);
    void TakeStand();
    void Glide();
    void StandBehindTarget();
    void Stand();
    Task<> Leave();

    const MonsterData& _data;
    std::string _instanceID;
    Ref<PlayerBase> _currentTarget;  // who touches it, as the server was told
    bool _isBehindTarget = false;    // drawn so, wherever it stands

    SnapshotInterpolator _interp;
    bool _isStriking = false;  // as the server says; then it stands still
    Vec2 _serverDir;
    Vec2 _foothold;  // where its blows began

    Ref<BossDangerZone> _dangerZone;
    Ref<InvasionZone> _invasionZone;
};
