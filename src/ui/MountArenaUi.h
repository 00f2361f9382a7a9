#pragma once
// What the panels of mounts and gardens share beside the controls.

#include <string>
#include <string_view>

namespace MountArenaUi {

// "stat.attackspeed" for "AttackSpeed"; a stat without a name is called by its key.
std::string StatName(std::string_view key);

}  // namespace MountArenaUi
