/*
 * The server's first large message is spread over the caches, and events tell the rest of the
 * program. HandlePlayerInfoRaw sets the order: clock, profile, map, then protection, settings and
 * rates. Most parts run through Apply, so one unreadable part leaves the others standing. The
 * answer to saved settings and a changed mount cap arrive as messages of their own and share the
 * same caches.
 */
#include "session/Bootstrap.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/World.h"
#include "session/AuthSession.h"
#include "session/ClanCache.h"
#include "session/GameManager.h"
#include "session/MapRules.h"
#include "session/MapSession.h"
#include "session/NetworkManager.h"
#include "session/NetworkSender.h"
#include "session/Protection.h"
#include "session/ServerClock.h"
#include "session/SessionCaches.h"
#include "ui/L10n.h"
#include "ui/LocalSettingsCache.h"
#include "ui/Notify.h"
#include "ui/PlayerLocaleSelector.h"
#include "ui/SoundManager.h"

// A field that cannot be read costs its own part of the message, not the rest of it.
static void Apply(const char* part, void (*apply)(const Fields&), const Fields& in) {
    // A skipped record is passed over without a word, an unreadable field with a warning. Whatever
    // the part had stored before it threw stays stored.
    try {
        apply(in);
    } catch (const UnreadableMessage& error) {
        Log::Warning(std::string("[Bootstrap] \"info\" is read without its ") + part + ": " + error.what());
    } catch (const SkippedRecord&) {
    }
}

static void ApplyClock(const Fields& in) {
    // A missing time, zero or a negative one leaves the clock as it was.
    if (const int64_t serverTime = in.Or("serverTime", int64_t(0)); serverTime > 0) ServerClock::Seed(serverTime);
}

void Bootstrap::HandlePlayerInfoRaw(const Fields& in) {
    // First, because the shield and the soup below compare their ends with the server's time.
    Apply("server time", ApplyClock, in);
    if (const Value* profile = in.FindMap("profile")) {
        // Not wrapped in Apply: if the profile cannot be read, the exception leaves this method
        // and the later parts are not applied.
        auto player = Fields(*profile).As<PlayerObject>();
        player.ReadBalances(Fields(*profile));
        // Checked before anything of the profile is stored, and the return below keeps the map,
        // shield and settings of the other player out as well.
        if (!AuthSession::ConfirmIdentity(player.username)) {
            // These are someone else's data.
            if (NetworkManager::Instance) NetworkManager::Instance->LeaveAndReturnToLogin();
            return;
        }
        if (!Fields(*profile).Find("clanName")) {  // "clan_info" came before
            player.clanName = ClanCache::ClanName();
            player.clanRank = ClanCache::MyRank();
        }
        GameManager::SetPlayerData(std::move(player));
    }
    // Absent or nil keeps the id already known.
    if (const Value* id = in.Find("playerDbId"); id && !id->IsNil()) GameManager::PlayerDbId() = id->ToText();
    Apply("map", ApplyMap, in);
    // Raised after the profile and the map, so listeners can read both, but before protection,
    // settings and rates, which they must not expect to be fresh yet. It is raised without a
    // profile too.
    NetworkEvents::OnPlayerDataLoaded();
    Apply("shield", ApplyShield, in);
    Apply("safe zone", ApplySafeZone, in);
    Apply("soup", ApplySoup, in);
    Apply("settings", ApplySettings, in);
    Apply("rates", ApplyRates, in);
}

void Bootstrap::ApplyMap(const Fields& in) {
    std::optional<MapRuleSet> map;
    in("map", map);
    if (!map) return;
    // Rules and current map are set before the event, so that its listeners find them in place.
    MapRules::Apply(*map);
    MapSession::SetCurrentMap(map->mapId);
    NetworkEvents::OnServerMapInfo(map->mapId, map->mapName, map->mode, map->width, map->height);
}

// ---- protection

// Of the shield and the soup alike: nil says that there is none, no word of it says nothing.
static const Value* FindBuff(const Fields& in, const char* key) {
    // A map or nil is returned for the caller to read; a value of another kind is treated as if it
    // had not been sent.
    const Value* sent = in.Find(key);
    return sent && (sent->IsMap() || sent->IsNil()) ? sent : nullptr;
}

// One without an end may have ended while the connection was cut.
void Bootstrap::ApplyShield(const Fields& in) {
    const Value* sent = FindBuff(in, "activeShield");
    if (!sent) return;
    auto shield = Fields(*sent).As<ShieldStateMessage>();
    // Taken from the stored player, which is why the profile has to be applied earlier.
    shield.username = GameManager::Username();
    // Worked out here and not taken from the message: a starter shield holds without an end,
    // another while the server's time is below expireAt. With an end of 5000 it is active at 4999
    // and over at 5000.
    shield.active = shield.starter || ServerNowMs() < shield.expireAt;
    Protection::Apply(shield);
}

void Bootstrap::ApplySafeZone(const Fields& in) {
    // Without a map under this key the present state of the zone stays.
    const Value* sent = in.FindMap("safeZone");
    if (!sent) return;
    auto zone = Fields(*sent).As<SafeZoneStateMessage>();
    zone.username = GameManager::Username();
    Protection::Apply(zone);
}

