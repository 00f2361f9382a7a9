/*
 * Loads the packaged settings on first use and derives each service address from them. BaseDomain
 * settles the ground: a custom domain that isn't blank, otherwise the environment's own. Root then
 * puts scheme and sub-domain before it, unless it holds "://" and so stands for all services.
 * Nothing derived is stored, so a change to the shared instance shows in the next address asked
 * for.
 */
#include "session/EnvironmentConfig.h"

#include <optional>

#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/PerLogin.h"
#include "engine/Utf8.h"
#include "protocol/Fields.h"

static const char* NameOf(GameEnvironment environment) {
    return environment == GameEnvironment::Production ? "Production" : "Test";
}

static EnvironmentConfig Load() {
    EnvironmentConfig config;
    try {
        const auto file = Assets::Read(std::string(EnvironmentConfig::ResourcePath) + ".json");
        const Value packaged = Json::Read(file.value_or(""));
        const Fields in(packaged);
        // Only this exact spelling leaves Test; a missing or different name keeps the default.
        if (in.Or("environment", "") == NameOf(GameEnvironment::Production))
            config.environment = GameEnvironment::Production;
        in("customBaseDomain", config.customBaseDomain)("platform", config.platform)("storePage", config.storePage);
        in("privacyUrl", config.privacyUrl)("termsUrl", config.termsUrl);
        in("socialPageUrl", config.socialPageUrl)("communityUrl", config.communityUrl);
    } catch (const BadValue&) {
        Log::Error("[Env] KHÔNG tìm thấy EnvironmentConfig! Đang chạy tạm ở chế độ " +
                   Filled("{0} ({1}).", NameOf(GameEnvironment::Test), EnvironmentConfig::DomainTest));
    }
    return config;
}

EnvironmentConfig& EnvironmentConfig::Instance() {
    static PerRun<std::optional<EnvironmentConfig>> held;
    if (!*held) *held = Load();
    return **held;
}

std::string EnvironmentConfig::BaseDomain() const {
    std::string_view custom = Utf8::Trimmed(customBaseDomain);
    if (custom.empty()) return IsProduction() ? DomainProduction : DomainTest;
    while (custom.ends_with('/')) custom.remove_suffix(1);
    return std::string(custom);
}

bool EnvironmentConfig::IsOneAddress() const { return BaseDomain().find("://") != std::string::npos; }

std::string EnvironmentConfig::Root(const char* scheme, const std::string& host) const {
    return IsOneAddress() ? BaseDomain() : scheme + host + BaseDomain();
}

bool EnvironmentConfig::IsDev(const std::string& serverId) { return Utf8::EqualsIgnoringCase(serverId, "dev"); }

std::string EnvironmentConfig::AuthApiUrlFor(const std::string& serverId) const {
    return IsOneAddress() || IsDev(serverId) ? RootAuthApiUrl() : Root("https://", serverId + ".api.") + "/auth";
}

std::string EnvironmentConfig::WsUrlFor(const std::string& serverId) const {
    return IsOneAddress() || IsDev(serverId) ? RootWsUrl() : Root("wss://", serverId + ".game.");
}

std::string EnvironmentConfig::Summary() const {
    const bool isByHand = !Utf8::Trimmed(customBaseDomain).empty();
    return Filled("{0} · {1}", NameOf(environment), BaseDomain()) + (isByHand ? " (ghi đè thủ công)" : "");
}
