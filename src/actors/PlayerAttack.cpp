// How the local player strikes. Every swing takes as long as its attack speed says and lands its blow after 85 % of
// that; then the next one begins, as long as the target is there.

#include "actors/Player.h"
#include "engine/Clock.h"
#include "session/NetworkSender.h"
#include "ui/SoundManager.h"
#include "world/FarmTile.h"

namespace {

constexpr float ATTACK_CONTINUE_RANGE = 2;       // within which a unit keeps the swings going …
constexpr float OUT_OF_RANGE_TOLERANCE = 0.15f;  // … but for so many seconds
constexpr float ATTACK_MAX_HIT_RANGE = 2.5f;
constexpr float MountedReach = 4;  // of a last blow at who slips away
constexpr float FARM_TILE_MAX_REACH = 2.5f;
constexpr float CONTACT_HIT_RATIO = 0.45f;  // of a swing: who leaves after that is struck all the same
constexpr float StalledSeconds = 2;         // the program slept so long that the target may be anywhere

// Null for what cannot be struck at all.
Strikeable* TargetOf(const Collider& collider) {
    const Node& node = collider.node;
    const bool isTarget =
        node.tag == Constant::TAG_MONSTER || node.tag == Constant::TAG_PET || node.tag == Constant::TAG_BUILDING ||
        (node.tag == Constant::TAG_PLAYER && node.layer != Layer::ObstacleCheck && node.layer != Layer::Npc);
    Strikeable* target = isTarget ? node.GetAbove<Strikeable>() : nullptr;
    return target && !target->IsInvulnerable() ? target : nullptr;
}

FarmTile* TileOf(const Collider& collider) {
    return collider.node.tag == Constant::TAG_TILE ? collider.node.Get<FarmTile>() : nullptr;
}

}  // namespace

// ---- tiles below its feet

void Player::SelectTile(FarmTile* tile) {
    if (_selectedTile && _selectedTile != tile) _selectedTile->SetSelected(false);
    _selectedTile = tile;
}

void Player::OnTileStay(Collider& other) {
    FarmTile* tile = _isDead || _isStunned || _atkCycleActive ? nullptr : TileOf(other);
    if (!tile) return;
    SelectTile(tile);
    tile->SetSelected(IsStandingStill());
    if (IsStandingStill()) StartAttackTile(*tile);
}

void Player::OnTileExit(Collider* other) {
    const FarmTile* tile = other ? TileOf(*other) : nullptr;
    if (tile) LeaveTile(*tile);
}

void Player::LeaveTile(const FarmTile& tile) {
    if (_selectedTile == &tile) SelectTile(nullptr);
    if (IsAttackingTile() && _currentFarmTile == &tile) EndAttack();
}

// ---- units and buildings that it touches

void Player::OnHitboxEnter(Collider& other) {
    Strikeable* target = TargetOf(other);
    if (target && !target->IsDead() && !target->CannotAttackPvP()) target->NotifyPlayerInRange(*this);
}

// A unit takes the place of a tile at once, never that of another unit. A great one is touched from so far away that a
// swing would break off at once.
void Player::OnHitboxStay(Collider& other) {
    Strikeable* target = _isStunned || IsAttackingTarget() ? nullptr : TargetOf(other);
    if (!target || (target->IsRooted() && !IsStandingStill())) return;
    if (MayStrike(*target, ATTACK_CONTINUE_RANGE)) StartAttackTarget(*target);
}

void Player::OnHitboxExit(Collider* other) {
    Strikeable* target = other ? TargetOf(*other) : nullptr;
    if (!target) return;
    target->NotifyPlayerExitRange();
    if (!IsAttackingTarget() || _target != target) return;
    if (target->IsLeftAtOnce()) return EndAttack();
    if (_atkHitFired) return;  // near enough, it is struck again

    const bool wasLongEnough = Clock::Time() - _contactStartTime >= CONTACT_HIT_RATIO * _resetAttack;
    const float reach = IsMounted() ? MountedReach : ATTACK_MAX_HIT_RANGE;
    if (wasLongEnough && MayStrike(*target, reach)) AttackTarget(*target, true);
    EndAttack();
}

// ---- a swing

void Player::StartAttackTile(FarmTile& tile) {
    ForgetTarget();
    _currentFarmTile = tile;
    _currentFarmTileId = tile.Id;
    Swing(Clock::Time());
}

void Player::StartAttackTarget(Strikeable& target) {
    SelectTile(nullptr);
    ForgetTarget();
    _target = target;
    _contactStartTime = Clock::Time();
    Swing(Clock::Time());
}

