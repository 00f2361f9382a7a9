#pragma once
// A material and how much of it something takes: green when there is enough, red when there is not.

#include <string_view>

#include "engine/Box.h"

struct MaterialCell {
    static constexpr Colour EnoughColor{69, 222, 112}, MissingColor{237, 69, 69};

    static MaterialCell In(Box& box);
    void Show(std::string_view itemType, const std::string& quantity, bool isEnough);

    Ref<Image> icon;
    Ref<::Text> quantity;
};
