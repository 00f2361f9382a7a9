#include "actors/PvpGuard.h"

#include "session/GameManager.h"
#include "session/Protection.h"
#include "session/ServerClock.h"

bool IsProtected(const std::string& username) {
    return Protection::IsUserInSafeZone(username) || Protection::IsUserInInvasionZone(username) ||
           ServerNowMs() < Protection::GetShieldExpireAt(username);
}

bool CannotAttackPvP(const PlayerObject& target) {
    const PlayerObject* self = GameManager::PlayerData();
    if (!self) return false;
    if (!self->clanName.empty() && self->clanName == target.clanName) return true;
    return !self->username.empty() && !target.username.empty() &&
           (IsProtected(self->username) || IsProtected(target.username));
}
