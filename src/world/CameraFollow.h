#pragma once
// Keeps the local player in the middle of the screen. Switched off, the camera stays where it is put.

#include "engine/Singleton.h"
#include "engine/SmoothDamp.h"

class CameraFollow : public MonoSingleton<CameraFollow> {
public:
    Ref<Node> player;
    Vec2 offset;
    float smoothTime = 0.08f;  // in which it catches up

    void JumpToPlayer();  // who has been put somewhere else

    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

private:
    SoftFollower _view;
    Vec2 _lag;  // behind the player, in whole pixels of the screen
};
