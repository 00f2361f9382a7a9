#pragma once
// Asks the server whether this version may still play, whenever a scene begins. Until the answer is there, an invisible
// veil takes every touch and key, and tells who touches it to wait; then it goes, or the game stops at a prompt to
// update.

#include "engine/Widgets.h"
#include "ui/LoadingPopup.h"

class AppVersionGate : public Component, public PressHandler {
public:
    static void AddTo(Node& scene);

    bool blockOnNetworkError = false;  // else a server that does not answer would lock everybody out
    std::string adminApiBaseUrl;       // who is asked; empty: the environment's own service

    void OnCreate() override;
    void OnStart() override { Run(RunGate()); }
    void OnEnable() override;
    void OnDisable() override;
    void OnPress(const Touch&) override;

private:
    struct CheckResponse {
        std::string latestVersion, storeUrl;
        bool mustUpdate = false;
    };

    Task<> RunGate();
    void EndWaiting();
    Task<std::optional<CheckResponse>> Request();
    std::string AdminApiBase() const;
    void ShowUpdate(const CheckResponse& answer);
    void RefreshTexts();
    void OnUpdateClicked();

    Ref<Text> messageText;
    Ref<Button> updateButton;
    std::string _latestVersion, _storeUrl;
    bool _isChecking = false;
    std::optional<LoadingPopup::Cover> _cover;  // once somebody has touched the veil
};
