// How the server walks the local player while the auto-farm runs, and how the player takes over again. Meanwhile
// nothing is told of its moves; it strikes what it is led to like anything else it stands on or touches.

#include "actors/AutoFarmSession.h"
#include "actors/Player.h"
#include "actors/WorldPress.h"
#include "session/KeepAlive.h"
#include "ui/CloseOnOutsideClick.h"
#include "world/FarmTile.h"

void Player::HandleAutoFarmStateChanged() {
    if (AutoFarmSession::Active())
        ResetJoystickInput();
    else
        StopAutoMove();
}

void Player::HandleAutoMove(const AutoMoveMessage& message) {
    if (!AutoFarmSession::Active()) return StopAutoMove();
    if (!_isDead) _autoMove.Apply(message, node.Position(), _playerSpeed);
}

void Player::TickAutoMove(float seconds) {
    if (!AutoFarmSession::InputGraceActive() && AutoInterruptedByPlayer()) return AutoFarmSession::RequestStop();
    node.SetPosition(_autoMove.Follow(node.Position(), seconds, KeepAlive::RttMs));
    _direction = _autoMove.Direction();
    if (IsStandingStill()) {
        TryAutoTouchTile();
    } else {
        ReleaseAutoProbedTile();
        node.SetMirrored(_direction.x >= 0);
    }
    if (_atkCycleActive) return;
    if (IsStandingStill())
        SetAnimation(PlayerAnimation::Idle);
    else
        SetAnimation(PlayerAnimation::Move, Constant::MoveAnimationSpeed(_autoMove.Speed()));
}

// Whoever steers or touches the map wants to play himself; a press on a button, or one that closes the menu, does not
// count.
bool Player::AutoInterruptedByPlayer() const {
    constexpr float LeastPush = 0.01f;
    const bool isOnMap = Pointer::BeganThisFrame() && !IsPointerOverRealUI() && !CloseOnOutsideClick::IsAnyOpen();
    return JoystickDirection().Length() > LeastPush || isOnMap;
}

void Player::StopAutoMove() {
    if (!_autoMove.IsActive()) return;
    ReleaseAutoProbedTile();
    _autoMove.Stop();
    _direction = {};
    ResetMovingTimer();
    _inputWasActive = false;
    if (!_atkCycleActive) SetAnimation(PlayerAnimation::Idle);
}

// ---- what it is led to

// The server stops it beside a tile, now and then a hair's breadth too far away to touch it.
void Player::TryAutoTouchTile() {
    FarmTile* tile = _atkCycleActive ? nullptr : FindTileUnderFeet();
    if (!tile) return;
    SelectTile(tile);
    tile->SetSelected(true);
    _autoProbedTile = tile;
    StartAttackTile(*tile);
}

FarmTile* Player::FindTileUnderFeet() const {
    constexpr float AUTO_TILE_PROBE_MARGIN = 0.05f;
    const Hitbox feet = *TryGetFootprint();
    const Rect area = Rect::Around(node.Position() + feet.offset, feet.size).Grown(AUTO_TILE_PROBE_MARGIN);
    FarmTile* nearest = nullptr;
    float shortest = 0;
    for (const Collider* box : Contacts::Overlapping(area)) {
        FarmTile* tile = box->node.Get<FarmTile>();
        const float distance = Distance(node.Position(), box->Area().Centre());
        if (!tile || (nearest && distance >= shortest)) continue;
        nearest = tile;
        shortest = distance;
    }
    return nearest;
}

void Player::ReleaseAutoProbedTile() {
    if (const Ref<FarmTile> tile = std::exchange(_autoProbedTile, nullptr)) LeaveTile(*tile);
}
