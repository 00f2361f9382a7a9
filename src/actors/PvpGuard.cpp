/*
 * Answers from the session's present state who is a clan mate, who is protected and whom the local
 * player may not strike.
 */
#include "actors/PvpGuard.h"

#include "session/GameManager.h"
#include "session/MapRules.h"
#include "session/Protection.h"
#include "session/ServerClock.h"

bool IsSameClan(const PlayerObject& player) {
    const PlayerObject* self = GameManager::PlayerData();
    return self && !self->clanName.empty() && self->clanName == player.clanName;
}

bool IsProtected(const std::string& username) {
    // A shield that expires at 5000 ms still holds at 4999 and no longer at 5000.
    return Protection::IsUserInSafeZone(username) || Protection::IsUserInInvasionZone(username) ||
           ServerNowMs() < Protection::GetShieldExpireAt(username);
}

bool CannotAttackPvP(const PlayerObject& target) {
    const PlayerObject* self = GameManager::PlayerData();
    if (!self) return false;
    if (IsSameClan(target) || !MapRules::Current().pvpEnabled) return true;
    // Protection is looked up by username, so it is asked only when both are known.
    return !self->username.empty() && !target.username.empty() &&
           (IsProtected(self->username) || IsProtected(target.username));
}
