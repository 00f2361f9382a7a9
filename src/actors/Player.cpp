#include "actors/Player.h"

#include "actors/AutoFarmSession.h"
#include "actors/FigureKinds.h"
#include "actors/PlayerHitboxDetector.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Joystick.h"
#include "items/EquipmentManager.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Players.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "ui/LoadingPopup.h"
#include "ui/SoundManager.h"
#include "ui/UIPanelBase.h"
#include "world/CameraFollow.h"
#include "world/MapManager.h"
#include "world/OneShotEffect.h"

constexpr int StepsBetweenMoves = 6;  // 20 messages a second
constexpr float DELTA_TIME_SEND_PLAYER_POSITION = 0.05f;
constexpr float LeastInput = 0.001f;  // squared
// Who walks for as long as this has given up the tile under attack.
constexpr float MOVE_TIME_TO_TRIGGER_ANIMATION = 1 / 12.0f;

Player::Player() : PlayerBase(UnitTemplate::Person()) {}

PlayerObject* Player::PlayerData() { return GameManager::PlayerData(); }

void Player::OnCreate() {
    PlayerBase::OnCreate();
    node.Get<SortingGroup>()->depth = -1;  // in front of whoever stands beside him
    GetOverhead()->SetBarColour(BarColour::Green);
    _playerHitboxDetector = node.AddChild("Hitbox").Add<PlayerHitboxDetector>(Reach);
    Contacts::IgnorePair(*_boxCollider, *_playerHitboxDetector->node.Get<Collider>());
    _boxCollider->asks = true;
    Listen(_boxCollider->OnStay, &Player::OnTileStay);
    Listen(_boxCollider->OnExit, &Player::OnTileExit);
    Face(1);
}

void Player::OnEnable() {
    Listen(NetworkEvents::OnUpdatePosition, [this](Vec2 position) {
        const auto map = MapManager::Instance;
        node.SetPosition(map ? map->ClampPosition(position) : position);
    });
    Listen(NetworkEvents::OnPlayerDataLoaded, &Player::UpdatePlayerInfo);
    Listen(NetworkEvents::OnCombatResult, &Player::OnCombatResultReceived);
    Listen(NetworkEvents::OnPlayerDeath, &Player::HandlePlayerDeath);
    Listen(NetworkEvents::OnRespawnResult, &Player::HandleRespawnResult);
    Listen(NetworkEvents::OnRoomReconnected, &Player::HandleRoomReconnected);
    Listen(NetworkEvents::OnPlayerTakenDamage, &Player::HandleSelfTakenDamage);
    Listen(NetworkEvents::OnAutoMove, &Player::HandleAutoMove);
    Listen(AutoFarmSession::OnStateChanged, &Player::HandleAutoFarmStateChanged);
    Listen(InventoryController::OnInventoryChanged, &Player::DressFromBag);
}

void Player::DressFromBag() {
    std::vector<PlayerItem> items;
    std::vector<PlayerMount> mounts;
    for (const BagEntry& worn : EquipmentManager::Worn()) {
        if (worn.Item()) items.push_back(*worn.Item());
        if (worn.Mount()) mounts.push_back(*worn.Mount());
    }
    WearItems(items);
    RideMounts(mounts);
}

void Player::OnDestroy() { SelectTile(nullptr); }

void Player::OnFrame() {
    TickAttackCycle();
    EndOverdueStun();
    if (_isDead || _isStunned || !_isSetSpeedDone) return;
    if (_autoMove.IsActive())
        TickAutoMove(Clock::Delta());
    else
        Walk(Clock::Delta());
}

// ---- what the server says of it

