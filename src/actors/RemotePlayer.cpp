#include "actors/RemotePlayer.h"

#include "actors/FigureKinds.h"
#include "actors/PvpGuard.h"
#include "session/NetworkSender.h"
#include "session/PlayersCache.h"

RemotePlayer::RemotePlayer(const PlayerObject& player)
    : PlayerBase(UnitTemplate::Person(FigureKinds::LookOf(player.username))), _username(player.username) {
    _record = player;
}

PlayerObject* RemotePlayer::PlayerData() {
    PlayerObject* kept = PlayersCache::Find(_username);
    return kept ? kept : PlayerBase::PlayerData();
}

bool RemotePlayer::CannotAttackPvP() { return ::CannotAttackPvP(*PlayerData()); }

void RemotePlayer::RequestTakeDamage(bool isPartialContact) {
    NetworkSender::SendAttackPlayerRequest(_username, isPartialContact);
}
