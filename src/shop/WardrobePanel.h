#pragma once
// The player's skins, and the outfits that are made of them. Above both stand the avatar and the green diamonds, which
// change here.

#include "ui/UIPanelBase.h"

class SkinInventoryController;

class WardrobePanel : public UIPanelBase {
public:
    void OnBuild() override;
    void OnEnable() override;

private:
    void UpdateBalance();

    Ref<Tabs> _tabs;
    Ref<Text> _balance;
    Ref<SkinInventoryController> _skins;
};
