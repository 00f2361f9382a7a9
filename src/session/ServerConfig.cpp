/*
 * Keeps the player's chosen server in Preferences and turns it into addresses, taken from the
 * directory when it is loaded and from the environment's naming otherwise. SetSelectedServer
 * writes id, name, zone and environment together; SelectedServer checks the environment first,
 * then the directory, and erases a choice that fits neither. Reading the choice can therefore
 * write to Preferences and end the login, while the Cached getters only read.
 */
#include "session/ServerConfig.h"

#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/Utf8.h"
#include "session/AuthSession.h"
#include "ui/Names.h"
#include "ui/SecureTokenStorage.h"

static constexpr const char* KEY_SERVER_ID = "network.selectedServerId";
static constexpr const char* KEY_SERVER_DISPLAY = "network.selectedServerDisplay";
static constexpr const char* KEY_SERVER_ZONE = "network.selectedServerZone";
static constexpr const char* KEY_SERVER_ENV = "network.selectedServerEnv";

std::string GameServerInfo::GatewayBaseUrl() const {
    constexpr std::string_view Accounts = "/auth";
    if (AuthApiUrl.size() < Accounts.size()) return AuthApiUrl;
    const size_t root = AuthApiUrl.size() - Accounts.size();
    // Compared without regard to case, so "host/Auth" (9 characters, root 4) gives "host". An
    // address without that ending is returned whole.
    return Utf8::EqualsIgnoringCase(AuthApiUrl.substr(root), Accounts) ? AuthApiUrl.substr(0, root) : AuthApiUrl;
}

std::string ServerConfig::GatewayBaseUrl() {
    const auto server = SelectedServer();
    return server ? server->GatewayBaseUrl() : Env().RootGatewayUrl();
}

// ---- the directory

const GameServerInfo* ServerConfig::FindServer(const std::string& serverId) {
    if (serverId.empty()) return nullptr;
    // The pointer leads into the directory itself and dies when ApplyRemoteZones replaces the
    // list, so it must not be kept. SelectedServer hands out a copy instead.
    for (const ServerZone& zone : Zones())
        for (const GameServerInfo& server : zone.Servers)
            if (server.Id == serverId) return &server;
    return nullptr;
}

const ServerZone* ServerConfig::FindZone(const std::string& zoneId) {
    for (const ServerZone& zone : Zones())
        if (zone.Id == zoneId) return &zone;
    return nullptr;
}

void ServerConfig::ApplyRemoteZones(std::vector<ServerZone> zones) {
    if (!zones.empty()) _directory->zones = std::move(zones);
}

// ---- the choice

std::string ServerConfig::CachedServerId() { return Preferences::GetText(KEY_SERVER_ID); }
std::string ServerConfig::CachedServerDisplayName() { return Preferences::GetText(KEY_SERVER_DISPLAY); }
std::string ServerConfig::CachedServerZoneId() { return Preferences::GetText(KEY_SERVER_ZONE); }

std::optional<GameServerInfo> ServerConfig::SelectedServer() {
    EnsureEnvMatches();
    if (!Preferences::Has(KEY_SERVER_ID)) return std::nullopt;
    const std::string id = CachedServerId();
    if (const GameServerInfo* listed = FindServer(id)) return *listed;
    // An id can be judged stale only against a loaded directory. While the list is empty, as at
    // each start, the choice is kept and its addresses are built below.
    if (!Zones().empty()) {
        Log::Warning("[ServerConfig] Persisted server '" + id + "' not in registry — clearing.");
        ClearSelection();
        return std::nullopt;
    }
    // The directory is not there yet: its addresses follow from its name.
    constexpr int UsualMaxPlayers = 1000;
    return GameServerInfo{.Id = id,
                          .DisplayName = Preferences::GetText(KEY_SERVER_DISPLAY, id),
                          .ZoneId = CachedServerZoneId(),
                          .AuthApiUrl = Env().AuthApiUrlFor(id),
                          .WsUrl = Env().WsUrlFor(id),
                          .MaxPlayers = UsualMaxPlayers};
}

std::string ServerConfig::SelectedServerName() {
    const auto server = SelectedServer();
    return Names::Given("server", server ? server->DisplayName : CachedServerDisplayName());
}

void ServerConfig::SetSelectedServer(const std::string& serverId) {
    if (serverId.empty()) return;
    const GameServerInfo* server = FindServer(serverId);
    if (!server) {
        Log::Warning("[ServerConfig] Tried to select unknown server '" + serverId + "' — ignored.");
        return;
    }
    // Read before the writes below replace it; afterwards a change of server could no longer be
    // told from choosing the same one again.
    const std::string previous = CachedServerId();
    Preferences::SetText(KEY_SERVER_ID, server->Id);
    Preferences::SetText(KEY_SERVER_DISPLAY, server->DisplayName);
    Preferences::SetText(KEY_SERVER_ZONE, server->ZoneId);
    // EnsureEnvMatches compares this with the running build's key; with a stale one the next
    // SelectedServer would drop the choice.
    Preferences::SetText(KEY_SERVER_ENV, Env().EnvKey());
    Preferences::Save();
    Log::Info("[ServerConfig] Server selection saved: " + serverId + " (" + server->DisplayName +
              ") zone=" + server->ZoneId);
    if (previous.empty() || previous == serverId) return;
    ClearCredentials();
    Log::Info("[ServerConfig] Shard changed " + previous + " → " + serverId + "; cleared cached tokens.");
}

void ServerConfig::ClearSelection() {
    for (const char* key : {KEY_SERVER_ID, KEY_SERVER_DISPLAY, KEY_SERVER_ZONE, KEY_SERVER_ENV})
        Preferences::Delete(key);
    Preferences::Save();
}

void ServerConfig::EnsureEnvMatches() {
    if (!Preferences::Has(KEY_SERVER_ID)) return;
    const std::string stored = Preferences::GetText(KEY_SERVER_ENV);
    const std::string key = Env().EnvKey();
    // An empty stored key differs from any non-empty build key, so a choice saved without one is
    // dropped as well. ClearSelection removes the id, so the next call ends at the first check.
    if (stored == key) return;
    Log::Warning("[ServerConfig] Lựa chọn server thuộc môi trường '" + (stored.empty() ? "(bản cũ)" : stored) +
                 "' nhưng bản build này là '" + key + "' — xoá lựa chọn + token cũ.");
    ClearSelection();
    ClearCredentials();
}

void ServerConfig::ClearCredentials() {
    Preferences::Delete("accessToken");  // of earlier versions
    AuthSession::End();
    SecureTokenStorage::ClearAll();
}
