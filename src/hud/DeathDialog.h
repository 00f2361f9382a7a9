#pragma once
// Tells the fallen player who did it, and asks where to go on.

#include "ui/UIPanelBase.h"

class DeathDialog : public UIPanelBase {
public:
    DeathDialog();

    void OnCreate() override;
    void OnBuild() override;

private:
    void Show(const std::string& killerName);
    void Choose(const char* respawnPoint);
    // The server refused, or its answer was lost: the player may choose again.
    void ResetButtons();

    Ref<Text> _killerText;
    Ref<Button> _respawnAtTownButton, _respawnAtClanButton;
};
