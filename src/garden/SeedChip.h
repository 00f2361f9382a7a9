#pragma once
// Seeds of one kind: what their herbs are worth, how many they yield, and how many there are.

#include <functional>
#include <vector>

#include "engine/Ref.h"

class Box;
class Button;
class Image;
class Text;

struct OwnedSeed {
    int kind = 0, count = 0;  // the kind as the bag counts it: tier and yield in one
    bool operator==(const OwnedSeed&) const = default;
};
std::vector<OwnedSeed> OwnedSeeds();  // by tier, then by yield

struct SeedChip {
    static constexpr float Width = 144, Height = 160;  // the widest worth has room
    static constexpr float BesideBar = 16;             // between what it is worth and a list's knob

    Ref<Button> button;
    Ref<Box> cell;
    Ref<Image> icon;
    Ref<Text> count, worth;

    static SeedChip In(Box& box);
    void Show(const OwnedSeed& seed);
};
