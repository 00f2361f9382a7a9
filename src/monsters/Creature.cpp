#include "monsters/Creature.h"

#include "engine/Clock.h"
#include "engine/Tween.h"
#include "ui/YSorter.h"
#include "world/MapManager.h"

namespace {

constexpr float RECONCILE_SNAP_THRESHOLD = 5;  // units: a way so long is no walk
constexpr float SmoothingSeconds = 0.05f;
constexpr float FastestGlide = 12;  // units a second
constexpr float DEATH_FADE_SEC = 1.2f;

}  // namespace

void Creature::Play(PlayerAnimation animation) { SetAnimation(animation, _pace.GetAnimSpeed(animation, _attackSpeed)); }

// ---- where it is

void Creature::PutAt(Vec2 position) {
    node.SetPosition(position);
    _interp.Reset(position);
    _foothold = position;
}

void Creature::SnapToIfFar(Vec2 position) {
    if (Distance(node.Position(), position) > RECONCILE_SNAP_THRESHOLD) PutAt(position);
}

void Creature::ReconcilePosition(Vec2 serverPos, std::string_view state, Vec2 dir) {
    if (_isDead) return;
    _serverDir = dir;
    SnapToIfFar(serverPos);
    const bool isAttack = state == "attack";
    if (!isAttack || !_hasFoothold) _foothold = serverPos;
    _isStriking = _hasFoothold = isAttack;
    _interp.Push(serverPos, std::string(state), dir);
}

void Creature::OnFrame() {
    if (_isDead) return;
    if (_isStriking) {
        TakeStand();
    } else {
        Glide();
    }
}

// It strikes from one place. Shown a little behind, it may not be there yet, and nobody could strike back.
void Creature::TakeStand() {
    constexpr float LastSteps = 5;  // units a second
    node.SetPosition(MoveTowards(node.Position(), _foothold, LastSteps * Clock::Delta()));
    Face(_serverDir.x);
    Stand();
}

// It follows its motion softly: after a blow it stands somewhere else than the server has it, and samples that come
// unevenly let the motion itself jerk.
void Creature::Glide() {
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
void Creature::Stand() {
    const bool isBusy = _currentAnimation == PlayerAnimation::Attack || _currentAnimation == PlayerAnimation::Damaged;
    if (_currentAnimation != PlayerAnimation::Idle && !(isBusy && !UnitRoot().IsOver())) Play(PlayerAnimation::Idle);
}

void Creature::Wince() {
    if (_currentAnimation == PlayerAnimation::Idle) Play(PlayerAnimation::Damaged);
}

// ---- how it strikes

void Creature::UpdateAttackSpeed(float attackSpeed) { SetAttackCycle(Constant::MonsterAttackCycle(attackSpeed)); }

void Creature::ApplyAttackStart(Vec2 dir, float attackInterval) {
    if (_isDead) return;
    _isStriking = true;
    _serverDir = dir;
    if (attackInterval > 0) SetAttackCycle(attackInterval);
    Swing(dir);
}

void Creature::ApplyAttackStop() { _isStriking = _hasFoothold = false; }

// The blow lands now, its number rises: there is no time left to draw back.
void Creature::PlayAttackOnce(Vec2 dir) {
    if (_isDead) return;
    Swing(dir);
    UnitRoot().SkipPose();
}

void Creature::Swing(Vec2 dir) {
    Face(dir.x);
    Play(PlayerAnimation::Attack);
}

// ---- its end

void Creature::Fall(double seconds) {
    _isDead = true;
    _boxCollider->SetEnabled(false);
    GetOverhead()->node.SetActive(false);
    node.Get<YSorter>()->PinOrder(YSorter::ORDER_MIN);  // nobody fights behind it
    Play(PlayerAnimation::Death);
    Listen(MapManager::OnMapChanged, [this] { Destroy(node); });  // whoever travels leaves it behind
    Run(LeaveCorpse(seconds));
}

Task<> Creature::LeaveCorpse(double seconds) {
    co_await Wait(seconds - DEATH_FADE_SEC);
    co_await Animate(*this, DEATH_FADE_SEC, [this](float way) { SetOpacity(1 - way); }, {.ease = Ease::Linear});
    Destroy(node);
}
