/*
 * Remembers shields, zones and the local soup per login, and answers questions about them.
 * Handlers decode a message and, mostly through an Apply overload that other callers can use too,
 * update the shared state before raising the event. No timer runs here: expired shields and soup
 * are dropped when someone asks for them.
 */
#include "session/Protection.h"

#include <limits>

#include "protocol/Potions.h"
#include "protocol/Protection.h"
#include "session/GameManager.h"
#include "session/ServerClock.h"

// Stands for a starter shield's end, so that the usual comparison with the server's time keeps it
// without a special case.
constexpr int64_t NeverExpires = std::numeric_limits<int64_t>::max();

// ---- questions

int64_t Protection::GetShieldExpireAt(const std::string& username) {
    const auto shield = _state->shieldExpireByUser.find(username);
    if (shield == _state->shieldExpireByUser.end()) return 0;
    // The end itself no longer counts: a shield until 5000 is over at 5000. The outdated entry is
    // removed on the way, without an event.
    if (shield->second > ServerNowMs()) return shield->second;
    _state->shieldExpireByUser.erase(shield);
    return 0;
}

bool Protection::IsUserInSafeZone(const std::string& username) { return _state->safeZoneNameByUser.contains(username); }

// An empty answer can also mean a zone without a name; IsUserInSafeZone tells the two apart.
std::string Protection::GetSafeZoneNameForUser(const std::string& username) {
    const auto zone = _state->safeZoneNameByUser.find(username);
    return zone == _state->safeZoneNameByUser.end() ? "" : zone->second;
}

bool Protection::IsUserInInvasionZone(const std::string& username) {
    return _state->inInvasionZoneUsers.contains(username);
}

// The pointer leads into the shared state, so it must not be kept: a later call may reset the soup
// once its time is up, and a new result overwrites it.
const EatSoupResultMessage* Protection::GetActiveSoup() {
    auto& soup = _state->activeSoup;
    if (soup && ServerNowMs() >= soup->expireAt) soup.reset();
    return soup ? &*soup : nullptr;
}

void Protection::ClearStaleSoupState() {
    _state->activeSoup.reset();
    NetworkEvents::OnSoupExpired();
}

void Protection::ClearRemoteStateCache(const std::string& username) {
    _state->shieldExpireByUser.erase(username);
    _state->safeZoneNameByUser.erase(username);
    _state->inInvasionZoneUsers.erase(username);
}

void Protection::ForgetMap() {
    _state->safeZoneNameByUser.clear();
    _state->inInvasionZoneUsers.clear();
    // Zones belong to the map and go for everyone, while the local player's own shield stays.
    std::erase_if(_state->shieldExpireByUser, [](auto& shield) { return !GameManager::IsLocalPlayer(shield.first); });
}

// ---- shields

void Protection::Apply(const ShieldStateMessage& state) {
    if (!state.username.empty()) {
        // Inactive wins over starter, and starter over the time sent. An inactive shield becomes
        // 0, which the check below turns into an erase, as it does any time already past.
        const int64_t expireAt = !state.active ? 0 : state.starter ? NeverExpires : state.expireAt;
        if (expireAt > ServerNowMs())
            _state->shieldExpireByUser[state.username] = expireAt;
        else
            _state->shieldExpireByUser.erase(state.username);
    }
    NetworkEvents::OnShieldState(state);
}

void Protection::HandleShieldStateRaw(const Fields& in) {
    const auto state = in.As<ShieldStateMessage>();
    Apply(state);
}

void Protection::HandleShieldExpiredRaw(const Fields& in) {
    const auto message = in.As<ShieldExpiredMessage>();
    // Removes the shield without looking at its time, so even a starter shield ends here.
    _state->shieldExpireByUser.erase(message.username);
    NetworkEvents::OnShieldExpired(message);
}

// ---- zones

void Protection::Apply(const SafeZoneStateMessage& state) {
    if (state.inside && !state.username.empty())
        _state->safeZoneNameByUser[state.username] = state.zoneName;
    else
        _state->safeZoneNameByUser.erase(state.username);
    NetworkEvents::OnSafeZoneState(state);
}

void Protection::HandleSafeZoneStateRaw(const Fields& in) {
    const auto state = in.As<SafeZoneStateMessage>();
    Apply(state);
}

void Protection::HandleInvasionZoneStateRaw(const Fields& in) {
    const std::string username = in.Required("username");
    const bool inside = in.Or("inside", false);
    if (inside)
        _state->inInvasionZoneUsers.insert(username);
    else
        _state->inInvasionZoneUsers.erase(username);
    NetworkEvents::OnInvasionZoneState(username, inside);
}

// Everyone inside an invasion zone. Only changes are told, first who left, then who came.
void Protection::HandleInvasionZoneSnapshotRaw(const Fields& in) {
    const std::vector<std::string> usernames = in.Texts("usernames");
    std::set<std::string> inside(usernames.begin(), usernames.end());
    inside.erase("");
    std::vector<InvasionCorpseZone> corpses;
    in("corpses", corpses);

    // The new set is in place before any event, so listeners already get the new answers. From {A,
    // B} to {B, C}, A is told as out, C as in, and B not at all.
    const std::set<std::string> before = std::exchange(_state->inInvasionZoneUsers, inside);
    for (const std::string& username : before)
        if (!inside.contains(username)) NetworkEvents::OnInvasionZoneState(username, false);
    for (const std::string& username : inside)
        if (!before.contains(username)) NetworkEvents::OnInvasionZoneState(username, true);
    // Corpses are not compared with earlier ones; each snapshot announces all it lists.
    for (const InvasionCorpseZone& corpse : corpses) NetworkEvents::OnInvasionCorpseZone(corpse);
}

// ---- soup

// A failed or stale answer leaves the soup that is being digested.
void Protection::Apply(const EatSoupResultMessage& result) {
    if (result.success && ServerNowMs() < result.expireAt) _state->activeSoup = result;
    NetworkEvents::OnEatSoupResult(result);
}

void Protection::HandleEatSoupResultRaw(const Fields& in) {
    const auto result = in.As<EatSoupResultMessage>();
    // Raised before Apply, so listeners to this event still find the previous soup, if any, in
    // GetActiveSoup.
    if (result.success) NetworkEvents::OnSoupEaten(result.soupId);
    Apply(result);
}
