#pragma once
// How monsters and pets move. The server says where they are and when they strike; here they glide from place to place,
// look where they strike, and see each blow and wince to its end.

#include "monsters/CreatureKind.h"
#include "ui/SnapshotInterpolator.h"

class Creature : public PlayerBase {
public:
    explicit Creature(const CreatureKind& kind) : PlayerBase(kind.unit), _pace(kind.hitbox) {}

    void PutAt(Vec2 position);  // at once, without a walk
    void SnapToIfFar(Vec2 position);
    void ReconcilePosition(Vec2 serverPos, std::string_view state, Vec2 dir);
    void ApplyAttackStart(Vec2 dir, float attackInterval);  // 0 seconds: as fast as before
    void ApplyAttackStop();
    void PlayAttackOnce(Vec2 dir);
    void Wince();  // unless it is busy

    void UpdateAttackSpeed(float attackSpeed) override;
    void OnHealthDepleted() override {}  // only the server lets it die

    void OnFrame() override;

protected:
    void Play(PlayerAnimation animation);  // at its kind's own pace
    virtual void Stand();
    void Fall(double seconds);  // dies; so long after that it is gone

private:
    void Swing(Vec2 dir);
    void TakeStand();
    void Glide();
    Task<> LeaveCorpse(double seconds);

    const MonsterHitbox& _pace;
    SnapshotInterpolator _interp;
    bool _isStriking = false;  // as the server says; then it stands still
    Vec2 _serverDir;
    Vec2 _foothold;             // where its blows began
    bool _hasFoothold = false;  // the server has said so since it came
};
