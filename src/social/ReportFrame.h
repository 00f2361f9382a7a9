#pragma once
// Why a player is reported. What is sent goes on when the frame closes; one report is on its way at a time.

#include <string>

#include "ui/UIPanelBase.h"

struct GatewayError;

class ReportFrame : public UIPanelBase {
public:
    void SetTarget(const std::string& username, const std::string& displayName);  // opens it

    void OnBuild() override;
    void OnEnable() override;

private:
    void AwaitReason();
    void HandleConfirm();
    Task<> Report(std::string username, std::string reason);
    static std::string ResolveErrorText(const GatewayError& error);
    std::string Reason() const;  // without blanks round it
    void ShowMessage(const std::string& text, Colour colour);

    Ref<Input> _reasonInput;
    Ref<Text> _resultText;
    Ref<Button> _confirmButton;
    std::string _targetUsername, _targetDisplayName;
    bool _inFlight = false;
};
