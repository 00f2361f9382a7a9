/*
 * Keeps the local player's clan in step with the server's messages and answers questions from that
 * record. A full clan answer rebuilds it through Apply, a successful founding fills it early
 * through FastApplyCreate, and a kick empties it. Name and rank are also copied to the local
 * PlayerObject, while other players' clan names go to PlayersCache. Handlers change these records
 * before they raise their NetworkEvents call, so listeners can already read the new state. Join
 * locks live in a map of their own, which Clear leaves alone.
 */
#include "session/ClanCache.h"

#include <algorithm>

#include "protocol/Clan.h"
#include "protocol/Players.h"
#include "session/ClanRank.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "session/PlayersCache.h"
#include "session/ServerClock.h"

constexpr int SlotsOfNewClan = 20;

// Only the player's own rank is normalized, so " War-Chief" matches "war_chief"; the ranks asked
// for must already be in lower case with underscores.
bool ClanCache::HasRank(std::initializer_list<std::string_view> ranks) {
    return std::ranges::count(ranks, ClanRank::Normalized(MyRank())) > 0;
}

bool ClanCache::CanInvite() { return HasAvailableSlot() && HasRank({"leader", "deputy", "war_chief"}); }

void ClanCache::SetLocalPlayersClan(const std::string& name, const std::string& rank) {
    PlayerObject* player = GameManager::PlayerData();
    if (!player) return;
    player->clanName = name;
    player->clanRank = rank;
}

// ---- the clan as a whole

void ClanCache::Apply(const ClanInfoMessage& info) {
    // info must not refer to the cached lastInfo, because Clear destroys that before it is copied
    // back.
    const ClanData clan = info.clan.value_or(ClanData());
    Clear();
    // Kept even when the answer says there is no clan, so that LastInfo tells "no clan" from "not
    // answered yet".
    _clan->lastInfo = info;
    if (!info.hasClan) return;
    _clan->hasClan = true;
    _clan->name = clan.name;
    _clan->id = clan.id;
    _clan->myRank = info.myRank;
    _clan->memberCount = clan.memberCount;
    _clan->maxSlots = info.clan ? clan.maxSlots : SlotsOfNewClan;
    _clan->hasZone = clan.hasZone;
}

void ClanCache::HandleClanInfoRaw(const Fields& in) {
    const auto info = in.As<ClanInfoMessage>();
    Apply(info);
    // Without a clan both are empty after Apply, which wipes the old name and rank from the player
    // object too.
    SetLocalPlayersClan(ClanName(), MyRank());
    NetworkEvents::OnClanInfo(info);
}

// The founder need not wait for the server's full answer.
void ClanCache::FastApplyCreate(const std::string& clanName, const std::string& clanId) {
    _clan->hasClan = true;
    _clan->name = clanName;
    _clan->id = clanId;
    _clan->myRank = "leader";
    _clan->memberCount = 1;
    _clan->maxSlots = SlotsOfNewClan;
    _clan->hasZone = false;
    SetLocalPlayersClan(clanName, "leader");
}

void ClanCache::HandleClanResultRaw(const Fields& in) {
    const auto result = in.As<ClanResultMessage>();
    if (result.success && result.action == "create" && result.clan) FastApplyCreate(result.clan->name, result.clan->id);
    NetworkEvents::OnClanResult(result);
}

void ClanCache::HandleClanKickedRaw(const Fields& in) {
    const auto message = in.As<ClanKickedMessage>();
    Clear();
    SetLocalPlayersClan("", "");
    NetworkEvents::OnClanKicked(message);
}

// ---- members

void ClanCache::HandleClanMemberStatusChangedRaw(const Fields& in) {
    const std::string username = in.Required("username");
    const bool isOnline = in.Or("isOnline", false);
    // The members are known from a full answer alone; before one, or after Clear, the change is
    // dropped without an event.
    if (!_clan->lastInfo) return;
    auto& members = _clan->lastInfo->members;
    const auto member = std::ranges::find(members, username, &ClanMemberData::username);
    if (member == members.end()) return;
    member->isOnline = isOnline;
    // Listeners get a copy, so one that clears the cache doesn't destroy the message while it is
    // being read.
    NetworkEvents::OnClanInfo(ClanInfoMessage(*_clan->lastInfo));
}

static void SetRemotePlayersClan(const std::string& username, const std::string& clanName) {
    if (const auto player = PlayersCache::Find(username)) player->clanName = clanName;
}

void ClanCache::HandleClanMemberActionResultRaw(const Fields& in) {
    const auto result = in.As<ClanMemberActionResultMessage>();
    if (result.success && result.action == "kick" && !result.targetUsername.empty()) {
        SetRemotePlayersClan(result.targetUsername, "");
        NetworkEvents::OnRemotePlayerClanUpdate(result.targetUsername, "");
    }
    NetworkEvents::OnClanMemberActionResult(result);
}

void ClanCache::HandleRemotePlayerClanUpdateRaw(const Fields& in) {
    const std::string username = in.Required("username"), clanName = in.Or("clanName", "");
    SetRemotePlayersClan(username, clanName);
    NetworkEvents::OnRemotePlayerClanUpdate(username, clanName);
}

// ---- invitations

// Someone joined, perhaps the local player: what is known of the clan is stale, so the server is asked again.
void ClanCache::HandleClanInviteRespondResultRaw(const Fields& in) {
    const auto result = in.As<ClanInviteRespondResultMessage>();
    if (result.success) {
        // A copy, not a reference: Clear below empties the string that ClanName refers to.
        std::string clanName = ClanName();
        if (clanName.empty() && GameManager::PlayerData()) clanName = GameManager::PlayerData()->clanName;
        Clear();
        NetworkSender::SendGetPlayerClanForce();
        if (!clanName.empty()) SetRemotePlayersClan(result.targetUsername, clanName);
    }
    NetworkEvents::OnClanInviteRespondResult(result);
}

void ClanCache::HandleClanJoinLockStateRaw(const Fields& in) {
    const std::string username = in.Required("username");
    const int64_t lockedUntil = in.Or("lockedUntil", int64_t(0));
    // A time that has passed, or the default 0, lifts the lock: at 5000, a lock until 8000 is
    // stored and one until 5000 is erased.
    if (ServerNowMs() < lockedUntil)
        (*_clanJoinLockByUser)[username] = lockedUntil;
    else
        _clanJoinLockByUser->erase(username);
    NetworkEvents::OnClanJoinLockState(username, lockedUntil);
}

int64_t ClanCache::GetClanJoinLockedUntil(const std::string& username) {
    const auto lock = _clanJoinLockByUser->find(username);
    if (lock == _clanJoinLockByUser->end()) return 0;
    // Nothing removes locks when they run out, so a stale one is erased when somebody asks for it.
    if (lock->second > ServerNowMs()) return lock->second;
    _clanJoinLockByUser->erase(lock);
    return 0;
}
