#pragma once
// A line of the shop: a picture, what it is, and a green button with the price.

#include "engine/Widgets.h"

struct ShopRow {
    struct Sizes {
        float cell, picture, button;
    };

    Ref<Image> icon;
    Ref<Text> title, about;
    Ref<Button> buyButton;
    Ref<Text> price;  // markup

    static ShopRow In(Box& list, Sizes sizes);
};
