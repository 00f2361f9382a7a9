#include "monsters/MonsterController.h"

#include "engine/Chance.h"
#include "engine/Clock.h"
#include "engine/Numbers.h"
#include "engine/Tween.h"
#include "monsters/BossDangerZone.h"
#include "monsters/InvasionZone.h"
#include "protocol/Monsters.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/SoundManager.h"
#include "ui/YSorter.h"
#include "world/OneShotEffect.h"

namespace {

constexpr float RECONCILE_SNAP_THRESHOLD = 5;  // units: a way so long is no walk
constexpr float SmoothingSeconds = 0.05f;
constexpr float FastestGlide = 12;  // units a second
constexpr double CorpseSeconds = 3.8;
constexpr float DEATH_FADE_SEC = 1.2f;

constexpr const char* TYPE_MONSTER = "monster";
constexpr const char* TYPE_INVASION = "boss_invasion";  // every other type is a boss

float NumberOr(const Value& settings, std::string_view key, float usual) {
    const Value& value = settings[key];
    double number = value.Number();
    if (!value.IsNumber() && !ParseNumber(value.Text(), number)) return usual;
    return float(FiniteOr0(number));
}

}  // namespace

// ---- its beginning

void MonsterController::Initialize(const std::string& instanceId, const MonsterSpawnedBroadcastMessage& spawn) {
    _instanceID = instanceId;
    _foothold = node.Position();
    _interp.Reset(_foothold);

    PlayerObject& unit = _record.emplace();
    ApplyMonsterEffect(spawn.effect, _data.monsterID, unit);
    // A stat line about health counts only when the server names no maximum.
    if (spawn.maxHealth > 0 || unit.maxHealth <= 0) {
        unit.maxHealth = std::max(spawn.maxHealth, 1.0f);
        unit.health = std::clamp(spawn.health > 0 ? spawn.health : spawn.maxHealth, 0.0f, unit.maxHealth);
    }
    UpdateHealth(unit.health);
    UpdateAttackSpeed(unit.atkSpeed);

    ShowName(spawn.name.empty() ? L10n::Get(_data.monsterName) : spawn.name);
    if (spawn.name.empty()) Listen(L10n::OnLanguageChanged, [this] { ShowName(L10n::Get(_data.monsterName)); });

    // A pack that comes at once must not breathe as one.
    Stand();
    UnitRoot().Skip(Chance::Between(0, UnitRoot().ClipLength("idle")));
    AddZone(spawn);
}

void MonsterController::ShowName(const std::string& name) {
    _record->username = name;
    SetNameTagText(name);
}

void MonsterController::AddZone(const MonsterSpawnedBroadcastMessage& spawn) {
    const Value& settings = spawn.typeEffect;
    if (spawn.type == TYPE_INVASION) {
        _invasionZone = node.Add<InvasionZone>(NumberOr(settings["invasion"], "zone_radius", 15));
    } else if (!spawn.type.empty() && spawn.type != TYPE_MONSTER) {
        const float range = NumberOr(settings, "boss_range", 10);
        _dangerZone = node.Add<BossDangerZone>(range, NumberOr(settings, "boss_danger_range", range / 2));
    }
}

// ---- how it moves

void MonsterController::Play(PlayerAnimation animation) {
    SetAnimation(animation, _data.hitbox.GetAnimSpeed(animation, _attackSpeed));
}

void MonsterController::ReconcilePosition(Vec2 serverPos, std::string_view state, Vec2 dir) {
    if (_isDead) return;
    _serverDir = dir;
    if (Distance(node.Position(), serverPos) > RECONCILE_SNAP_THRESHOLD) {
        node.SetPosition(serverPos);
        _interp.Reset(serverPos);
        _foothold = serverPos;
    }
    if (!_isStriking) _foothold = serverPos;
    _isStriking = state == "attack";
    _interp.Push(serverPos, std::string(state), dir);
}

void MonsterController::OnFrame() {
    if (_isDead) return;
    if (_isStriking) {
        TakeStand();
    } else {
        Glide();
    }
    StandBehindTarget();
}

// However many surround the player, he sees himself.
void MonsterController::StandBehindTarget() {
    constexpr float StepBack = 0.3f;  // world units; the order is no finer
    const float behind = _currentTarget ? _currentTarget->node.Position().y + StepBack - node.Position().y : 0;
    if (behind > 0 || _isBehindTarget) node.Get<YSorter>()->SetYSortOffset(std::max(behind, 0.0f));
    _isBehindTarget = behind > 0;
}

