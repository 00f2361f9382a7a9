#pragma once
// The local player's figure. It walks by itself and tells the server where it is; it strikes whatever it touches or
// stands on, without a button, and asks the server what comes of each blow; it dies and lives again as the server says.
//
// Four files: Player.cpp walks, PlayerAutoMove.cpp lets the server walk it, PlayerAttack.cpp strikes, PlayerLife.cpp
// has health, death, respawn and stun.

#include "actors/AutoMove.h"
#include "actors/PlayerBase.h"

class FarmTile;
class Joystick;

class Player : public PlayerBase {
public:
    static constexpr Hitbox Reach{{0.7f, 0.9f}, {0, 0.3f}};  // on foot, in which it meets others

    Player();

    PlayerObject* PlayerData() override;

    // ---- walking

    void SetJoystick(Joystick& joystick);
    Vec2 JoystickDirection() const;  // of the joystick or the keyboard, at most 1 long
    void LetGoOfJoystick();          // stands still, even if the thumb moves on

    const Strikeable* Target() const { return _target.Get(); }  // whom or what he strikes, tiles aside

    // ---- health

    void UpdateHealth(const ToldHealth& told) override;
    void OnHealthDepleted() override;

    // Has died, by whom: empty where nobody knows. Told again to who may have missed the way back to life.
    constinit static inline Event<const std::string&> OnDied;
    constinit static inline Event<> OnRevived;

    // Can neither walk nor strike. A duration of 0 lasts until it is taken back.
    void SetStunned(bool value, float durationSeconds);

    void OnCreate() override;
    void OnEnable() override;
    void OnStep() override;
    void OnFrame() override;
    void OnDestroy() override;

    void OnHitboxEnter(Collider& other) override;
    void OnHitboxStay(Collider& other) override;
    void OnHitboxExit(Collider* other) override;

    // ---- used nowhere else

    void ResetJoystickInput();
    bool IsAutoMoving() const { return _autoMove.IsActive(); }  // the server walks it, for the auto-farm
    float AutoMoveSpeed() const { return _autoMove.Speed(); }   // units a second
    bool IsStunned() const { return _isStunned; }

    constinit static inline Event<> OnHealthChanged;  // what shows it must look again

private:
    // ---- walking
    void UpdatePlayerInfo();
    void PlaceAt(Vec2 position);  // the camera, too
    void ShowLevelUp();
    void Walk(float seconds);
    void StandStill();
    void ResetMovingTimer();
    bool IsStandingStill() const { return _direction == Vec2(); }

    // ---- walked by the server
    void HandleAutoFarmStateChanged();
    void HandleAutoMove(const AutoMoveMessage& message);
    void TickAutoMove(float seconds);
    bool AutoInterruptedByPlayer() const;
    void TryAutoTouchTile();
    FarmTile* FindTileUnderFeet() const;
    void ReleaseAutoProbedTile();
    void StopAutoMove();

    // ---- striking
    void OnTileStay(Collider& other);
    void OnTileExit(Collider* other);
    void SelectTile(FarmTile* tile);
    void LeaveTile(const FarmTile& tile);
    void StartAttackTile(FarmTile& tile);
    void StartAttackTarget(Strikeable& target);
    void Swing(double start);
    void TurnTo(const Node& target);
    void TickAttackCycle();
    bool IsTargetLost(float seconds);
    bool Strike();
    bool IsInReach(const Strikeable& target, float reach) const;
    bool MayStrike(Strikeable& target, float reach) const;
    bool MaySwingAgain() const;
    void AttackTarget(Strikeable& target, bool isPartialContact);
    bool FarmTileStillValid() const;
    void ForgetTarget();
    void EndAttack();
    bool IsAttackingTile() const { return _atkCycleActive && !_currentFarmTileId.empty(); }
    bool IsAttackingTarget() const { return _atkCycleActive && _currentFarmTileId.empty(); }

    // ---- health, death, stun
    void OnCombatResultReceived(const CombatResultMessage& result);
    void HandleSelfTakenDamage(const PlayerTakenDamageMessage& message);
    void HandlePlayerDeath(const PlayerDeathMessage& message);
    void HandleRespawnResult(const RespawnResultMessage& message);
    void HandleRoomReconnected();
    void DressFromBag();
    Task<> TellDeath(std::string killerName);
    void Die();
    void Revive(Vec2 position);
    void RefreshHealthUI();
    void EndOverdueStun();

    Ref<Joystick> _joyStick;
    Vec2 _direction;                    // where it is going now
    Vec2 _lastNonZeroDirection{0, -1};  // told with "stop"
    float _playerSpeed = 1;             // units a second at full deflection
    bool _isSetSpeedDone = false;       // its speed is known, so it may walk
    bool _inputWasActive = false;       // it walked in the last frame
    float _movingSeconds = 0;           // without a break
    bool _moveStopAttackSent = false;   // in this stretch of walking
    int64_t _moveSampleTimeMs = 0;      // when it last moved
    int _stepsToNextSend = 0;
    std::string _lastLocationId;
    bool _isPlaced = false;
    bool _mayBeUnheard = false;  // it may have walked while the connection was lost
    float _level = 0;
    AutoMove _autoMove;

    Ref<FarmTile> _selectedTile;    // outlined while the player stands still on it
    Ref<FarmTile> _autoProbedTile;  // found by the auto-farm beside the figure, which does not touch it
    Ref<FarmTile> _currentFarmTile;
    std::string _currentFarmTileId;  // tiles are used again for other objects
    Ref<Strikeable> _target;
    bool _atkCycleActive = false;
    double _atkCycleStart = 0;     // game time, as all below
    bool _atkHitFired = false;     // in this swing
    double _contactStartTime = 0;  // with this target
    float _outOfRangeTime = 0;

    bool _isStunned = false;
    double _stunFailsafeUntil = 0;  // 0: none
};
