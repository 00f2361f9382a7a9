#pragma once
// Tells the fallen player who did it, and asks where to go on.

#include <functional>

#include "ui/UIPanelBase.h"

class DeathDialog : public UIPanelBase {
public:
    DeathDialog() { closeOnOutsideClick = false; }

    void Setup(const std::string& killerName, std::function<void()> onRespawnAtTown,
               std::function<void()> onRespawnAtClan, bool canRespawnAtClan);
    void ResetButtons();  // the player may choose again

    void OnCreate() override;
    void OnBuild() override;
    void OnEnable() override;
    void OnBackKey() override {}  // the fallen must choose

private:
    void AskWhereToRespawn(const std::string& killerName);
    void Choose(const std::function<void()>& respawn);

    Ref<Text> _killerText;
    Ref<Button> _respawnAtTownButton, _respawnAtClanButton;
    std::function<void()> _onRespawnAtTown, _onRespawnAtClan;
};
