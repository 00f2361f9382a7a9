#pragma once
// How the game sounds and in which language it speaks, and the player's account. The choice is kept on the device and
// on the server, which brings it back at the next login; how loud voices are is the device's alone, and heard at once.

#include "ui/UIPanelBase.h"

class AccountTab;

class SettingController : public UIPanelBase {
public:
    void OnBuild() override;
    void OnEnable() override;

private:
    void BuildGeneralTab(Box& tab);
    void ShowSettings();
    void OnSaveClicked();

    Ref<AccountTab> _account;
    Ref<Tabs> _tabs, _language;
    Ref<Slider> _sliderSound, _sliderMusic, _sliderVoice;
};
