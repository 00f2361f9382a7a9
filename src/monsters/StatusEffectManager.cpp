/*
 * Turns the server's effect messages into what is seen over the victim and what the local player
 * may do. HandleHit puts up a number, HandleState starts or ends a stun with its icon, and
 * HandleDeath ends both early when a player dies. No state is kept here: the icons live on a strip
 * below the target's node, and the stun on the local player.
 */
#include "monsters/StatusEffectManager.h"

#include "actors/DamagePopupSpawner.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "monsters/ClanPetController.h"
#include "monsters/ClanPetManager.h"
#include "monsters/MonsterController.h"
#include "monsters/MonsterSpawnManager.h"
#include "monsters/StatusEffectIconStrip.h"
#include "protocol/Effects.h"
#include "protocol/Players.h"

static constexpr std::string_view Stun = "stun";  // the only one that shows over its victim

// An id means something only together with its kind, since players, monsters and pets are looked
// up in separate managers. A kind not listed here gives null.
static PlayerBase* ResolveTarget(std::string_view kind, const std::string& id) {
    if (kind == "player") return GamePlayerManager::GetPlayer(id);
    if (kind == "monster") return MonsterSpawnManager::GetActiveMonster(id);
    if (kind == "pet") return ClanPetManager::GetPet(id);
    return nullptr;
}

void StatusEffectManager::OnEnable() {
    Listen(NetworkEvents::OnStatusEffectHit, &StatusEffectManager::HandleHit);
    Listen(NetworkEvents::OnStatusEffectState, &StatusEffectManager::HandleState);
    Listen(NetworkEvents::OnPlayerDeath, &StatusEffectManager::HandleDeath);
    Listen(NetworkEvents::OnPlayerRemoteDeath, &StatusEffectManager::HandleDeath);
}

void StatusEffectManager::HandleHit(const StatusEffectHitMessage& hit) {
    PlayerBase* target = ResolveTarget(hit.targetKind, hit.targetId);
    if (hit.effect == "poison")
        DamagePopupSpawner::ShowPoison(target, hit.damage);
    else
        DamagePopupSpawner::ShowDamage(target, hit.damage, false);
}

void StatusEffectManager::HandleState(const StatusEffectStateMessage& state) {
    PlayerBase* target = ResolveTarget(state.targetKind, state.targetId);
    // This must stand before GetOrCreate, which would otherwise dereference a null target or make
    // a strip for an effect without an icon.
    if (!target || state.effect != Stun) return;
    const float seconds = state.durationMs / 1000;
    StatusEffectIconStrip& icons = StatusEffectIconStrip::GetOrCreate(*target);
    if (state.active)
        icons.Show(state.effect, seconds);
    else
        icons.Clear(state.effect);
    Player* self = GamePlayerManager::LocalPlayer();
    // The target isn't null here, so a missing local player can't match it and self isn't
    // dereferenced then.
    if (target == self) self->SetStunned(state.active, seconds);
}

void StatusEffectManager::HandleDeath(const PlayerDeathMessage& death) {
    PlayerBase* dead = GamePlayerManager::GetPlayer(death.username);
    if (!dead) return;
    // Whoever was not stunned may have no strip, so it is looked up rather than created.
    if (auto* icons = dead->node.GetBelow<StatusEffectIconStrip>()) icons->ClearAll();
    Player* self = GamePlayerManager::LocalPlayer();
    if (dead == self) self->SetStunned(false, 0);
}
