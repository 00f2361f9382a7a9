#pragma once
// Floating numbers over the heads of those who are hit or healed. Nothing shows for nobody, or for less than one.

#include "actors/PlayerBase.h"

class DamagePopupSpawner {
public:
    static void ShowDamage(PlayerBase* target, float damage, bool isCrit);
    static void ShowReflect(PlayerBase* target, float damage);
    static void ShowLifesteal(PlayerBase* target, float heal);
    static void ShowHeal(PlayerBase* target, float heal);
};
