#pragma once
// The sign of a place on boards of the best: gold, silver and bronze.

#include "engine/Widgets.h"

struct Medal {
    Ref<Box> frame;
    Ref<Text> sign;

    static Medal In(Box& box);
    void ShowPlace(int place) const;            // 1 to 3
    void ShowSign(const char* iconName) const;  // one of Icons/Inline, for whatever else earns something
};
