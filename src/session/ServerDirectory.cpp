// How ServerConfig gets the list of servers.

#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/Loop.h"
#include "engine/Numbers.h"
#include "protocol/Fields.h"
#include "session/ServerConfig.h"

namespace {

// One server as the list's JSON gives it. Read names each key beside the field it fills; ZoneOf
// turns the record into a GameServerInfo.
struct ServerData {
    std::string id, name;
    int players = 0, maxPlayers = 0;
    bool maintenance = false;
    std::string gatewayUrl, gameUrl;

    void Read(const Fields& in) {
        in("id", id)("name", name)("players", players)("maxPlayers", maxPlayers)("maintenance", maintenance);
        in("gatewayUrl", gatewayUrl)("gameUrl", gameUrl);
    }
};

struct RegionData {
    std::string id, name;
    std::vector<ServerData> servers;

    void Read(const Fields& in) { in("id", id)("name", name)("servers", servers); }
};

// Builds the zone in the answer's order. Each server takes its ZoneId from the region around it,
// and SetSelectedServer later stores that with the choice.
ServerZone ZoneOf(const RegionData& region) {
    ServerZone zone{region.id, region.name, {}};
    for (const ServerData& server : region.servers) {
        // AuthApiUrl is derived from the gateway, so a server without one is left out while the
        // rest of its region stays. A region whose servers all drop out still yields a zone, with
        // an empty list.
        if (server.gatewayUrl.empty()) {
            Log::Warning("[ServerConfig] Server '" + server.id + "' has no address — skipped.");
            continue;
        }
        // It may be listed by its socket's address.
        std::string gateway = Http::WithScheme(server.gatewayUrl, "ws", "http");
        while (gateway.ends_with('/')) gateway.pop_back();
        // With the trailing slashes gone, "host//" has become "host" and now gives "host/auth",
        // from which GameServerInfo::GatewayBaseUrl cuts "/auth" off again.
        zone.Servers.push_back({.Id = server.id,
                                .DisplayName = server.name,
                                .ZoneId = region.id,
                                .AuthApiUrl = gateway + "/auth",
                                .WsUrl = server.gameUrl,
                                .Maintenance = server.maintenance,
                                .Players = server.players,
                                .MaxPlayers = server.maxPlayers});
    }
    return zone;
}

const char* NameOf(HttpResponse::Outcome outcome) {
    switch (outcome) {
        case HttpResponse::Outcome::Success: return "Success";
        case HttpResponse::Outcome::ConnectionError: return "ConnectionError";
        case HttpResponse::Outcome::ProtocolError: return "ProtocolError";
        case HttpResponse::Outcome::DataError: return "DataProcessingError";
    }
    return "";
}

// An empty answer holds none. Throws when it is no directory.
std::vector<ServerZone> ZonesIn(const std::string& body) {
    std::vector<ServerZone> zones;
    // No zones and no exception: TakeOver reports success, and ApplyRemoteZones keeps the former
    // list.
    if (body.empty()) return zones;
    const Value answer = Json::Read(body);
    if (!answer.IsMap()) throw BadValue("this is no record");
    for (const RegionData& region : Fields::Records<RegionData>(answer["regions"])) zones.push_back(ZoneOf(region));
    return zones;
}

// Takes the answer's list over. What is wrong with it comes back, and nothing when all is well.
std::string TakeOver(const HttpResponse& response) {
    if (!response.IsSuccess()) {
        Log::Warning("[ServerConfig] Fetch failed: " + response.error);
        return response.error;
    }
    try {
        // The whole answer is read before anything is replaced, so one that throws midway leaves
        // the current directory as it was and only its error text goes back.
        auto zones = ZonesIn(response.body);
        size_t servers = 0;
        for (const ServerZone& zone : zones) servers += zone.Servers.size();
        if (!zones.empty())
            Log::Info(Filled("[ServerConfig] Fetched {0} regions, {1} servers from API", zones.size(), servers));
        ServerConfig::ApplyRemoteZones(std::move(zones));
        return {};
    } catch (const std::exception& unreadable) {
        Log::Warning(std::string("[ServerConfig] Parse error: ") + unreadable.what());
        return unreadable.what();
    }
}

}  // namespace

void ServerConfig::FetchServerList(std::function<void(bool)> onComplete) {
    // The refused caller is answered before this returns, and is not called again when the running
    // fetch ends.
    if (IsFetching()) {
        Log::Info("[ServerConfig] Fetch already in progress — skipping");
        if (onComplete) onComplete(false);
        return;
    }
    Loop::RunForApp(Fetch(std::move(onComplete)));
}

Task<> ServerConfig::Fetch(std::function<void(bool)> onComplete) {
    constexpr double LongestWait = 5;
    const std::string url = ServerListApiUrl();
    {
        // Held until the block closes, through the co_await, so IsFetching is true for the whole
        // request and a second one is turned away.
        const auto hold = _directory->fetching.Take();
        _directory->lastFetchError.clear();
        Log::Info("[ServerConfig] Fetching server list from: " + url);
        const HttpResponse response = co_await Http::Get(url, {}, LongestWait);
        Log::Info(Filled("[ServerConfig] Fetch result: {0}, code: {1}, error: {2}", NameOf(response.outcome),
                         response.status, response.error));
        _directory->lastFetchError = TakeOver(response);
    }
    // Runs after the block has released the hold, so the callback may call FetchServerList again
    // at once. Success means that TakeOver returned an empty error text.
    if (onComplete) onComplete(LastFetchError().empty());
}
