#pragma once
// Where the game's services live. Each has a sub-domain of the deployment's own domain; a practice server answers for
// all of them at one address.

#include <cstdint>
#include <string>

enum class GameEnvironment : uint8_t { Test, Production };

struct EnvironmentConfig {
    static constexpr const char* ResourcePath = "EnvironmentConfig";
    static constexpr const char* DomainTest = "test.emberfallow.example";
    static constexpr const char* DomainProduction = "emberfallow.example";

    GameEnvironment environment = GameEnvironment::Test;
    // In place of the environment's: "my.domain", or "http://127.0.0.1:2567" for one address that serves everything.
    std::string customBaseDomain;

    std::string platform = "android";                // whose newest version counts
    std::string storePage = "market://details?id=";  // followed by the app's identifier
    // Pages for the browser. A path alone lies at the deployment's own address, nothing offers no page.
    std::string privacyUrl = "/privacy", termsUrl = "/terms";
    std::string socialPageUrl = "/news";      // the game's page on a social network
    std::string communityUrl = "/community";  // invites to the players' chat

    // As packaged with the app; the program's --base changes it.
    static EnvironmentConfig& Instance();

    std::string EnvKey() const { return BaseDomain(); }  // what a choice of server was made for

    std::string AdminApiBaseUrl() const { return Root("https://", "admin-api."); }
    std::string ServerListApiUrl() const { return AdminApiBaseUrl() + "/api/servers"; }
    std::string RootGatewayUrl() const { return Root("https://", "api."); }
    std::string RootAuthApiUrl() const { return RootGatewayUrl() + "/auth"; }
    std::string RootWsUrl() const { return Root("wss://", "game."); }

    std::string PageUrl(const std::string& page) const {
        return page.starts_with('/') ? Root("https://", "") + page : page;
    }

    // A server's own addresses, when the directory that lists them is not there yet.
    std::string AuthApiUrlFor(const std::string& serverId) const;
    std::string WsUrlFor(const std::string& serverId) const;

    // ---- used nowhere else

    bool IsProduction() const { return environment == GameEnvironment::Production; }
    std::string BaseDomain() const;
    static bool IsDev(const std::string& serverId);
    std::string Summary() const;  // for the log

private:
    bool IsOneAddress() const;
    std::string Root(const char* scheme, const std::string& host) const;
};
