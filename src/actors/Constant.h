#pragma once
// Numbers and formulas that all figures share.

#include <algorithm>

namespace Constant {

// What a figure meets, by its node's tag.
constexpr const char* TAG_TILE = "Tile";
constexpr const char* TAG_PLAYER = "Player";  // people, whoever moves them
constexpr const char* TAG_MONSTER = "Monster";
constexpr const char* TAG_PET = "Pet";            // of a clan, or wild
constexpr const char* TAG_BUILDING = "Building";  // of a clan

// ---- walking, in units a second: from the base towards 15

constexpr float SPEED_BASE = 3, SPEED_MAX_EXTRA = 12, SPEED_SOFT_CAP = 150;

constexpr float ComputeEffectiveMoveSpeed(float rawStatSpeed) {
    const float extra = std::max(rawStatSpeed - SPEED_BASE, 0.0f);
    return SPEED_BASE + SPEED_MAX_EXTRA * extra / (extra + SPEED_SOFT_CAP);
}

// The pace of the feet at a speed in units a second.
constexpr float MoveAnimationSpeed(float speed) { return std::min(speed * 0.25f, 1.5f); }

// ---- swings

constexpr float ATK_BASE_RATE = 1.5f;  // a second
constexpr float ATK_KNEE = 400, ATK_HITS_AT_KNEE = 7.5f, ATK_MAX_HITS = 10, ATK_MIN_INTERVAL = 0.1f;
constexpr float ATTACK_HIT_RATIO = 0.85f;  // the part of a swing after which the blow lands

constexpr float MONSTER_ATK_KNEE = 10, MONSTER_ATK_HITS_AT_KNEE = 1.5f, MONSTER_ATK_MAX_HITS = 2;
constexpr float MONSTER_ATK_MIN_INTERVAL = 0.5f;

constexpr float ATK_ANIM_CLIP_LENGTH = 0.417f;  // seconds that the picture of a swing takes at speed 1
constexpr float ATK_ANIM_SPEED_MIN = 0.25f, ATK_ANIM_SPEED_MAX = 3;

// So that the picture takes as long as the swing.
constexpr float AttackAnimationSpeed(float cycleSeconds, float clipLength = ATK_ANIM_CLIP_LENGTH) {
    return std::clamp(clipLength / cycleSeconds, ATK_ANIM_SPEED_MIN, ATK_ANIM_SPEED_MAX);
}

// Seconds from one swing to the next.
constexpr float PlayerAttackCycle(float attackSpeed) {
    const float speed = std::max(attackSpeed, 1.0f);
    const float hits = speed <= ATK_KNEE
                           ? ATK_BASE_RATE + (ATK_HITS_AT_KNEE - ATK_BASE_RATE) * speed / ATK_KNEE
                           : ATK_HITS_AT_KNEE + (ATK_MAX_HITS - ATK_HITS_AT_KNEE) * (speed - ATK_KNEE) / speed;
    return std::max(1 / hits, ATK_MIN_INTERVAL);
}

constexpr float MonsterAttackCycle(float attackSpeed) {
    const float speed = std::max(attackSpeed, 1.0f);
    const float hits = speed <= MONSTER_ATK_KNEE
                           ? 1 + (MONSTER_ATK_HITS_AT_KNEE - 1) * speed / MONSTER_ATK_KNEE
                           : MONSTER_ATK_HITS_AT_KNEE +
                                 (MONSTER_ATK_MAX_HITS - MONSTER_ATK_HITS_AT_KNEE) * (speed - MONSTER_ATK_KNEE) / speed;
    return std::max(1 / hits, MONSTER_ATK_MIN_INTERVAL);
}

}  // namespace Constant
