#pragma once
// Clans, their members and invitations, and the herb garden that members tend.

#include "protocol/Cosmetics.h"
#include "protocol/Items.h"

struct ClanData {
    std::string id, name, description, leaderId, leaderName;
    int level = 0, clanWarMerit = 0, budget = 0, maxSlots = 0, storageSlots = 0, memberCount = 0;
    int storageCount = 0, medicalCount = 0, ballistaCount = 0, cannonCount = 0, petCount = 0, petCapacity = 0;
    bool hasZone = false;

    void Read(const Fields& in) {
        in("id", id)("name", name)("description", description)("leaderId", leaderId)("leaderName", leaderName);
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

// ---- the garden

struct GardenPlotData {
    int i = 0;
    std::string stage = "empty";  // or "growing", "ready", "withered"
    int seed = 0;                 // its tier
    int yld = 0;
    int64_t plantedAt = 0, readyAt = 0;
    bool needsCare = false;
    int64_t thirstAt = 0, wateredAt = 0, growMs = 0, witherAt = 0;
    std::string owner;
    bool mine = false;
    int bonus = 0, bonusYield = 0;

    bool IsEmpty() const { return seed < 0; }

    void Read(const Fields& in) {
        in("i", i)("stage", stage)("seed", seed)("yield", yld)("plantedAt", plantedAt)("readyAt", readyAt);
        in("needsCare", needsCare)("thirstAt", thirstAt)("wateredAt", wateredAt)("growMs", growMs);
        in("witherAt", witherAt)("owner", owner)("mine", mine)("bonus", bonus)("bonusYield", bonusYield);
    }
};

struct GardenStateMessage {
    std::string objectId;
    int plotCount = 0, cols = 1;
    std::vector<GardenPlotData> plots;
    int64_t now = 0, crossFromMs = 0, crossToMs = 0, syncMs = 0;
    int maxYield = 0;
    int64_t growMs = 0;

    void Read(const Fields& in) {
        in("objectId", objectId)("plotCount", plotCount)("cols", cols)("plots", plots)("now", now);
        in("crossFromMs", crossFromMs)("crossToMs", crossToMs)("syncMs", syncMs);
        in("maxYield", maxYield)("growMs", growMs);
        if (cols < 1) cols = 1;
    }
};

struct GardenGain {
    std::string itemType;
    int evolved = 0, quantity = 0;

    void Read(const Fields& in) { in("itemType", itemType)("evolved", evolved)("quantity", quantity); }
};

struct GardenResultMessage {
    std::string action;
    bool ok = false;
    std::string code, message;
    int plot = 0;
    std::vector<PlayerItem> stacks;
    std::vector<GardenGain> gains;

    void Read(const Fields& in) {
        in("action", action)("ok", ok)("code", code)("message", message)("plot", plot)("gains", gains);
        stacks = ReadStacks(in);
    }
};
