/*
 * Reads the workshops' answers and brings the items in them into the shape the game uses. Food and
 * runes are read only after a success, and their extra effects are then copied over their stats. A
 * rune takes a second pass, which separates its refine count from its real effects.
 */
#include "protocol/Workshops.h"

#include "engine/Numbers.h"
#include "engine/Utf8.h"

void ResultMessage::Read(const Fields& in) {
    in("Content", Content);
    const std::string type = in.Or("Type", "");
    // The numbers match the order of ResultType: 1 is Failed, 2 is Success. Names match in any
    // case, and anything else leaves the type as it was, None in a new message.
    if (Utf8::EqualsIgnoringCase(type, "Success") || type == "2")
        Type = ResultType::Success;
    else if (Utf8::EqualsIgnoringCase(type, "Failed") || type == "1")
        Type = ResultType::Failed;
}

void CookingResultMessage::Read(const Fields& in) {
    in("success", success)("message", message);
    consumedItemIds = in.TextsByPosition("consumedItemIds");
    newGold = in.Amount({"newGold", "new_gold"});

    // A failed answer never yields food, even if it carries some.
    if (success) in("resultFood", resultFood);
    if (!resultFood) return;
    resultFood->canSelected = true;
    resultFood->stats = resultFood->extEffects;
}

void StoneOpResultMessage::Read(const Fields& in) {
    in("success", success)("message", message)("tier", tier)("rollSuccess", rollSuccess)("lostCount", lostCount);
    newGold = in.Amount({"newGold", "new_gold"});
    stacks = ReadStacks(in);
    in("gained", gained)("removedMountId", removedMountId)("removedOutfitId", removedOutfitId);
    in("enhancedItemId", enhancedItemId)("statKey", statKey)("statIndex", statIndex)("newValue", newValue);
    // Amount gives a wider integer; one that doesn't fit an int is held at its limit instead of
    // wrapping.
    lineTier = Saturated<int>(in.Amount({"lineTier"}));
}

void RefineResultMessage::Read(const Fields& in) {
    in("success", success)("message", message);
    newGreenDiamond = in.Amount({"newGreenDiamond", "new_green_diamond"});
    if (success) in("rune", rune);
    if (!rune) return;

    const Fields sent = in.Inside("rune");
    // The rune's own count stands unless a line among the effects tells another.
    countRefine = rune->countRefine;
    // The effects are read afresh, from whichever of three spellings is filled, so those of the
    // first reading must go.
    rune->extEffects.clear();
    sent(sent.Filled({"ext_effect", "extEffects", "ext_effects"}), rune->extEffects);
    for (const Stat& line : rune->extEffects)
        if (IsRefineCount(line)) countRefine = Saturated<int>(line.value);
    // Erase only after the loop has taken the count, and before the copy to `stats`. A count line
    // of 3 sets countRefine to 3 and then shows up in neither list.
    std::erase_if(rune->extEffects, IsRefineCount);
    rune->stats = rune->extEffects;
}
