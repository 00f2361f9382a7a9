/*
 * Keeps the muted names in the device's preferences, under a key made from the player's own name.
 * Every question reads the list from there, and a change writes it back whole before listeners
 * hear of it.
 */
#include "session/MutedPlayers.h"

#include <set>

#include "engine/Numbers.h"
#include "engine/Preferences.h"
#include "session/AuthSession.h"
#include "session/GameManager.h"
#include "ui/LocalSettingsCache.h"

static std::string KeyOfOwner() {
    const std::string PREF_PREFIX = "chat.muted.v1.";
    // The first name that isn't empty decides; with none known, the list under "_" is used.
    for (const std::string& owner : {AuthSession::Username(), GameManager::Username(), LocalSettingsCache::Username()})
        if (!owner.empty()) return PREF_PREFIX + owner;
    return PREF_PREFIX + "_";
}

// Read anew each time: it is short, and always the list of whoever plays now.
static std::set<std::string> MutedNames() {
    const std::vector<std::string> names = Preferences::GetLines(KeyOfOwner());
    return {names.begin(), names.end()};
}

bool MutedPlayers::IsMuted(const std::string& username) { return !username.empty() && MutedNames().contains(username); }

void MutedPlayers::SetMuted(const std::string& username, bool muted) {
    std::set<std::string> names = MutedNames();
    // Nothing is saved or announced when nothing would change.
    if (username.empty() || muted == names.contains(username)) return;
    // The limit stops only additions: with 500 names, one can still be removed.
    if (muted && names.size() >= MAX_ENTRIES)
        return Log::Warning(
            Filled("[MutedPlayers] Đã đạt tối đa {0} người bị mute — không thêm '{1}'.", int(MAX_ENTRIES), username));
    if (muted)
        names.insert(username);
    else
        names.erase(username);

    Preferences::SetLines(KeyOfOwner(), {names.begin(), names.end()});
    Preferences::Save();
    OnMuteChanged(username, muted);
}

bool MutedPlayers::Toggle(const std::string& username) {
    SetMuted(username, !IsMuted(username));
    // Asked again because SetMuted may have refused, for an empty name or a full list.
    return IsMuted(username);
}
