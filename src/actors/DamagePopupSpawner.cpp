/*
 * Sends every kind of floating number through one static Show, which drops what should not appear
 * and hands the rest to the host's stack. The calls for a player lead there by way of his node and
 * overhead, those ending in At name host and anchor themselves. Heals are merged into a running
 * total, while the other types queue up as separate numbers.
 */
#include "actors/DamagePopupSpawner.h"

#include "actors/DamagePopupStack.h"
#include "engine/Numbers.h"

static void Show(Node& host, const WorldCanvas* anchor, float amount, DamagePopupType type) {
    // Checked before the stack is fetched, so a host that has nothing to show does not get one. An
    // amount of 0.3 rounds to 0 and is dropped.
    if (Rounded(amount) < 1 || !host.IsActive()) return;
    DamagePopupStack& stack = DamagePopupStack::GetOrCreate(host);
    // Comes first because a merged heal may show at once and needs the right height.
    stack.SetAnchor(anchor);
    if (type == DamagePopupType::Heal)
        stack.EnqueueMerged(amount);
    else
        stack.Enqueue(amount, type);
}
static void Show(PlayerBase* target, float amount, DamagePopupType type) {
    if (target) Show(target->node, target->GetOverhead(), amount, type);
}

using enum DamagePopupType;

void DamagePopupSpawner::ShowDamage(PlayerBase* target, float damage, bool isCrit) {
    Show(target, damage, isCrit ? Crit : Damage);
}
void DamagePopupSpawner::ShowReflect(PlayerBase* target, float damage) { Show(target, damage, Reflect); }
// Looks like a heal but is a type of its own, so it is queued and not added to the running total.
void DamagePopupSpawner::ShowLifesteal(PlayerBase* target, float heal) { Show(target, heal, Lifesteal); }
void DamagePopupSpawner::ShowPoison(PlayerBase* target, float damage) { Show(target, damage, Poison); }
void DamagePopupSpawner::ShowHeal(PlayerBase* target, float heal) { Show(target, heal, Heal); }

void DamagePopupSpawner::ShowDamageAt(Node& host, const WorldCanvas* anchor, float damage, bool isCrit) {
    Show(host, anchor, damage, isCrit ? Crit : Damage);
}
void DamagePopupSpawner::ShowReflectAt(Node& host, const WorldCanvas* anchor, float damage) {
    Show(host, anchor, damage, Reflect);
}
void DamagePopupSpawner::ShowLifestealAt(Node& host, const WorldCanvas* anchor, float heal) {
    Show(host, anchor, heal, Lifesteal);
}
void DamagePopupSpawner::ShowHealAt(Node& host, const WorldCanvas* anchor, float heal) {
    Show(host, anchor, heal, Heal);
}
