#pragma once
// The button for catching wild pets: it throws a rope at a weakened one, and feeds the one that the player holds. Who
// has ropes sees it faintly before there is anything to catch.

#include "engine/Box.h"

class Image;

class WildRopeActionButton : public Component {
public:
    static constexpr float ROPE_THROW_RANGE = 5;
    static constexpr float CATCH_HP_PERCENT = 30;  // of its health, at most

    void OnCreate() override;
    void OnFrame() override;

private:
    void Refresh();
    void HandleClick();

    Ref<Button> _button;
    Ref<Image> _icon;
    Ref<Text> _quantity;
    double _nextRefreshAt = 0;
};
