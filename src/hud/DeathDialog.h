#pragma once
// Tells the fallen player who did it, and asks where to go on.

#include <functional>

#include "ui/UIPanelBase.h"

class DeathDialog : public UIPanelBase {
public:
    DeathDialog() { closeOnOutsideClick = false; }

    void Setup(const std::string& killerName, std::function<void()> onRespawnAtTown,
               std::function<void()> onRespawnAtClan, bool canRespawnAtClan);
    void OfferClan(bool canRespawnAtClan);
    void ResetButtons();  // the player may choose again

    void OnBuild() override;

private:
    void Choose(const std::function<void()>& respawn);

    Ref<Text> _killerText;
    Ref<Button> _respawnAtTownButton, _respawnAtClanButton;
    std::function<void()> _onRespawnAtTown, _onRespawnAtClan;
};