void Player::Swing(double start) {
    _atkCycleActive = true;
    _atkCycleStart = start;
    _atkHitFired = false;
    _outOfRangeTime = 0;
    const Node& target = _target ? _target->node : _currentFarmTile->node;
    if (IsStandingStill()) TurnTo(target);
    SetAnimation(PlayerAnimation::Attack, _attackSpeed);
    NetworkSender::SendAttackBroadcast(_resetAttack);
}

// Others see him look to the side that he last told; a step straight up or down tells of none. In the auto-farm the
// server knows.
void Player::TurnTo(const Node& target) {
    Face(target.Position().x - node.Position().x);
    const float side = node.IsMirrored() ? 1 : -1;
    if (_lastNonZeroDirection.x * side > 0 || _autoMove.IsActive()) return;
    _lastNonZeroDirection = {side, 0};
    NetworkSender::SendPlayerStop(node.Position(), _lastNonZeroDirection);
}

void Player::TickAttackCycle() {
    if (!_atkCycleActive) return;
    if (Clock::RealDelta() > StalledSeconds || IsTargetLost(Clock::Delta())) return EndAttack();

    const double sinceStart = Clock::Time() - _atkCycleStart;
    if (!_atkHitFired && sinceStart >= _atkHitDelay) {
        _atkHitFired = true;
        if (!Strike()) return EndAttack();
    }
    if (!_atkHitFired || sinceStart < _resetAttack) return;
    if (!MaySwingAgain()) return EndAttack();
    // The next swing begins where this one ended, not where a frame happened to fall, so that slow frames cost no
    // blows.
    Swing(_atkCycleStart + _resetAttack);
}

// Who falls before the blow has landed is not worth the rest of the swing.
bool Player::IsTargetLost(float seconds) {
    if (IsAttackingTile()) return false;
    if (!_target || (_target->IsDead() && !_atkHitFired)) return true;
    const bool isAway = !IsInReach(*_target, ATTACK_CONTINUE_RANGE);
    _outOfRangeTime = isAway ? _outOfRangeTime + seconds : 0;
    return _outOfRangeTime > OUT_OF_RANGE_TOLERANCE;
}

// False when there is nothing to strike any more.
bool Player::Strike() {
    if (IsAttackingTile()) {
        if (!FarmTileStillValid()) return false;
        _currentFarmTile->OnHit();
        VfxAnimHit(_currentFarmTile->node);
        NetworkSender::SendAttackTileRequest(_currentFarmTileId);
        return true;
    }
    if (!MayStrike(*_target, ATTACK_MAX_HIT_RANGE)) return false;
    AttackTarget(*_target, false);
    return true;
}

// What is rooted is in reach for as long as it is touched.
bool Player::IsInReach(const Strikeable& target, float reach) const {
    return target.IsRooted() || Distance(node.Position(), target.node.Position()) <= reach;
}

bool Player::MayStrike(Strikeable& target, float reach) const {
    return target.IsWorking() && !target.IsDead() && !target.CannotAttackPvP() && IsInReach(target, reach);
}

bool Player::MaySwingAgain() const {
    if (IsAttackingTile()) return IsStandingStill() && FarmTileStillValid();
    return _target && (!_target->IsRooted() || IsStandingStill()) && MayStrike(*_target, ATTACK_CONTINUE_RANGE);
}

// The blow is seen and heard at once; what it does, the server says.
void Player::AttackTarget(Strikeable& target, bool isPartialContact) {
    static const std::vector<std::string> blows = {"combat1", "combat2", "combat3", "combat4"};
    SoundManager::PlayRandomSound(blows, SoundManager::LoudSfxScale);
    target.ShowHit();
    VfxAnimHit(target.node);
    target.RequestTakeDamage(isPartialContact);
}

bool Player::FarmTileStillValid() const {
    return _currentFarmTile && _currentFarmTile->IsWorking() && _currentFarmTile->Id == _currentFarmTileId &&
           Distance(node.Position(), _currentFarmTile->node.Position()) <= FARM_TILE_MAX_REACH;
}

// ---- its end

void Player::ForgetTarget() {
    _target = nullptr;
    _currentFarmTile = nullptr;
    _currentFarmTileId.clear();
}

void Player::EndAttack() {
    _atkCycleActive = false;
    ForgetTarget();
    // It may be walking already.
    if (CurrentAnimation() == PlayerAnimation::Attack) SetAnimation(PlayerAnimation::Idle);
    NetworkSender::SendStopAttackBroadcast();
}
