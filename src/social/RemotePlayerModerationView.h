#pragma once
// What the player can do about somebody who annoys: a row of that player's panel.

#include "engine/Node.h"

class Button;

class RemotePlayerModerationView : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;

private:
    std::string TargetUsername() const;
    void RefreshMuteLabel();

    Ref<Button> _muteButton;
};