// "info" comes again after every reconnection. Only a new place moves the figure, or a new life. Who has fallen can't
// say where he lies: after a lost connection the server does.
void Player::UpdatePlayerInfo() {
    if (!PlayerData()) return;  // it said nothing of the player
    const PlayerObject& data = *PlayerData();
    SetLook(FigureKinds::LookOf(data.username));
    RefreshAll();
    if (_atkCycleActive) CharacterAnimator().SetSpeed(_attackSpeed);
    _playerSpeed = Constant::ComputeEffectiveMoveSpeed(data.speed);
    _isSetSpeedDone = true;

    const Vec2 position{data.x, data.y};
    const bool isElsewhere = !data.locationId.empty() && data.locationId != _lastLocationId;
    const bool isUnheard = std::exchange(_mayBeUnheard, false);
    if (!_isPlaced || isElsewhere || (isUnheard && data.health <= 0)) PlaceAt(position);
    if (_isPlaced && data.level > _level) ShowLevelUp();
    _level = data.level;
    _isPlaced = true;
    _lastLocationId = data.locationId;

    if (data.health <= 0) {
        Die();
        OnDied({});
    } else if (_isDead) {
        Revive(position);
    }
    // Who walks on is heard of anyway.
    if (isUnheard && !_isDead && IsStandingStill() && !_autoMove.IsActive() && node.Position() != position)
        NetworkSender::SendPlayerStop(node.Position(), _lastNonZeroDirection);
    RefreshHealthUI();
}

void Player::PlaceAt(Vec2 position) {
    node.SetPosition(position);
    if (const auto camera = CameraFollow::Instance) camera->JumpToPlayer();
}

void Player::ShowLevelUp() {
    SoundManager::PlaySound("LevelUp");
    PlayEffect(node, "level_up", node.Position());
}

// ---- walking

void Player::SetJoystick(Joystick& joystick) { _joyStick = joystick; }

// Keys walk only while the joystick is there: a panel that covers it takes both. Nobody walks blindly.
Vec2 Player::JoystickDirection() const {
    if (LoadingPopup::IsShown()) return {};
    const Vec2 pushed = _joyStick ? _joyStick->Value() : Vec2();
    const bool hearsKeys = pushed == Vec2() && !UIPanelBase::AnyOpen(UIPanelBase::Covers::BagPage);
    return hearsKeys ? Device::HeldDirection() : pushed;
}

void Player::ResetJoystickInput() {
    if (_joyStick) _joyStick->Reset();
    _inputWasActive = false;
    _direction = {};
}

void Player::LetGoOfJoystick() {
    if (_joyStick) _joyStick->LetGo();
}

void Player::Walk(float seconds) {
    const Vec2 pushed = JoystickDirection();
    if (pushed.LengthSquared() <= LeastInput) return StandStill();
    _direction = pushed;
    _inputWasActive = true;
    _lastNonZeroDirection = pushed.Normalized();
    _movingSeconds += seconds;
    node.SetMirrored(pushed.x >= 0);

    const float speed = pushed.Length() * _playerSpeed, step = speed * seconds;
    const Vec2 position = node.Position();
    Vec2 target = position + _lastNonZeroDirection * step;
    if (const auto map = MapManager::Instance) target = map->ClampPosition(target);
    node.SetPosition(MoveTowards(position, target, step));
    _moveSampleTimeMs = Clock::RealMs();

    // Blows at what is rooted end when the player walks away; units are struck on the way.
    if (IsAttackingTarget() && !(_target && _target->IsRooted())) return;
    if (_atkCycleActive) {
        if (_movingSeconds < MOVE_TIME_TO_TRIGGER_ANIMATION) return;
        if (!_moveStopAttackSent) NetworkSender::SendStopAttackBroadcast();
        _moveStopAttackSent = true;
    }
    SetAnimation(PlayerAnimation::Move, Constant::MoveAnimationSpeed(speed));
}

void Player::StandStill() {
    _direction = {};
    ResetMovingTimer();
    // Others see it walk on until they hear of its end, also of one who strikes or is stunned meanwhile.
    if (_inputWasActive) NetworkSender::SendPlayerStop(node.Position(), _lastNonZeroDirection);
    _inputWasActive = false;
    if (!_atkCycleActive) SetAnimation(PlayerAnimation::Idle);
}

void Player::ResetMovingTimer() {
    _movingSeconds = 0;
    _moveStopAttackSent = false;
}

// Steps of a slow frame follow each other at once, but time that was lost altogether is not made up for.
void Player::OnStep() {
    if (_isDead || _autoMove.IsActive() || _direction.LengthSquared() <= LeastInput) {
        _stepsToNextSend = 0;  // the first step of a walk is told at once
        return;
    }
    if (_stepsToNextSend-- > 0) return;
    _stepsToNextSend = StepsBetweenMoves - 1;
    NetworkSender::SendPlayerMoveData(node.Position(), _direction.Normalized(), _direction.Length(),
                                      DELTA_TIME_SEND_PLAYER_POSITION, _moveSampleTimeMs);
}