// It strikes from one place. Shown a little behind, it may not be there yet, and nobody could strike back.
void MonsterController::TakeStand() {
    constexpr float LastSteps = 5;  // units a second
    node.SetPosition(MoveTowards(node.Position(), _foothold, LastSteps * Clock::Delta()));
    Face(_serverDir.x);
    Stand();
}

// It follows its motion softly: after a blow it stands somewhere else than the server has it, and samples that come
// unevenly let the motion itself jerk.
void MonsterController::Glide() {
    if (!_interp.Tick()) return Stand();
    const float seconds = Clock::Delta();
    const Vec2 shown = node.Position();
    const Vec2 next = Lerp(shown, _interp.Position, 1 - std::exp(-seconds / SmoothingSeconds));
    node.SetPosition(MoveTowards(shown, next, FastestGlide * seconds));

    if (_interp.State != "move") return Stand();
    Face(_interp.Dir.x);
    if (_currentAnimation != PlayerAnimation::Move) Play(PlayerAnimation::Move);
}

// A blow or a wince that has begun is seen to its end.
void MonsterController::Stand() {
    const bool isBusy = _currentAnimation == PlayerAnimation::Attack || _currentAnimation == PlayerAnimation::Damaged;
    if (_currentAnimation != PlayerAnimation::Idle && !(isBusy && !UnitRoot().IsOver())) Play(PlayerAnimation::Idle);
}

// ---- how it strikes

void MonsterController::UpdateAttackSpeed(float attackSpeed) {
    SetAttackCycle(Constant::MonsterAttackCycle(attackSpeed));
}

void MonsterController::ApplyAttackStart(Vec2 dir, float attackInterval) {
    if (_isDead) return;
    _isStriking = true;
    _serverDir = dir;
    if (attackInterval > 0) SetAttackCycle(attackInterval);
    Swing(dir);
}

void MonsterController::ApplyAttackStop() { _isStriking = false; }

void MonsterController::PlayAttackOnce(Vec2 dir) {
    if (!_isDead) Swing(dir);
}

void MonsterController::Swing(Vec2 dir) {
    Face(dir.x);
    Play(PlayerAnimation::Attack);
}

// ---- the local player and it

void MonsterController::NotifyPlayerInRange(PlayerBase& player) {
    if (_isDead || player.IsDead()) return;
    Face(player.node.Position().x - node.Position().x);
    if (_currentTarget != &player) NetworkSender::SendMonsterCombatTrigger(_instanceID);
    _currentTarget = player;
    NetworkSender::SendMonsterHitboxContact(_instanceID);
}

void MonsterController::NotifyPlayerExitRange() {
    if (_isDead) return;  // told when it died
    _currentTarget = nullptr;
    NetworkSender::SendMonsterHitboxExit(_instanceID);
}

void MonsterController::RequestTakeDamage(bool) {
    if (_isDead) return;
    if (_currentAnimation == PlayerAnimation::Idle) Play(PlayerAnimation::Damaged);
    NetworkSender::SendMonsterDamageRequest(_instanceID);
}

// ---- its health and its end

void MonsterController::UpdateHealth(float health) {
    _record->health = std::max(health, 0.0f);
    RefreshWorldHealthBar();
    GetOverhead()->ShowBar(_record->health < _record->maxHealth);
}

void MonsterController::Die(float zoneLingerSec) {
    if (_isDead) return;
    NotifyPlayerExitRange();
    _isDead = true;
    if (_invasionZone) _invasionZone->DetachAndLinger(_instanceID, zoneLingerSec);
    if (_dangerZone) Destroy(*_dangerZone);
    _boxCollider->SetEnabled(false);
    GetOverhead()->node.SetActive(false);
    if (const auto sorter = node.Get<YSorter>()) sorter->PinOrder(YSorter::ORDER_MIN);  // nobody fights behind it
    if (!UnitRoot().IsUnseen()) SoundManager::PlaySound("MonsterDeath");
    Play(PlayerAnimation::Death);
    PlayEffect(*node.Parent(), "death", UnitRoot().VisibleBounds().Centre());
    Run(Leave());
}

Task<> MonsterController::Leave() {
    co_await Wait(CorpseSeconds);
    co_await Animate(*this, DEATH_FADE_SEC, [this](float way) { SetOpacity(1 - way); }, {.ease = Ease::Linear});
    Destroy(node);
}
