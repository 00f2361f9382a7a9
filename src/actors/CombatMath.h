#pragma once
// What a blow does, for the one fight that the client decides itself: the training dummy's. All others are the
// server's.

struct PlayerObject;

class CombatMath {
public:
    static constexpr float ARMOR_MITIGATION_K = 400;

    struct CombatResult {
        float FinalDamage = 0;
        bool IsCrit = false;
        float LifestealHeal = 0, ReflectDamage = 0;
    };
    static CombatResult CalculatePvpDamage(const PlayerObject& attacker, const PlayerObject& defender);

    // ---- used nowhere else

    static float GetFarmTileDamagePerHit(float attack, float baseDamage);
};
