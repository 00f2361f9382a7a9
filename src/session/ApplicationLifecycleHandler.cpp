/*
 * Pause and loss of focus both open a time away, and resume or regained focus closes it. The flags
 * in the header tell whether one is open and whether the pause was announced. The session hears of
 * it through OnAppPaused and OnAppResumed.
 */
#include "session/ApplicationLifecycleHandler.h"

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Numbers.h"
#include "protocol/NetworkEvents.h"

void ApplicationLifecycleHandler::OnSingletonAwake() {
    if (Device::IsOpen()) Device::KeepAwake(true);
    Listen(Device::OnPause, [this] { EnterAway(true); });
    Listen(Device::OnResume, [this] { LeaveAway(); });
    Listen(Device::OnFocus, [this](bool hasFocus) {
        if (hasFocus) {
            LeaveAway();
        } else {
            EnterAway(false);
        }
    });
}

void ApplicationLifecycleHandler::EnterAway(bool osPause) {
    // A pause often follows a loss of focus; the time away keeps its first start.
    if (!IsPaused()) {
        // Both clocks are noted because LeaveAway takes the larger difference: 2 s on one and
        // 90000 ms on the other make 90 s.
        _awayRealtime = Clock::NowSeconds();
        _awayUtc = Clock::WallMs();
    }
    (osPause ? _osPaused : _focusLost) = true;
    if (!osPause || _pauseNotified || !ReportsPauseToServer) return;
    _pauseNotified = true;
    Log::Info("[AppLifecycle] App xuống nền — báo server (player_pause).");
    NetworkEvents::OnAppPaused();
}

// The system ends one time away with up to two reports: the first counts.
void ApplicationLifecycleHandler::LeaveAway() {
    if (!IsPaused()) return;
    // Read before the next line clears it, for the log below.
    const bool wasNotified = _pauseNotified;
    // Both flags fall together, so a second report of the return finds nothing open and stops
    // above.
    _osPaused = _focusLost = _pauseNotified = false;
    // Either clock may have stood still, or been set back.
    const double secondsAway =
        std::max({Clock::NowSeconds() - _awayRealtime, double(Clock::WallMs() - _awayUtc) / 1000, 0.0});
    Log::Info(Filled("[AppLifecycle] Quay lại sau {0:F1}s (đã báo pause: {1}).", secondsAway,
                     wasNotified ? "True" : "False"));
    NetworkEvents::OnAppResumed(float(secondsAway));
}
