#pragma once
// Turns what the system does to the program into times away, which the session tells the server of.

#include "engine/Singleton.h"

class ApplicationLifecycleHandler : public PersistentSingleton<ApplicationLifecycleHandler> {
public:
    // Losing the focus is being away too, but only a phone's pause is reported: there the connection will fall silent.
#if defined(__ANDROID__) || (defined(__APPLE__) && TARGET_OS_IPHONE)
    static inline bool ReportsPauseToServer = true;
#else
    static inline bool ReportsPauseToServer = false;
#endif

    bool IsPaused() const { return _osPaused || _focusLost; }

protected:
    void OnSingletonAwake() override;

private:
    void EnterAway(bool osPause);
    void LeaveAway();

    bool _osPaused = false, _focusLost = false, _pauseNotified = false;
    double _awayRealtime = 0;
    int64_t _awayUtc = 0;
};
