/*
 * Carries clan news from the server to the game: the clan itself, its members, invitations and the
 * answers to clan actions. Read copies the named fields into a struct, nesting where needed, so
 * that a ClanInfoMessage holds one ClanData and a list of ClanMemberData, each of which may hold
 * an avatar. Results start as failures and turn into successes only when the server says so.
 * Listeners get the structs by const reference through NetworkEvents and must copy what they want
 * to keep.
 */
#pragma once
// Clans, their members and invitations.

#include "engine/Event.h"
#include "protocol/Cosmetics.h"

struct ClanData {
    std::string id, name, description, leaderId, leaderName;
    int level = 0, clanWarMerit = 0, budget = 0, maxSlots = 0, storageSlots = 0, memberCount = 0;
    int storageCount = 0, medicalCount = 0, ballistaCount = 0, cannonCount = 0, petCount = 0, petCapacity = 0;
    bool hasZone = false;

    void Read(const Fields& in) {
        in("id", id)("name", name)("description", description)("leaderId", leaderId)("leaderName", leaderName);
        // The amount may arrive under budget or currency; Sent picks the key, and either way it
        // lands in budget.
        in("level", level)("clanWarMerit", clanWarMerit)(in.Sent({"budget", "currency"}), budget);
        in("maxSlots", maxSlots)("storageSlots", storageSlots)("memberCount", memberCount);
        in("storageCount", storageCount)("medicalCount", medicalCount)("ballistaCount", ballistaCount);
        in("cannonCount", cannonCount)("petCount", petCount)("petCapacity", petCapacity)("hasZone", hasZone);
    }
};

struct ClanMemberData {
    std::string id, playerId, username, displayName, rank;
    int contributionPoints = 0, level = 0;
    std::string joinedAt;
    bool isOnline = false;
    std::optional<AvatarData> avatar;

    // An empty displayName falls back to the username: "" and "rider7" give "rider7". The result
    // refers to a member of this object, so it must not outlive it.
    const std::string& DisplayNameOrUsername() const { return displayName.empty() ? username : displayName; }

    void Read(const Fields& in) {
        in("id", id)("playerId", playerId)("username", username)("displayName", displayName)("rank", rank);
        in("contributionPoints", contributionPoints)("level", level)("joinedAt", joinedAt)("isOnline", isOnline);
        in("avatar", avatar);
    }
};

struct ClanResultMessage {
    bool success = false;
    std::string action, message;
    std::optional<ClanData> clan;
    int64_t newGreenDiamond = -1;

    void Read(const Fields& in) {
        in("success", success)("action", action)("message", message);
        // success must already be read here. After a failure clan stays unset, whatever else was
        // sent.
        if (success) in("clan", clan);
        newGreenDiamond = in.Amount({"newGreenDiamond"});
    }
};

struct ClanInfoMessage {
    bool hasClan = false;
    std::optional<ClanData> clan;
    std::vector<ClanMemberData> members;
    std::string myRank;

    void Read(const Fields& in) {
        in("hasClan", hasClan);
        // The three belong together. If hasClan is true but no clan entry came, clan stays unset,
        // members empty and myRank blank, so test clan before using it and do not rely on hasClan
        // alone.
        if (hasClan && in.Find("clan")) in("clan", clan)("members", members)("myRank", myRank);
    }
};

struct ClanInviteResultMessage {
    bool success = false;
    std::string message;

    void Read(const Fields& in) { in("success", success)("message", message); }
};

struct ClanInviteReceivedMessage {
    std::string inviterUsername, inviterDisplayName, clanName, clanId;

    // Same fallback as in ClanMemberData, and the same limit on how long the reference may be
    // held.
    const std::string& InviterDisplayOrUsername() const {
        return inviterDisplayName.empty() ? inviterUsername : inviterDisplayName;
    }

    void Read(const Fields& in) {
        in("inviterUsername", inviterUsername)("inviterDisplayName", inviterDisplayName);
        in("clanName", clanName)("clanId", clanId);
    }
};

struct ClanInviteRespondResultMessage {
    bool success = false;
    std::string message, targetUsername;

    void Read(const Fields& in) { in("success", success)("message", message)("targetUsername", targetUsername); }
};

struct ClanMemberActionResultMessage {
    bool success = false;
    std::string action, message, targetUsername;

    void Read(const Fields& in) {
        in("success", success)("action", action)("message", message)("targetUsername", targetUsername);
    }
};

struct ClanKickedMessage {
    std::string clanName, message;

    void Read(const Fields& in) { in("clanName", clanName)("message", message); }
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const ClanResultMessage&> OnClanResult;
inline constinit Event<const ClanInfoMessage&> OnClanInfo;
inline constinit Event<const ClanInviteResultMessage&> OnClanInviteResult;
// Passes its values directly, without a message struct, so their order is the whole contract.
inline constinit Event<const std::string&, int64_t> OnClanJoinLockState;  // username, until when (server time)
inline constinit Event<const ClanInviteReceivedMessage&> OnClanInviteReceived;
inline constinit Event<const ClanInviteRespondResultMessage&> OnClanInviteRespondResult;
inline constinit Event<const ClanMemberActionResultMessage&> OnClanMemberActionResult;
inline constinit Event<const ClanKickedMessage&> OnClanKicked;
}  // namespace NetworkEvents
