#pragma once
// A sparring partner for developers. It stands beside the local player, strikes back for as long as he is in reach, and
// never dies. No server knows of it: this is the one fight that is decided here.

#include "actors/PlayerBase.h"
#include "actors/TestNpcRandomizer.h"

class TestNpcController : public PlayerBase {
public:
    TestNpcController() : PlayerBase(UnitTemplate::Person()) {}

    void Initialize(const TestNpcRoll& roll);

    void NotifyPlayerInRange(PlayerBase& player) override;
    void NotifyPlayerExitRange() override;
    bool IsLeftAtOnce() const override { return true; }
    void RequestTakeDamage(bool isPartialContact) override;
    void OnHealthDepleted() override;

    void OnFrame() override;

private:
    void ExecuteAttack();

    Ref<PlayerBase> _currentTarget;
    double _nextAttack = 0;  // game time
};

class TestNpcSpawner {
public:
    static void ToggleNpc();  // there is one, or none

private:
    static void SpawnNpc(PlayerBase& player);
    static inline Ref<TestNpcController> _activeNpc;
};
