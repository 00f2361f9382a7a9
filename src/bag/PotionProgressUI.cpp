/*
 * Shows a progress bar from the server's start message until a cancel, a result or the local
 * player's death. The messages only set or clear the state, and OnFrame draws from it.
 */
#include "bag/PotionProgressUI.h"

#include <algorithm>

#include "engine/Clock.h"
#include "hud/HudProgress.h"
#include "protocol/Players.h"
#include "protocol/Potions.h"
#include "session/GameManager.h"
#include "ui/L10n.h"

void PotionProgressUI::OnCreate() {
    Listen(NetworkEvents::OnPotionUseStart, &PotionProgressUI::HandleStart);
    // Nobody drinks two at a time, so the end of one may come without its name.
    const auto stop = [this](const auto& message) {
        // An end that names another potion than the running one is ignored.
        if (_itemId.empty() || message.itemId.empty() || message.itemId == _itemId) Stop();
    };
    Listen(NetworkEvents::OnPotionUseCancel, stop);
    Listen(NetworkEvents::OnPotionUseResult, stop);
    Listen(NetworkEvents::OnPlayerDeath, [this](const PlayerDeathMessage& message) {
        if (GameManager::IsLocalPlayer(message.username)) Stop();
    });
}

void PotionProgressUI::HandleStart(const PotionUseStartMessage& message) {
    constexpr double Shortest = 0.05;
    _itemId = message.itemId;
    _amount = message.amount;
    // 1500 ms become 1.5 s. The lower bound keeps OnFrame from dividing by zero.
    _duration = std::max(message.durationMs / 1000.0, Shortest);
    _startAt = Clock::RealTime();
    _running = true;
}

void PotionProgressUI::OnFrame() {
    constexpr double GraceSeconds = 3;
    if (!_running) return;
    const double elapsed = Clock::RealTime() - _startAt;
    // A potion of 1.5 s is given up after 4.5 s without an end.
    if (elapsed > _duration + GraceSeconds) return Stop();
    HudProgress::Show(HudProgress::Drinking, L10n::Format("ui.potion.using", _amount), float(elapsed / _duration));
}

void PotionProgressUI::Stop() {
    // Lets the several ways to end overlap: only the first hides the bar.
    if (!_running) return;
    _running = false;
    _itemId.clear();
    HudProgress::Hide(HudProgress::Drinking);
}
