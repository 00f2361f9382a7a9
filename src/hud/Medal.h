#pragma once
// What boards of the best have in common: gold, silver and bronze, and numbers that stay short.

#include "engine/Widgets.h"

struct Medal {
    Ref<Box> frame;
    Ref<Text> sign;

    static Medal In(Box& box);
    void ShowPlace(int place) const;            // 1 to 3
    void ShowSign(const char* iconName) const;  // one of Icons/Inline, for whatever else earns something
};

std::string Shortened(double number);  // "999", "1.5K", "2.0M"
