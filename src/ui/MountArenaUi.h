#pragma once
// What the panels of the mount arena and the gardens share beside the controls.

#include "engine/Geometry.h"

namespace MountArenaUi {

constexpr Colour Dormant{255, 158, 51};  // a line that sleeps
constexpr Colour Live{115, 242, 115};    // a countdown that runs

}  // namespace MountArenaUi
