/*
 * Finds out which username belongs to an id by having only one request open at a time. AskFor
 * sends at once until OwnerOf meets an id it can't place; from then on names go through a queue
 * that AskOneByOne works off. The two meet in _askedAlone: the coroutine sets it, and OwnerOf ties
 * an unknown id to it and clears it, which ends the wait.
 */
#include "actors/BelongingsOwners.h"

#include "actors/GamePlayerManager.h"
#include "engine/Clock.h"
#include "session/NetworkSender.h"

static constexpr double Patience = 2;  // for one who wears nothing, no answer may come

void BelongingsOwners::AskFor(const std::string& username) {
    _asked.insert(username);
    if (!_isOneByOne) return NetworkSender::RequestPlayerRemoteData(username);
    _waiting.push_back(username);
    if (!_isAsking) Run(AskOneByOne(0));
}

std::string BelongingsOwners::KnownOwnerOf(const std::string& playerId) const {
    const auto owner = _usernameByPlayerId.find(playerId);
    return owner == _usernameByPlayerId.end() ? "" : owner->second;
}

std::string BelongingsOwners::OwnerOf(const std::string& playerId) {
    if (playerId.empty() || _asked.contains(playerId)) return playerId;
    // An id that already has an owner keeps him, even if its belongings come while another is
    // being asked for.
    if (!_askedAlone.empty()) _usernameByPlayerId.try_emplace(playerId, _askedAlone);
    if (const auto owner = _usernameByPlayerId.find(playerId); owner != _usernameByPlayerId.end()) {
        if (owner->second == _askedAlone) _askedAlone.clear();
        return owner->second;
    }
    if (!_isOneByOne) {
        _isOneByOne = true;
        // Everyone asked so far is queued again, since the unknown id could be any of theirs.
        _waiting.assign(_asked.begin(), _asked.end());
        Run(AskOneByOne(Patience));  // by then all that was asked at once is answered
    }
    return {};
}

Task<> BelongingsOwners::AskOneByOne(double pause) {
    _isAsking = true;
    co_await Wait(pause);
    while (!_waiting.empty()) {
        const std::string username = _waiting.front();
        _waiting.pop_front();
        // Whoever is no longer among the remote players is passed over and costs no waiting time.
        if (!GamePlayerManager::GetRemotePlayer(username)) continue;
        _askedAlone = username;
        NetworkSender::RequestPlayerRemoteData(username);
        const double end = Clock::Time() + Patience;
        while (!_askedAlone.empty() && Clock::Time() < end) co_await Wait(0.05);
        _askedAlone.clear();
    }
    _isAsking = false;
}
