/*
 * Works out a single blow from the stats of both sides, with chance deciding on critical hit, life
 * steal and counter.
 */
#include "actors/CombatMath.h"

#include <algorithm>
#include <cmath>

#include "engine/Chance.h"
#include "protocol/Players.h"

CombatMath::CombatResult CombatMath::CalculatePvpDamage(const PlayerObject& attacker, const PlayerObject& defender) {
    constexpr float ChancePerPoint = 0.005f;
    // 40 points give a chance of 0.2.
    const auto happens = [](float points) { return Chance::Between(0, 1) < points * ChancePerPoint; };

    const float armor = std::max(defender.armor - attacker.accuracy, 0.0f);
    // Attack 600 and accuracy 100 against armor 500 leave 400 armor: mitigation is 0.5 and the
    // damage (600 - 200) * 0.5 = 200.
    const float mitigation = 1 - armor / (armor + ARMOR_MITIGATION_K);
    CombatResult result;
    result.FinalDamage = std::max((attacker.atk - armor / 2) * mitigation, 1.0f);
    result.IsCrit = happens(attacker.critical);
    // Doubled before heal and reflection are taken, so both grow with a critical hit.
    if (result.IsCrit) result.FinalDamage *= 2;
    if (happens(attacker.lifeSteal)) result.LifestealHeal = result.FinalDamage * Chance::Between(0.3f, 0.5f);
    if (happens(defender.counter)) result.ReflectDamage = result.FinalDamage * Chance::Between(0.3f, 0.5f);
    return result;
}

float CombatMath::GetFarmTileDamagePerHit(float attack, float baseDamage) {
    // Attack 250 with a base of 5 gives 7.
    return std::floor(std::max(attack, 0.0f) / 100) + baseDamage;
}
