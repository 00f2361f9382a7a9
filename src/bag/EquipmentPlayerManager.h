#pragma once
// What the player wears, at both edges of the screen: three pieces on each side, and a handle that slides them out of
// sight. A double tap takes a piece off.

#include <array>

#include "bag/UIInventoryItem.h"
#include "engine/Tween.h"

class EquipmentPlayerManager : public Component {
public:
    static constexpr float transitionTime = 0.5f;

    void OnCreate() override;
    void OnEnable() override;
    void OnLateFrame() override;

    // ---- used nowhere else

    void TogglePanels();

private:
    struct Slot {
        Ref<UIInventoryItem> cell;
        Ref<Image> emptyIcon;
    };

    Slot AddSlot(Box& column, const char* type);
    void Redraw();

    std::array<Slot, 6> _slots;
    Ref<Button> _slidePanelBtn;
    Ref<Image> _slideIcon;
    bool _isVisible = true, _isStale = false;
};
