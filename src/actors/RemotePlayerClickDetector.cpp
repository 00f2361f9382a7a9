/*
 * Remembers the remote player under the finger when a press begins and reports him once it is
 * lifted, unless the joystick was pushed meanwhile.
 */
#include "actors/RemotePlayerClickDetector.h"

#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "actors/RemotePlayer.h"
#include "actors/WorldPress.h"
#include "engine/Canvas.h"
#include "engine/Log.h"

static bool IsSteering() {
    // A push of 0.1 or less still counts as a tap, so a trembling finger does not spoil it.
    constexpr float LeastPush = 0.1f;
    const Player* player = GamePlayerManager::LocalPlayer();
    return player && player->JoystickDirection().Length() > LeastPush;
}

void RemotePlayerClickDetector::OnFrame() {
    if (Pointer::BeganThisFrame()) {
        const Vec2 place = Canvas::ToWorld(Pointer::Position());
        _pressed = IsPointerOverRealUI() ? nullptr : GamePlayerManager::Instance->RemotePlayerAt(place);
    } else if (IsSteering()) {
        _pressed = nullptr;
    }
    if (!_pressed || Pointer::IsHeld()) return;
    // Emptied before the event goes out, so one press reports him at most once.
    const Ref<RemotePlayer> tapped = std::exchange(_pressed, nullptr);
    if (!tapped->IsWorking()) return;  // left while the finger was down
    Log::Info("[ClickDetector] Tap confirmed → open panel for '" + tapped->Username() + "'");
    OnOpenRemotePanel(*tapped);
}
