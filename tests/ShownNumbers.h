#pragma once
// The numbers that float over a node and all below it: "-7 +2".

#include <string>

#include "actors/DamagePopup.h"
#include "engine/Loop.h"
#include "engine/Text.h"

inline std::string ShownNumbers(const Node& at = Loop::Root()) {
    std::string numbers;
    const auto add = [&](DamagePopup& popup) {
        numbers += (numbers.empty() ? "" : " ") + popup.node.GetBelow<Text>()->ShownText();
    };
    at.Each<DamagePopup>(add, true);
    return numbers;
}
