/*
 * Fills a ClanPetData from one record and notes which parts were sent, so that a partial update is
 * not mistaken for a full one.
 */
#include "protocol/ClanPets.h"

void ClanPetData::Read(const Fields& in) {
    id = in.Required("id");
    in("type", type)("name", name)("clanId", clanId)("clanName", clanName).Place("x", x, "y", y);
    in("health", health)("maxHealth", maxHealth)("speed", speed)("atkSpeed", atkSpeed);
    in("effectType", effectType)("effectRate", effectRate)("rarity", rarity)("element", element);
    baseEffect = KeyedStats(in, "baseEffect");
    extEffect = KeyedStats(in, "extEffect");
    in("growth", growth)("isAdult", isAdult)("isHungry", isHungry)("feedCount", feedCount)("carriedBy", carriedBy);
    in("stance", stance)("effectiveStance", effectiveStance)("state", state);
    in("reviveAvailableAt", reviveAvailableAt)("overflow", overflow)("buildWaiting", buildWaiting);
    in("ownerName", ownerName)("isWild", isWild)("remoteMap", remoteMap);
    // The key alone decides: an extEffect sent empty sets the flag, though the list looks the same
    // as when nothing came.
    saysExtEffect = in.Find("extEffect");
    saysWhere = in.Find("x") || in.Find("y") || in.Find("remoteMap");

    // Nil means "none" here, not 0.
    auto isSet = [&in](std::string_view key) { return in.Find(key) && !in.Find(key)->IsNil(); };
    // Skipping Nil keeps the default of -1, so slot 0 stays distinct from no slot.
    if (isSet("hungryFood")) in("hungryFood", hungryFood);
    if (isSet("slotIndex")) in("slotIndex", slotIndex);
}
