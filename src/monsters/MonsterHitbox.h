#pragma once
// The body of a kind of monster: where it is touched, and how fast it moves its limbs.

#include "actors/PlayerBase.h"

struct MonsterHitbox : Hitbox {
    float idleAnimSpeed = 1, moveAnimSpeed = 1, damagedAnimSpeed = 1, deathAnimSpeed = 1;
    // Blows are told when they land, so a swing is much shorter than the time between two of them.
    float attackAnimSpeedMultiplier = 4;

    // `statAttackSpeed` lets a swing last as long as it is from one to the next.
    float GetAnimSpeed(PlayerAnimation animation, float statAttackSpeed) const {
        switch (animation) {
            case PlayerAnimation::Idle: return idleAnimSpeed;
            case PlayerAnimation::Move: return moveAnimSpeed;
            case PlayerAnimation::Attack: return attackAnimSpeedMultiplier * statAttackSpeed;
            case PlayerAnimation::Damaged: return damagedAnimSpeed;
            case PlayerAnimation::Death: return deathAnimSpeed;
            case PlayerAnimation::None: break;
        }
        return 1;
    }

    void Read(const Row& in) {
        in.Optional("idle", idleAnimSpeed).Optional("move", moveAnimSpeed).Optional("damaged", damagedAnimSpeed);
        in.Optional("death", deathAnimSpeed).Optional("attack", attackAnimSpeedMultiplier);
    }
};
