#pragma once
// Lets the player put the menu button where no thumb lies: anywhere at the left or right edge of the screen, a little
// beyond it. The device remembers the place.

#include <optional>

#include "engine/Pointer.h"

class MenuButtonDragger : public Component, public DragHandler {
public:
    static constexpr float peekOffset = 40.5f;  // how far it lies beyond the edge
    static constexpr float snapDuration = 0.15f;
    static constexpr const char* PrefsSide = "MenuButton_IsOnRight";
    static constexpr const char* PrefsY = "MenuButton_Y";  // of its middle, below that of the screen

    void OnStart() override;
    void OnDragBegin(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
    void OnDragEnd(const Touch& touch) override;

    // ---- used nowhere else

    // At its height, unless told another, and within the screen; returns where that is.
    float SnapToSide(bool right, bool instant, std::optional<float> overrideY = {});

private:
    void PutBack();
};
