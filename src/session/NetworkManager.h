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
#include <set>
#include <string>

#include "engine/Singleton.h"
#include "engine/Task.h"
#include "protocol/Fields.h"
#include "session/KeepAlive.h"

class MessageTable;
class Room;

class NetworkManager : public MonoSingleton<NetworkManager> {
public:
    // Close codes that the server chooses, beside those of the room protocol.
    static constexpr int CLOSE_ANOTHER_DEVICE = 4011, CLOSE_PAUSE_KICK = 4410, CLOSE_MAINTENANCE = 4503;

    // Joins the chosen server's room. Throws a JoinError.
    static Task<std::shared_ptr<Room>> JoinRoom(const std::string& accessToken);
    static std::string URL();
    static std::string NormalizeWsScheme(const std::string& url);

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

    void HandleLoadComplete();  // the server has told everything

    void OnStart() override;
    void OnDestroy() override;

private:
    // ---- joining

    void ConnectToRoom();
    Task<> Join(int generation);
    void AdoptRoom(std::shared_ptr<Room> room);
    Task<> ReplayCachedDataNextFrame();
    void AskForReplay();
    void HoldRoom(std::shared_ptr<Room> room);
    void RegisterRoomHandlers(Room& room);
    void SendClientCaps();
    void StartFinishLoading();
    Task<> FinishGameSceneLoading();

    // ---- losing the room and coming back

    bool IsLiveRoom(const Room& room) const;
    void RetireRoom(const std::shared_ptr<Room>& room);
    void HandleSocketDropped();
    void HandleSocketReconnected();
    void HandleDisconnected(int code);
    void AttemptReconnect();
    void ScheduleFreshJoin(double delay);
    void ScheduleConnectToRoom(double delay);
    void GiveUpSeatAndRejoin();

    Task<> PingLoop();
    void SendPing();
    Task<> DisconnectWatchdogLoop();
    void Watch();
    void GiveUpLateJoin();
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

    std::shared_ptr<Room> _room;  // the live one, or the last
    // Rooms that were given up. They may still report something, which must not touch the session.
    std::set<std::weak_ptr<Room>, std::owner_less<>> _retiredRooms;
    KeepAlive _keepAlive;

    bool _canConnect = true;           // false once the session is abandoned
    bool _preloadedFromLogin = false;  // the room comes from login, and its replay is not through
    bool _switchingMap = false;        // the room is being left for another map
    bool _mayHaveTravelled = false;    // another map was asked for, and there is no answer yet

    bool _connecting = false;  // a join is on its way
    int _connectGen = 0;       // its number: a join that ends under another is too late
    double _connectStarted = 0;
    bool _isReconnecting = false;  // a fresh join is planned or on its way
    int _reconnectAttempts = 0;

    bool _socketDropped = false;    // the room is on its way back to its seat
    bool _dropPopupShown = false;   // since then
    bool _pauseReported = false;    // the server knows of the present time away
    bool _resumeMayBeLost = false;  // its end was said into a connection that may have been broken already
    double _lastWatch = 0;
    Busy _finishingLoading;
};
