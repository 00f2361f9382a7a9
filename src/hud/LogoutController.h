#pragma once
// Leaving the game takes ten seconds, in which the player must neither move nor be hit: nobody escapes a fight by
// logging out.

#include "ui/UIPanelBase.h"

struct PlayerTakenDamageMessage;

class LogoutController : public UIPanelBase {
public:
    static constexpr int countdownSeconds = 10;

    LogoutController();

    void OnBuild() override;
    void OnEnable() override;
    void OnFrame() override;

    static void ExecuteLogout();  // at once

private:
    void ShowCountdown(int remaining);
    bool HasPlayerMoved() const;
    void OnTakenDamage(const PlayerTakenDamageMessage& message);

    Ref<Box> _strip;
    Ref<Text> _logoutText;
    Vec2 _positionAtStart;
    double _leavesAt = 0;  // real time
};
