#pragma once
// The servers that the game can be played on, and the one that the player chose. Every address that the game talks to
// follows from that choice.
//
// The directory comes from the network at each start and is not kept; the choice is. Tokens belong to a server:
// choosing another one, or another deployment, drops them.

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/PerLogin.h"
#include "engine/Task.h"
#include "session/EnvironmentConfig.h"

struct GameServerInfo {
    std::string Id, DisplayName, ZoneId;
    std::string AuthApiUrl;  // its account service
    std::string WsUrl;       // its rooms
    bool Maintenance = false;
    int Players = 0, MaxPlayers = 0;

    std::string GatewayBaseUrl() const;  // where its other services are
};

struct ServerZone {
    std::string Id, DisplayName;
    std::vector<GameServerInfo> Servers;
};

class ServerConfig {
public:
    // ---- addresses

    static std::string RootAuthApiUrl() { return Env().RootAuthApiUrl(); }
    static std::string RootWsUrl() { return Env().RootWsUrl(); }
    static std::string AdminApiBaseUrl() { return Env().AdminApiBaseUrl(); }
    static std::string GatewayBaseUrl();  // of the chosen server, else the environment's

    // ---- the directory

    static const std::vector<ServerZone>& Zones() { return _directory->zones; }
    static const ServerZone* FindZone(const std::string& zoneId);
    static void ApplyRemoteZones(std::vector<ServerZone> zones);  // none change nothing

    // Asks for it once, whoever closes meanwhile. Tells whether it came; false at once while another is on its way.
    static void FetchServerList(std::function<void(bool)> onComplete = {});
    static bool IsFetching() { return bool(_directory->fetching); }
    static const std::string& LastFetchError() { return _directory->lastFetchError; }

    // ---- the choice

    // Drops a choice that holds no more: made for another deployment, or of a server that is no longer listed.
    static std::optional<GameServerInfo> SelectedServer();
    static void SetSelectedServer(const std::string& serverId);

    static std::string SelectedServerName();  // in the player's language; empty without a choice

    // As kept on the device, whatever the directory says; empty without a choice.
    static std::string CachedServerId();
    static std::string CachedServerDisplayName();
    static std::string CachedServerZoneId();

    // ---- used nowhere else

    static EnvironmentConfig& Env() { return EnvironmentConfig::Instance(); }
    static std::string ServerListApiUrl() { return Env().ServerListApiUrl(); }
    static const GameServerInfo* FindServer(const std::string& serverId);
    static void ClearSelection();
    static void EnsureEnvMatches();

private:
    struct Directory {
        std::vector<ServerZone> zones;
        std::string lastFetchError;
        Busy fetching;
    };
    static inline PerRun<Directory> _directory;

    static Task<> Fetch(std::function<void(bool)> onComplete);
    static void ClearCredentials();
};
