#pragma once
// The account in the settings: its e-mail address, its password and its end. Each change is confirmed once more: by a
// code from an e-mail, the current password, or the account's name.
//
// A request goes through even if the settings are closed meanwhile; its button stays off until the answer is there. A
// late answer is told, but opens nothing: whoever opens the settings again begins anew.

#include "ui/UIPanelBase.h"

class AccountTab : public Component {
public:
    bool accountInfoFetched = false;  // since the settings were opened

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Request(Task<> task);
    void Reveal(Element& frame);

    // ---- the e-mail address
    void BuildEmail(Box& page);
    Task<> LoadAccountInfo();
    void ApplyEmailStateToUI(const std::string& email, bool verified);
    void OnSendEmailCodeClicked();
    Task<> SendEmailCode(std::string email);
    Task<> SendDeleteCode();
    void OpenCodeFrame(bool removesAddress);
    void OnVerCodeConfirmClicked();
    Task<> ConfirmCode(std::string code, bool removesAddress);

    // ---- the password
    void BuildPassword(Box& page);
    void OnChangePasswordOpenClicked();
    Task<> VerifyCurrentPassword(std::string current);
    void OnChangePasswordConfirmClicked();
    Task<> ChangePassword(std::string current, std::string fresh);
    void CloseChangePassword();

    // ---- the end
    void BuildDeletion(Box& page);
    void OnDeleteAccountOpen();
    void OnDeleteAccountInputChanged();
    void OnDeleteAccountAccept();
    void OnDeleteAccountCancel();
    Task<> DeleteAccount(std::string username);
    void OnDeleteSuccess();
    void ShowDeleteError(const std::string& text);

    int _visit = 0;  // counts how often the tab was opened and closed

    Ref<Element> _addressRow, _verifiedRow, _frameVerCodeEmail;
    Ref<Input> _emailInput, _verCodeInput;
    Ref<Text> _emailVerifiedText;
    Ref<Button> _btnSendEmailCode, _btnDeleteEmail, _btnVerCodeConfirm, _btnVerCodeCancel;
    bool _codeRemovesAddress = false;  // else it adds one

    Ref<Element> _frameChangePassword;
    Ref<Input> _currentPasswordInput, _changePassNewInput, _changePassConfirmInput;
    Ref<Button> _btnChangePassword, _btnChangePassConfirm, _btnChangePassCancel;
    std::string _verifiedCurrentPassword;  // only while the new one is being typed

    Ref<Element> _frameDeleteAccount;
    Ref<Input> _deleteAccountInput;
    Ref<Text> _deleteAccountMsg, _deleteAccountErrorText;
    Ref<Button> _btnDeleteAccount, _btnDeleteAccept, _btnDeleteCancel;
    std::string _expectedUsername;
};
