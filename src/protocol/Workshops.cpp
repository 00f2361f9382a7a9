#include "protocol/Workshops.h"

#include "engine/Numbers.h"

void ResultMessage::Read(const Fields& in) {
    in("Content", Content);
    const std::string type = in.Or("Type", "");
    if (EqualsIgnoringCase(type, "Success") || type == "2")
        Type = ResultType::Success;
    else if (EqualsIgnoringCase(type, "Failed") || type == "1")
        Type = ResultType::Failed;
}

void CookingResultMessage::Read(const Fields& in) {
    in("success", success)("message", message);
    consumedItemIds = in.TextsByPosition("consumedItemIds");
    newGold = in.Amount({"newGold", "new_gold"});

    const Value* food = success ? in.FindMap("resultFood") : nullptr;
    if (!food) return;
    const Fields fields(*food);
    PlayerItem& item = resultFood.emplace();
    fields("id", item.id)("itemType", item.itemType)("evolved", item.evolved)("quantity", item.quantity);
    fields("itemName", item.itemName)("itemDescription", item.itemDescription)("extEffects", item.extEffects);
    item.canSelected = true;
    item.stats = item.extEffects;
}

void StoneOpResultMessage::Read(const Fields& in) {
    in("success", success)("message", message)("tier", tier)("rollSuccess", rollSuccess)("lostCount", lostCount);
    newGold = in.Amount({"newGold", "new_gold"});
    stacks = ReadStacks(in);
    in("gained", gained)("removedMountId", removedMountId)("removedOutfitId", removedOutfitId);
    in("enhancedItemId", enhancedItemId)("statKey", statKey)("statIndex", statIndex)("newValue", newValue);
    lineTier = Saturated<int>(in.Amount({"lineTier"}));
}

void RefineResultMessage::Read(const Fields& in) {
    in("success", success)("message", message);
    newGreenDiamond = in.Amount({"newGreenDiamond", "new_green_diamond"});
    if (success) in("rune", rune);
    if (!rune) return;

    const Fields fields(*in.FindMap("rune"));
    rune->extEffects.clear();
    fields(fields.Filled({"ext_effect", "extEffects", "ext_effects"}), rune->extEffects);
    for (const Stat& line : rune->extEffects)
        if (IsRefineCount(line)) countRefine = Saturated<int>(line.value);
    std::erase_if(rune->extEffects, IsRefineCount);
    rune->stats = rune->extEffects;
}
