#pragma once
// Asks before five skins become an outfit, and what that costs. Who can't pay can't agree, until he can.

#include "ui/PanelForOnce.h"

class FeatureCostUI;

class AssembleConfirmDialog : public PanelForOnce {
public:
    static constexpr int AssembleCost = 500;  // green diamonds

    static void Ask(Component& owner, std::function<void()> onConfirm);

    explicit AssembleConfirmDialog(std::function<void()> onConfirm);

    void OnBuild() override;
    void OnEnable() override;

private:
    void RefreshAffordability();

    const std::function<void()> _onConfirm;
    Ref<FeatureCostUI> _cost;
    Ref<Button> _confirmButton;
};
