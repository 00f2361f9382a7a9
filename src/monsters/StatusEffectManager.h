#pragma once
// Effects that last, such as poison and stun, as the server tells of them: numbers over whoever they hurt, an icon over
// whoever is stunned, and the stun that keeps the local player from walking and striking.

#include "engine/Node.h"

struct PlayerDeathMessage;
struct StatusEffectHitMessage;
struct StatusEffectStateMessage;

class StatusEffectManager : public Component {
public:
    void OnEnable() override;

private:
    void HandleHit(const StatusEffectHitMessage& hit);
    void HandleState(const StatusEffectStateMessage& state);
    void HandleDeath(const PlayerDeathMessage& death);
};
