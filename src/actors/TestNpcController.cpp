/*
 * Fights the local player without a server. Blows of either side go through ExecuteLocalCombat:
 * RequestTakeDamage calls it with the player as attacker, ExecuteAttack with the dummy. The range
 * calls set and clear the target, and OnFrame strikes it whenever the next blow is due. The
 * spawner keeps the one dummy and must call Initialize on it, which gives it its record.
 */
#include "actors/TestNpcController.h"

#include <sstream>

#include "actors/CombatMath.h"
#include "actors/DamagePopupSpawner.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Numbers.h"

// ---- blows, of either side

static CombatMath::CombatResult ExecuteLocalCombat(PlayerBase& attacker, PlayerBase& target) {
    // Both records are used unchecked, so callers look first: RequestTakeDamage tests the
    // player's, and NotifyPlayerInRange accepts no target without one.
    const auto result = CombatMath::CalculatePvpDamage(*attacker.PlayerData(), *target.PlayerData());
    target.TakenDamage(result.FinalDamage);
    DamagePopupSpawner::ShowDamage(&target, result.FinalDamage, result.IsCrit);
    if (result.LifestealHeal > 0) {
        attacker.HealSelf(result.LifestealHeal);
        DamagePopupSpawner::ShowLifesteal(&attacker, result.LifestealHeal);
    }
    // Reflected damage comes after the heal, which matters near death: an attacker with 10 health
    // who steals 5 has 15 when it strikes him.
    if (result.ReflectDamage > 0) {
        attacker.TakenDamage(result.ReflectDamage);
        DamagePopupSpawner::ShowReflect(&attacker, result.ReflectDamage);
    }
    return result;
}

void TestNpcController::RequestTakeDamage(bool) {
    Player* player = GamePlayerManager::LocalPlayer();
    if (player && player->PlayerData()) ExecuteLocalCombat(*player, *this);
}

void TestNpcController::ExecuteAttack() {
    // Counted from now, not from when the blow was due, so a late frame delays the following blows
    // instead of bunching them. With a reset of 0.8, a blow due at 10.0 but struck at 10.1 puts
    // the next at 10.9.
    _nextAttack = Clock::Time() + _resetAttack;
    Face(_currentTarget->node.Position().x - node.Position().x);
    SetAnimation(PlayerAnimation::Attack, _attackSpeed);
    const std::string name = _currentTarget->PlayerData()->username;
    const auto result = ExecuteLocalCombat(*this, *_currentTarget);
    Log::Info(Filled("[TestNPC t={0:F2}] → {1}: ", Clock::Time(), name.empty() ? "?" : name) +
              Filled("{0:F0}{1} | next in {2:F2}s", result.FinalDamage, result.IsCrit ? " [CRIT]" : "", _resetAttack));
}

void TestNpcController::OnFrame() {
    if (!_currentTarget) return;
    // A dead target is treated like one who walked away: it is dropped and the dummy goes idle.
    if (_currentTarget->IsDead()) return NotifyPlayerExitRange();
    // Leaving does not reset _nextAttack, so stepping out and back in brings no blow early. It
    // begins at 0, so the first target is struck on the first frame.
    if (Clock::Time() >= _nextAttack) ExecuteAttack();
}

// ---- the dummy itself

void TestNpcController::Initialize(const TestNpcRoll& roll) {
    // OnHealthDepleted takes the full health from this record.
    _record = roll.stats;
    SetNameTagText("[ TEST NPC ]");
    RefreshWorldHealthBar();
    UpdateAttackSpeed(roll.stats.atkSpeed);
    for (const TestItemData& item : roll.items) SetSpriteFromTexture(item.Type, item.Evolved);
    HandlePlayerEquipMount(roll.mountType, roll.mountEvolved);
    SetAnimation(PlayerAnimation::Idle);
}

void TestNpcController::NotifyPlayerInRange(PlayerBase& player) {
    if (!player.IsDead() && player.PlayerData()) _currentTarget = player;
}

void TestNpcController::NotifyPlayerExitRange() {
    _currentTarget = nullptr;
    SetAnimation(PlayerAnimation::Idle);
}

// Instead of dying it gets its full health back.
void TestNpcController::OnHealthDepleted() { UpdateHealth({_record->maxHealth}); }

// ---- where it comes from

void TestNpcSpawner::ToggleNpc() {
    Player* player = GamePlayerManager::LocalPlayer();
    if (!player) return Log::Error("[TestNpcSpawner] there is no player to spar with");
    // Asked before looking for a dummy, so a dead player can neither spawn one nor remove one.
    if (player->IsDead()) return Log::Warning("[TestNpcSpawner] Không thể spawn NPC khi người chơi đang chết.");
    if (!_activeNpc) return SpawnNpc(*player);
    Destroy(_activeNpc->node);
    Log::Info("[TestNpcSpawner] NPC test đã bị xoá.");
}

void TestNpcSpawner::SpawnNpc(PlayerBase& player) {
    constexpr float _spawnOffsetX = 2.5f;
    // A sibling of the player and not his child, so it stays behind when he walks.
    Node& node = player.node.Parent()->AddChild("Test NPC");
    node.SetPosition(player.node.Position() + Vec2{_spawnOffsetX, 0});
    _activeNpc = node.Add<TestNpcController>();
    const TestNpcRoll roll = TestNpcRandomizer::Generate();
    _activeNpc->Initialize(roll);
    std::istringstream lines(TestNpcRandomizer::FormatLog(roll));
    for (std::string line; std::getline(lines, line);) Log::Info(line);
}
