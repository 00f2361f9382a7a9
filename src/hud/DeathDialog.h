#pragma once
// Tells the fallen player who did it, and asks where to go on.

#include "ui/UIPanelBase.h"

class Button;
class Text;

class DeathDialog : public UIPanelBase {
public:
    DeathDialog();

    // The answers are dropped with their owner. Only who has a clan zone can choose it.
    void Show(Component& owner, const std::string& killerName, std::function<void()> onRespawnAtTown,
              std::function<void()> onRespawnAtClan, bool canRespawnAtClan);
    // The server refused, or the answer was lost: the player may choose again.
    void ResetButtons();

    void OnCreate() override;
    void OnBuild() override;

private:
    void Choose(std::function<void()> respawn);

    Ref<Component> _owner;
    std::function<void()> _onRespawnAtTown, _onRespawnAtClan;
    Ref<Text> _killerText;
    Ref<Button> _respawnAtTownButton, _respawnAtClanButton;
};
