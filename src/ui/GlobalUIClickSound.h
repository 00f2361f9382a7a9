#pragma once
// Every control that is pressed clicks, without any of them knowing.

#include "engine/Element.h"

class GlobalUIClickSound : public Component {
public:
    static constexpr double cooldown = 0.25;  // real seconds: what presses twice clicks once

    void OnFrame() override;

    // ---- used nowhere else

    static bool IsClickable(const Element* pressed);

private:
    double _lastPlayTime = -1;
};
