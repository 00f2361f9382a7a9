#pragma once
// Looks into a pit of the arena instead of after the player.

#include <string>

#include "engine/Node.h"

class MountBattleCamera {
public:
    static constexpr float TRANSITION_SECONDS = 0.35f;

    static const std::string& ActiveView() { return _activeView; }  // a pit's key; empty: it follows the player

    static void Show(Component& runner, std::string_view pitKey);
    static void Restore();  // the camera comes back by itself

private:
    static inline std::string _activeView;
};
