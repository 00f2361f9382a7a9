#pragma once
// A code from an event or a friend, and what it brings. The rewards themselves arrive like any other loot.

#include <string>

#include "ui/UIPanelBase.h"

class GiftcodeController : public UIPanelBase {
public:
    static constexpr size_t CODE_MIN_LEN = 4;

    void OnBuild() override;
    void OnEnable() override;

private:
    void HandleConfirm();
    Task<> Redeem(std::string code);
    void RefreshConfirmInteractable();
    std::string Code() const;  // without blanks round it
    void Say(const std::string& text, Colour colour);

    Ref<Input> _codeInput;
    Ref<Button> _confirmButton;
    Ref<Text> _resultText;
    Busy _redeeming;
};