void Bootstrap::ApplySoup(const Fields& in) {
    const Value* sent = FindBuff(in, "activeSoup");
    if (!sent) return;
    auto soup = Fields(*sent).As<EatSoupResultMessage>();
    // A soup that still works is handed on in the form of a successful meal, so that Protection
    // needs no second way in.
    soup.success = true;
    // Nil takes the same path as a soup that has run out, and clears what was left from before the
    // connection was cut.
    if (ServerNowMs() < soup.expireAt)
        Protection::Apply(soup);
    else
        Protection::ClearStaleSoupState();
}

// ---- settings

void Bootstrap::ApplySettings(const Fields& in) {
    // What the player has chosen since is still on its way to the server.
    const Value* settings = in.FindMap("playerSetting");
    // Only the player's own settings wait for this; the two caches below are filled either way.
    if (settings && !NetworkSender::IsSettingUnanswered()) {
        ApplyPlayerSettingVolumes(*settings);
        NetworkEvents::OnPlayerSettingLoaded(*settings);
    }
    // Three cases: absent or nil keeps the cached value, a map replaces it, and anything else
    // resets it to an empty Value.
    auto keep = [&in](const char* key, Value& cached) {
        const Value* sent = in.Find(key);
        if (sent && !sent->IsNil()) cached = sent->IsMap() ? *sent : Value();
    };
    keep("gameSetting", SessionCaches::CachedGameSetting());
    keep("statConfigs", SessionCaches::CachedStatConfigs());
}

// What is no number, such as "" or "0,7", leaves the volume as it is.
static float ReadVolume(const Fields& in, const char* key, float present) {
    const Value* sent = in.Find(key);
    double volume = sent && sent->IsNumber() ? sent->Number() : present;
    if (sent && sent->IsText()) ParseNumber(sent->Text(), volume);
    // Numbers outside the range are clamped, so 1.7 becomes 1 and -0.2 becomes 0; infinity and NaN
    // give the present volume.
    return std::isfinite(volume) ? float(std::clamp(volume, 0.0, 1.0)) : present;
}

// The server's language and volumes win over the device's, which stay where the server says nothing.
void Bootstrap::ApplyPlayerSettingVolumes(const Value& settings) {
    // The whole record is cached, including fields that are not read here.
    SessionCaches::CachedPlayerSetting() = settings;
    const Fields in(settings);
    std::string language = LocalSettingsCache::Language();
    if (const Value* sent = in.Find("language"); sent && !sent->ToText().empty()) language = sent->ToText();
    const float sound = ReadVolume(in, "soundVolume", LocalSettingsCache::SoundVolume());
    const float music = ReadVolume(in, "musicVolume", LocalSettingsCache::MusicVolume());
    // Stored before the sound manager restores the volumes, as that call is given no values.
    LocalSettingsCache::ApplyServerSettings(language, sound, music);
    PlayerLocaleSelector::ApplyLanguage(language, false);
    SoundManager::RestoreVolumes();
}

void Bootstrap::HandleSavePlayerSettingResultRaw(const Fields& in) {
    // Comes before any check, because a refusal is an answer too; otherwise ApplySettings would go
    // on ignoring the server's settings.
    NetworkSender::OnPlayerSettingAnswered();
    const Value* settings = in.FindMap("settings");
    // After a failure the cache and the volumes stay as they are, and no event is raised.
    if (!settings || !in.Or("success", false)) return;
    ApplyPlayerSettingVolumes(*settings);
    NetworkEvents::OnPlayerSettingSaved(*settings);
}

// ---- economy

void Bootstrap::ApplyRates(const Fields& in) {
    const Value* sent = in.FindMap("evolveRates");
    if (!sent) return;
    const Fields rates(*sent);
    // A rate that is missing from the map becomes 0 here, and does not keep its earlier value.
    SessionCaches::CraftEvolveRate = rates.Or("craft", 0.0f);
    SessionCaches::BreedEvolveRate = rates.Or("breed", 0.0f);
    rates("twin", SessionCaches::BreedTwinRate)("lineCap", SessionCaches::BabyLineCap);
    rates("claimFed", SessionCaches::BabyClaimRateFed)("claimUnfed", SessionCaches::BabyClaimRateUnfed);
    const int cap = rates.Or("mountLineCap", 0);
    // The exchange stores the new cap and yields the old one, so listeners already see the new
    // value. From 3 to 4 raises the event, 4 again does not.
    if (std::exchange(PlayerMount::MountLineCap, cap) != cap) NetworkEvents::OnMountLineCapChanged(cap);
    // Raised whenever rates arrive, even if they are the same as before.
    NetworkEvents::OnEvolveRatesUpdated(SessionCaches::CraftEvolveRate, SessionCaches::BreedEvolveRate);
}

void Bootstrap::HandleMountLineCapRaw(const Fields& in) {
    const int cap = in.Or("cap", 0);
    // A repeated cap ends here, so the player is not told twice.
    if (std::exchange(PlayerMount::MountLineCap, cap) == cap) return;
    NetworkEvents::OnMountLineCapChanged(cap);
    // Unlike ApplyRates, this also tells the player, since the cap changed during play. Zero or
    // less means that no line is locked.
    Notify(cap <= 0 ? L10n::Get("msg.mount.season_unlocked_all") : L10n::Format("msg.mount.season_unlocked", cap));
}
