#pragma once
// What the player can do about somebody who annoys: a row of that player's panel.

#include <string>

#include "engine/Node.h"

class Button;

class RemotePlayerModerationView : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;

private:
    void RefreshMuteLabel();

    // Kept, for who annoys may leave while the panel is open.
    std::string _targetUsername, _targetDisplayName;
    Ref<Button> _muteButton, _reportButton;
};
