#pragma once
// The screen's fixed places. Whoever has something to show or to press over the world puts it into its place, which
// knows where it lies and which panels it gives way to:
//
//     HudPlaces::In(HudPlace::QuickBar).node.Add<SubInventoryUI>();
//
// Nothing moves when something else is missing, and the middle of the screen stays free.

#include <array>

#include "engine/Box.h"

class Canvas;

enum class HudPlace : uint8_t {
    // the upper left corner, downwards
    Player,   // face, name, health, and below them the map and the position
    Goals,    // of a newcomer, beside that
    Effects,  // what lasts for a while, in one row
    Bosses,
    // the upper right corner, downwards
    Money,
    Services,  // quests and shop
    KillStreak,
    // the left and right edge, at half height
    CarriedPet,  // above the others, opposite the menu
    WornLeft,
    WornRight,
    // the left thumb, upwards
    Joystick,
    Talk,     // chat, microphone, speaker
    Talkers,  // beside them, upwards
    // the right thumb, upwards
    Bags,
    Loadouts,
    Near,  // two by two, each in its own corner: pet and garden, building and rope
    // the middle, upwards
    QuickBar,
    Progress,  // of what takes time, one at a time

    Count
};

class HudPlaces {
public:
    static void Build(Canvas& hud);
    static Box& In(HudPlace place);  // in a scene that has a HUD

private:
    static inline std::array<Ref<Box>, size_t(HudPlace::Count)> _boxes;
};
