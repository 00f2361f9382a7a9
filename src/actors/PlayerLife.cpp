// How the local player is hurt, dies and lives again. The server decides all of it, but for fights with the training
// dummy.
//
// There is one way to die, Die, and one back to life, Revive. Only a respawn and "info" lead back: a hit or heal that
// arrives late does not raise the dead.

#include "actors/DamagePopupSpawner.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "actors/PlayerHitboxDetector.h"
#include "actors/RemotePlayer.h"
#include "engine/Clock.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "ui/SoundManager.h"

// ---- health

void Player::RefreshHealthUI() {
    RefreshWorldHealthBar();
    OnHealthChanged();
}

void Player::UpdateHealth(const ToldHealth& told) {
    if (_isDead) return;
    PlayerBase::UpdateHealth(told);
    OnHealthChanged();
}

void Player::OnCombatResultReceived(const CombatResultMessage& result) {
    if (!GameManager::IsLocalPlayer(result.attackerUsername)) return;
    DamagePopupSpawner::ShowBlow(this, GamePlayerManager::GetRemotePlayer(result.defenderUsername), result);
    UpdateHealth({result.attackerNewHp});
}

// Of monsters' blows the monsters show the numbers.
void Player::HandleSelfTakenDamage(const PlayerTakenDamageMessage& message) {
    if (!GameManager::IsLocalPlayer(message.username)) return;
    if (message.damage > 0 && !message.isReflect && !message.attackerUsername.empty()) {
        RemotePlayer* attacker = GamePlayerManager::GetRemotePlayer(message.attackerUsername);
        if (message.isPvp || attacker) DamagePopupSpawner::ShowBlow(attacker, this, message);
    }
    if (message.damage > 0 && !_isDead) {
        ShowHit();
        SoundManager::PlaySound("Hurt", 1, SoundManager::LoudSfxScale);
    }
    TakeBlow(message);
}

// ---- death

// A hit has emptied its health. The server may not know yet, so it is told.
void Player::OnHealthDepleted() {
    if (_isDead) return;
    Die();
    NetworkSender::SendPlayerDeathRequest(GameManager::Username());
}

void Player::Die() {
    if (_isDead) return;
    PlayerBase::OnHealthDepleted();
    StopAutoMove();
    ResetJoystickInput();
    if (_atkCycleActive) EndAttack();
    SelectTile(nullptr);
    SetAnimation(PlayerAnimation::Death);
    SoundManager::PlaySound("Death");
    _boxCollider->SetEnabled(false);
    RefreshHealthUI();
}

void Player::HandlePlayerDeath(const PlayerDeathMessage& message) {
    if (!GameManager::IsLocalPlayer(message.username)) return;
    Die();
    Run(TellDeath(message.killerName.empty() ? message.killerUsername.value_or("") : message.killerName));
}

// The fall is seen before a dialog covers it.
Task<> Player::TellDeath(std::string killerName) {
    constexpr double FallSeconds = 1;
    co_await Wait(FallSeconds);
    if (_isDead) OnDied(killerName);
}

// ---- life

void Player::HandleRespawnResult(const RespawnResultMessage& message) {
    if (!GameManager::IsLocalPlayer(message.username)) return;
    PlayerObject& data = *PlayerData();
    data.x = message.x;
    data.y = message.y;
    Revive({message.x, message.y});
    const float whole = message.maxHealth > 0 ? message.maxHealth : data.maxHealth;
    UpdateHealth({message.health > 0 ? message.health : whole, whole});
}

void Player::Revive(Vec2 position) {
    _isDead = false;
    PlaceAt(position);
    ResetJoystickInput();
    _boxCollider->SetEnabled(true);
    TriggerIdleAnimation();
    ShowHealed();
    SoundManager::PlaySound("Heal");
    OnRevived();
}

// ---- stun

void Player::SetStunned(bool value, float durationSeconds) {
    constexpr double Tolerance = 1;  // for an end that is only late
    // Each stun has its own end; that of an earlier one must not cut it short.
    _stunFailsafeUntil = value && durationSeconds > 0 ? Clock::Time() + durationSeconds + Tolerance : 0;
    if (value == _isStunned) return;
    _isStunned = value;
    if (!value || _isDead) return;
    if (_atkCycleActive) EndAttack();
    StandStill();
}

void Player::EndOverdueStun() {
    if (_stunFailsafeUntil > 0 && Clock::Time() >= _stunFailsafeUntil) SetStunned(false, 0);
}

// Whatever the old connection still had to say is lost: the end of a stun, or the answer to a respawn. "info" follows
// and says how it stands.
void Player::HandleRoomReconnected() {
    if (_isStunned && _stunFailsafeUntil == 0) SetStunned(false, 0);
    if (_isDead) OnDied({});
    _mayBeUnheard = true;
}
