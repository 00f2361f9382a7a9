/*
 * Slides the camera over a pit while the following of the player is switched off, and later
 * switches that on again.
 */
#include "mounts/MountBattleCamera.h"

#include "engine/Tween.h"
#include "world/CameraFollow.h"
#include "world/MapConfig.h"

void MountBattleCamera::Show(Component& runner, std::string_view pitKey) {
    // Noted even when there is no camera to move.
    _activeView = pitKey;
    const auto follow = CameraFollow::Instance;
    if (!follow) return;
    // Otherwise the camera would be drawn back to the player during the move.
    follow->SetEnabled(false);
    constexpr Vec2 Above{0, 1.9f};  // for the banner: on a short screen, too, both who wait are seen
    MoveTo(runner, follow->node, MapRegistry::GetArena().ViewCenterOf(pitKey) + Above, TRANSITION_SECONDS,
           {.ease = Ease::InOutSine, .realTime = true});
}

void MountBattleCamera::Restore() {
    _activeView.clear();
    if (const auto follow = CameraFollow::Instance) follow->SetEnabled(true);
}
