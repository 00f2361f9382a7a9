#pragma once
// Large numbers where there is little room: "999", "1.5K", "2.0M".

#include "engine/Numbers.h"

inline std::string Shortened(double number) {
    if (number >= 1e6) return Fixed(number / 1e6, 1) + "M";
    if (number >= 1e3) return Fixed(number / 1e3, 1) + "K";
    return Fixed(number, 0);
}
