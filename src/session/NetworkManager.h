#pragma once
// Holds the player's seat in the world for as long as the scene "Game" stands: joins the room or takes over the one
// that login joined, notices when it falls silent, comes back to the same seat or else by a fresh join, and ends the
// session when nothing helps or the server says so.
//
//     silence of 1.5 s   the shown ping begins to climb
//                 3 s    the loading popup covers the screen, if the connection is known to be broken
//                 6 s    the connection is broken on purpose, so that the room comes back to its seat
//                25 s    the seat is given up, and the room joined afresh
//
// Requests go through NetworkSender, answers come over NetworkEvents; what the server told is in the caches beside
// this file.

#include <functional>
#include <memory>
#include <string>

#include "engine/Singleton.h"
#include "engine/Task.h"
#include "protocol/Fields.h"
#include "session/KeepAlive.h"
#include "ui/LoadingPopup.h"

class MessageTable;
class Room;

class NetworkManager : public MonoSingleton<NetworkManager> {
public:
    // Close codes that the server chooses, beside those of the room protocol.
    static constexpr int CLOSE_ANOTHER_DEVICE = 4011, CLOSE_PAUSE_KICK = 4410, CLOSE_MAINTENANCE = 4503;

    // Joins the chosen server's room. Throws a JoinError.
    static Task<std::shared_ptr<::Room>> JoinRoom(const std::string& accessToken);

    // ---- what the player can ask for

    void LeaveAndReturnToLogin();
    void RequestSwitchMap(const std::string& mapId);

    // Forgets everything that belongs to one login, the state of all features included. Rates of the economy and the
    // server's clock stay.
    static void ClearSessionCaches();

    // ---- the loading screen

    // Whether this map stands on the screen; set by the world. It is asked until it says yes, for at most 8 seconds.
    static inline std::function<bool(const std::string& mapId)> IsMapReady;
    // The loading screen goes: whatever is to be seen must be there now.
    static constinit inline Event<> OnReveal;

    void OnStart() override;
    void OnDestroy() override;

    // ---- used nowhere else

    static std::string URL();
    static std::string NormalizeWsScheme(const std::string& url);
    ::Room* Room() const { return HasRoom() ? _room.get() : nullptr; }  // the live one
    void HandleLoadComplete();                                          // the server has told everything

private:
    // Where the session stands. The server's silence counts only while there is a room.
    enum class Stage : uint8_t {
        Here,       // in the room
        Returning,  // its line broke, and it is on its way back to its seat
        Joining,    // another one is joined, now or soon
        Over,       // the session is given up
    };
    bool HasRoom() const { return _stage <= Stage::Returning; }
    bool IsLive(const ::Room& room) const { return HasRoom() && _room.get() == &room; }

    static constexpr double SHORT_DELAY = 0.5, LONG_DELAY = 5;  // when the seat is known to be gone, and else

    // ---- joining

    static constexpr int MAX_RECONNECT_ATTEMPTS = 5;
    static constexpr int FIRST_AND_RECONNECTS = 1 + MAX_RECONNECT_ATTEMPTS;  // a join that no loss has led to

    void JoinAfresh(double delay, int attempts = MAX_RECONNECT_ATTEMPTS);  // gives up the present room
    Task<> Join(double delay, int attempts);
    static Task<std::shared_ptr<::Room>> TryToJoin();
    void Enter(std::shared_ptr<::Room> room);
    void RegisterRoomHandlers(::Room& room);
    void SendClientCaps();

    Task<> AskForReplayNextFrame();
    void AskForReplay();
    // The new one first: the screen stays covered, and goes on saying that the game comes back.
    void Cover(const char* words) { _cover = std::make_unique<LoadingPopup::Cover>(words); }
    void StartFinishLoading();
    Task<> FinishGameSceneLoading();

    // ---- losing the room and coming back

    void HandleSocketReconnected();
    void HandleDisconnected(int code);

    Task<> PingLoop();
    void SendPing();
    Task<> DisconnectWatchdogLoop();
    void Watch();
    void WatchSilence(double seconds);

    void HandleAppPaused();
    void HandleAppResumed(float secondsAway);

    // ---- leaving

    void HandlePauseKick();
    void HandleAnotherPlayerLoginAccount();
    void HandleMaintenanceKick(const Fields& in);
    void AbandonSession();
    void HardReturnToLogin();
    static Task<> TaskLoadLoginScene();

    void HandleSwitchMapResultRaw(const Fields& in);
    Task<> LeaveForAnotherMap();

    Stage _stage = Stage::Joining;
    std::shared_ptr<::Room> _room;  // the live one, or the last
    KeepAlive _keepAlive;
    double _lastWatch = 0;
    Busy _finishingLoading;
    std::unique_ptr<LoadingPopup::Cover> _cover;  // until the map is seen

    bool _mayHaveTravelled = false;  // another map was asked for, and there is no answer yet
    bool _pauseReported = false;     // the server knows of the present time away
    bool _resumeMayBeLost = false;   // its end was said into a connection that may have been broken already
};
