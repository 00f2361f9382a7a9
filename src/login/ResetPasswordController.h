#pragma once
// A new password for a player who has forgotten the old one, against a code that comes by e-mail.

#include "engine/Widgets.h"
#include "session/AuthApiClient.h"
#include "ui/UIPanelBase.h"

class ResetPasswordController : public UIPanelBase {
public:
    static void OnOpenClicked();  // the panel of this scene; a server must be chosen first
    constinit static inline Event<const std::string&> OnNewPassword;  // it is valid from now on

    void OnCreate() override { Instance = *this; }
    void OnBuild() override;
    void OnEnable() override;

private:
    Task<> GetCode();
    Task<> Reset();
    std::string FaultOfFields(bool needsCode) const;  // a key of the texts
    void ShowMessage(const std::string& text, bool isError);

    static inline Ref<ResetPasswordController> Instance;
    Ref<Input> emailInput, newPasswordInput, verCodeInput;
    Ref<Button> btnGetCode, btnReset;
    Ref<Text> msgText;
    Busy _isResetting;
    bool _codeSent = false;      // and not used yet
    std::string _unansweredFor;  // the password of a try that may have used it
};
