#pragma once
// Invites another player, who has no clan, to one's own: a row of that player's panel. Whoever has just left a clan has
// to wait, and the button counts that down.

#include <cstdint>
#include <string>

#include "engine/Node.h"

class Button;

class RemoteContentClanView : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;

    // ---- used nowhere else

    static std::string FormatCountdown(int64_t ms);  // "01:00:02", in whole seconds that have begun

private:
    void Refresh();
    void ApplyLockToButton();

    std::string _username;
    int64_t _lockedUntilMs = 0;
    Ref<Button> _inviteClanBtn;
};
