#pragma once
// How monsters and pets move. The server says where they are and when they strike; here they glide from place to place,
// look where they strike, and see each blow and wince to its end.

#include "monsters/MonsterHitbox.h"
#include "ui/SnapshotInterpolator.h"

class Creature : public PlayerBase {
public:
    Creature(const UnitTemplate& from, const MonsterHitbox& pace) : PlayerBase(from), _pace(pace) {}

    void PutAt(Vec2 position);  // at once, without a walk
    void ReconcilePosition(Vec2 serverPos, std::string_view state, Vec2 dir);
    void ApplyAttackStart(Vec2 dir, float attackInterval);  // 0 seconds: as fast as before
    void ApplyAttackStop();
    void PlayAttackOnce(Vec2 dir);

    void UpdateAttackSpeed(float attackSpeed) override;
    void OnHealthDepleted() override {}  // only the server lets it die

    void OnFrame() override;

protected:
    void Play(PlayerAnimation animation);  // at its kind's own pace
    void Stand();
    void Wince();                        // unless it is busy
    Task<> LeaveCorpse(double seconds);  // lies there, fades, and is gone

private:
    void Swing(Vec2 dir);
    void TakeStand();
    void Glide();

    const MonsterHitbox& _pace;
    SnapshotInterpolator _interp;
    bool _isStriking = false;  // as the server says; then it stands still
    Vec2 _serverDir;
    Vec2 _foothold;  // where its blows began
};
