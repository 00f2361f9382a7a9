/*
 * Fills one listing from a message in which some fields go by two names or sit inside a nested
 * map.
 */
#include "protocol/Market.h"

#include "protocol/Price.h"

void MarketListing::Read(const Fields& in) {
    price = PriceIn(in, "price");
    in("id", id)("type", type)("sellerName", sellerName)("createdAt", createdAt);
    in("itemName", itemName)("mountType", mountType);
    // A species inside "mount" overrides the flat "mountType"; an absent or empty one leaves that
    // as read.
    if (const std::string species = in.Inside("mount").Or("type", ""); !species.empty()) mountType = species;
    // Sent picks "mountEvolved" even when it is nil, which reads as 0 and hides "evolved".
    in(in.Sent({"mountEvolved", "evolved"}), mountEvolved)(in.Sent({"mountGender", "gender"}), mountGender);
    in("allowBreed", allowBreed)("isBaby", isBaby)("stageIndex", stageIndex)("stageTotal", stageTotal);
    in("phase", phase)("countdownSeconds", countdownSeconds);
    in("ext_effect", ext_effect)("baby_effect", baby_effect)("evo_effect", evo_effect)("evo_rarity", evo_rarity);
    in("itemType", itemType)("evolved", evolved)("stats", stats)("extEffects", extEffects)("rarity", rarity);
    in("outfitSlots", outfitSlots);
}
