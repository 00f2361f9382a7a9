#pragma once
// Floating numbers over whoever is hit or healed. Nothing shows for nobody, for less than one, or over what is switched
// off.

#include "actors/PlayerBase.h"

class DamagePopupSpawner {
public:
    static void ShowDamage(PlayerBase* target, float damage, bool isCrit);
    static void ShowReflect(PlayerBase* target, float damage);
    static void ShowLifesteal(PlayerBase* target, float heal);
    static void ShowPoison(PlayerBase* target, float damage);
    static void ShowHeal(PlayerBase* target, float heal);  // adds up while it shows
    // All that a message says of one blow: over who was struck, and over the attacker what it gave and cost him.
    static void ShowBlow(PlayerBase* attacker, PlayerBase* target, const auto& blow) {
        ShowDamage(target, blow.damage, blow.isCrit);
        ShowLifesteal(attacker, blow.lifestealHeal);
        ShowReflect(attacker, blow.reflectDamage);
    }

    // Over what is no unit, such as a building. They rise from the upper edge of the anchor, its name or bar; without
    // one from above the host's foot.
    static void ShowDamageAt(Node& host, const WorldCanvas* anchor, float damage, bool isCrit);
    static void ShowHealAt(Node& host, const WorldCanvas* anchor, float heal);

    // ---- used nowhere else

    static void ShowReflectAt(Node& host, const WorldCanvas* anchor, float damage);
    static void ShowLifestealAt(Node& host, const WorldCanvas* anchor, float heal);
};
