#pragma once
// The local player's clan: the one answer to whether there is one, under which name and rank, and with how much room.

#include <map>
#include <string>

#include "engine/PerLogin.h"
#include "protocol/Clan.h"

struct OwnClan {
    bool hasClan = false;
    std::string name, id, myRank;
    int memberCount = 0, maxSlots = 0;
    bool hasZone = false;
    std::optional<ClanInfoMessage> lastInfo;
};

class ClanCache {
public:
    static bool HasClan() { return _clan->hasClan; }
    static const std::string& ClanName() { return _clan->name; }
    static const std::string& ClanId() { return _clan->id; }
    static const std::string& MyRank() { return _clan->myRank; }         // as it came, see ClanRank.h
    static bool HasRank(std::initializer_list<std::string_view> ranks);  // one of these: "leader", "deputy" …
    static bool HasClanZone() { return _clan->hasZone; }
    static bool CanInvite();

    // The last full answer of the server, null before the first.
    static const ClanInfoMessage* LastInfo() { return _clan->lastInfo ? &*_clan->lastInfo : nullptr; }

    static void Clear() { *_clan = OwnClan(); }

    // When a player may join a clan again, in server milliseconds; 0 when at once.
    static int64_t GetClanJoinLockedUntil(const std::string& username);

    static void HandleClanResultRaw(const Fields& in);
    static void HandleClanInfoRaw(const Fields& in);
    static void HandleClanMemberStatusChangedRaw(const Fields& in);
    static void HandleClanJoinLockStateRaw(const Fields& in);
    static void HandleClanInviteRespondResultRaw(const Fields& in);
    static void HandleClanMemberActionResultRaw(const Fields& in);
    static void HandleClanKickedRaw(const Fields& in);
    static void HandleRemotePlayerClanUpdateRaw(const Fields& in);

    // ---- used nowhere else

    static int MemberCount() { return _clan->memberCount; }
    static int MaxSlots() { return _clan->maxSlots; }
    static bool HasAvailableSlot() { return HasClan() && MemberCount() < MaxSlots(); }

private:
    static void Apply(const ClanInfoMessage& info);
    static void FastApplyCreate(const std::string& clanName, const std::string& clanId);
    static void SetLocalPlayersClan(const std::string& name, const std::string& rank);

    static inline PerLogin<OwnClan> _clan;
    static inline PerLogin<std::map<std::string, int64_t>> _clanJoinLockByUser;
};
