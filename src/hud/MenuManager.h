#pragma once
// The menu that slides in from the right edge: a row for each panel that has no button of its own, and the way out of
// the game. A press beside it closes it.

#include "ui/UIPanelBase.h"

class MenuManager : public UIPanelBase {
public:
    static constexpr float slideDuration = 0.3f, buttonFadeDuration = 0.15f;

    MenuManager() { covers = Covers::Nothing; }
    Ref<Element> openMenuButton;  // fades while the menu is open

    void Close() override;  // slides out
    void OnBuild() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void AddRow(const std::string& name, std::function<void()> open);
    void ShowButton(bool shown);
    Task<> SlideIn();
    Task<> SlideOut();

    Ref<Box> _verticalMenu;
    Busy _isAnimating;
};
