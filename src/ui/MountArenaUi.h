#pragma once
// What the panels of the mount arena and the gardens share beside the controls.

#include <string>
#include <string_view>

#include "engine/Geometry.h"

namespace MountArenaUi {

constexpr Colour DarkBody{19, 15, 18}, RowColor{29, 22, 26}, TitleBrown{139, 96, 74};
constexpr Colour Gold{207, 166, 89};  // titles
constexpr Colour PrimaryLabel{180, 149, 60}, SecondaryLabel{185, 139, 34};
constexpr Colour Dormant{255, 158, 51};
constexpr Colour Muted{184, 173, 158};  // hints, rules and empty lists
constexpr Colour Live{115, 242, 115};   // a countdown that runs

// "stat.attackspeed" for "AttackSpeed"; a stat without a name is called by its key.
std::string StatName(std::string_view key);

}  // namespace MountArenaUi
