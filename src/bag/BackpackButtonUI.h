#pragma once
// The buttons of the player's saved sets of equipment: a double tap wears one, a single tap shows the way to change it.
// While the server lets nobody change again yet, a veil lies on them.

#include <array>

#include "engine/Widgets.h"
#include "protocol/Backpacks.h"

class BackpackButtonUI : public Component {
public:
    static constexpr double DoubleClickThreshold = 0.35;  // seconds

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

private:
    struct Set {
        Ref<Button> button;
        Ref<Element> cooldownOverlay;
    };

    void ApplyList();  // as the session knows it
    void HandleClick(int slotIndex);
    void OpenSetting();
    const BackpackDto* Find(int slotIndex) const;

    std::array<Set, 3> _sets;
    Ref<Button> _settingButton;
    int _chosen = 0;  // whose way to change it is shown
    int _clicked = 0;
    double _lastClickTime = -1e9, _cooldownEnd = 0;
};
