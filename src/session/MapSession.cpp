/*
 * Fetches the list of maps from the gateway and keeps it, with the current map's id, in one record
 * for each login. A fetched answer is checked first, then stored through Apply, which tells the
 * listeners. SetCurrentMap changes only the id and raises no event.
 */
#include "session/MapSession.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Utf8.h"
#include "engine/Value.h"
#include "session/AuthSession.h"
#include "session/ServerConfig.h"

void MapSession::Apply(MapsResponse answer) {
    *_answer = std::move(answer);
    // Raised after the record is replaced, so listeners already read the new maps.
    OnMapsLoaded();
}

void MapSession::SetCurrentMap(const std::string& mapId) {
    if (!mapId.empty()) _answer->currentMapId = mapId;
}

const MapInfoDto* MapSession::GetMap(const std::string& mapId) {
    const auto& maps = Maps();
    const auto found = std::ranges::find_if(maps, [&](auto& map) { return Utf8::EqualsIgnoringCase(map.id, mapId); });
    // The pointer leads into the stored list: don't keep it past the next Apply or Clear.
    return mapId.empty() || found == maps.end() ? nullptr : &*found;
}

Task<std::optional<MapsResponse>> MapApiClient::FetchMaps() {
    constexpr double LongestWait = 12;
    HttpHeaders headers;
    AuthSession::AddAuthHeader(headers);
    const HttpResponse response =
        co_await Http::Get(ServerConfig::GatewayBaseUrl() + "/api/maps", headers, LongestWait);
    if (!response.IsSuccess()) {
        Log::Error("[MapApiClient] GET /api/maps failed: " + response.error);
        co_return std::nullopt;
    }
    try {
        MapsResponse answer;
        if (!response.body.empty()) answer.Read(Fields(Json::Read(response.body)));
        // An empty body ends here too, since nothing was read into the answer. The stored maps
        // then stay as they were.
        if (answer.maps.empty() || answer.currentMapId.empty()) {
            Log::Error("[MapApiClient] /api/maps trả dữ liệu rỗng/thiếu: " + response.body);
            co_return std::nullopt;
        }
        MapSession::Apply(answer);
        co_return answer;
    } catch (const std::exception& error) {
        Log::Error(std::string("[MapApiClient] JSON parse error: ") + error.what() + "\nJSON: " + response.body);
        co_return std::nullopt;
    }
}
