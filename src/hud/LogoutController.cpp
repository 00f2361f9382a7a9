/*
 * Runs a countdown strip whose end is the logout. Enabling notes where the player stands and when
 * the time is up, and each frame compares both with the present. A step aside or a hit closes the
 * panel, so that the logout isn't reached. Other code can skip the wait through the static
 * ExecuteLogout.
 */
#include "hud/LogoutController.h"

#include <cmath>

#include "actors/GamePlayerManager.h"
#include "engine/Scene.h"
#include "engine/Widgets.h"
#include "protocol/Players.h"
#include "session/AuthSession.h"
#include "session/GameManager.h"
#include "session/NetworkManager.h"
#include "ui/CanvasOrder.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

LogoutController::LogoutController() {
    covers = Covers::Nothing;  // the player may see what comes, and walk on
    closeOnOutsideClick = false;
}

void LogoutController::OnBuild() {
    Box& screen = node.Add<Box>(Box::Flow::Screen);
    screen.SetAt(At::Everywhere);
    _strip = screen.Column(
        {.frame = "ui/toast", .padding = Sides(36, 20), .at = At::Top, .width = 720, .name = "logoutPanel"});
    _strip->SetOrder(CanvasOrder::Panels + 1);  // to be seen whatever the player opens meanwhile
    _strip->catches = false;
    _logoutText = _strip->Text({.align = Align::Centre, .name = "countdown"});
}

static Vec2 PlayerPosition() {
    // Without a figure the place is the zero vector. One that appears or vanishes during the
    // countdown is thus measured from zero, and counts as moved if it is more than the tolerance
    // away.
    const Node* player = GamePlayerManager::LocalPlayerTransform();
    return player ? player->Position() : Vec2();
}

void LogoutController::OnEnable() {
    Listen(NetworkEvents::OnPlayerTakenDamage, &LogoutController::OnTakenDamage);
    _positionAtStart = PlayerPosition();
    _leavesAt = Clock::RealTime() + countdownSeconds;
}

void LogoutController::OnFrame() {
    // Asked before the clock, so a step in the very last frame still prevents the logout.
    if (HasPlayerMoved()) return Close();
    // Rounded up: 9.2 seconds left show as 10 and 0.3 as 1, and 0 is not shown but leads on to the
    // logout.
    const int remaining = int(std::ceil(_leavesAt - Clock::RealTime()));
    if (remaining > 0) return ShowCountdown(remaining);
    Close();
    ExecuteLogout();
}

// Below the HUD, or where the HUD was while a window is open.
void LogoutController::ShowCountdown(int remaining) {
    constexpr float BelowHud = 640, AboveWindows = 16;
    _strip->SetMargin({.top = AnyOpen(Covers::WholeHud) ? AboveWindows : BelowHud});
    _logoutText->Set(Literal(L10n::Format("logout.text", remaining)));
}

bool LogoutController::HasPlayerMoved() const {
    constexpr float Tolerance = 0.2f;
    return Distance(PlayerPosition(), _positionAtStart) > Tolerance;
}

void LogoutController::OnTakenDamage(const PlayerTakenDamageMessage& message) {
    // The login name stands in while GameManager has none. With neither, no hit can be matched to
    // the player and the message is dropped.
    const std::string known = GameManager::Username(), local = known.empty() ? AuthSession::Username() : known;
    if (local.empty() || message.username != local) return;
    Close();
    Notify(L10n::Get("logout.hit"));
}

void LogoutController::ExecuteLogout() {
    if (const auto session = NetworkManager::Instance)
        session->LeaveAndReturnToLogin();
    else
        Scenes::Enter("Login");
}
