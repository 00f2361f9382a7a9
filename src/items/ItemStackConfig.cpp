/*
 * Answers which types are split into capped stacks, and spreads a total over cells. Both type
 * questions go through CapOf and the one table of caps. The cell arithmetic takes the cap as an
 * argument and never looks a type up.
 */
#include "items/ItemStackConfig.h"

#include <algorithm>
#include <limits>

#include "engine/Utf8.h"
#include "protocol/Items.h"
#include "ui/ItemTypes.h"

static constexpr std::pair<std::string_view, int> Caps[] = {
    {ItemTypes::IRON, ItemTypes::MAX_STACK_IRON},         {ItemTypes::WOOD, ItemTypes::MAX_STACK_WOOD},
    {ItemTypes::MATERIAL, ItemTypes::MAX_STACK_MATERIAL}, {ItemTypes::FOOD, ItemTypes::MAX_STACK_FOOD},
    {ItemTypes::ROPE, ItemTypes::MAX_STACK_ROPE},         {ItemTypes::PUMPKIN, ItemTypes::MAX_STACK_PUMPKIN},
    {ItemTypes::STONE, ItemTypes::MAX_STACK_STONE},       {ItemTypes::HERB, ItemTypes::MAX_STACK_HERB},
    {ItemTypes::SEED, ItemTypes::MAX_STACK_SEED}};

// Ignores case. The pointer leads into the static table, and null means that the type has no cap.
static const auto* CapOf(std::string_view itemType) {
    const auto cap =
        std::ranges::find_if(Caps, [&](auto& row) { return Utf8::EqualsIgnoringCase(row.first, itemType); });
    return cap == std::end(Caps) ? nullptr : cap;
}

bool ItemStackConfig::IsStackSplittable(std::string_view itemType) { return CapOf(itemType) != nullptr; }

int ItemStackConfig::GetMaxStack(std::string_view itemType) {
    const auto* cap = CapOf(itemType);
    return cap ? cap->second : std::numeric_limits<int>::max();
}

int ItemStackConfig::SlotCount(int totalQty, int maxStack) {
    if (maxStack <= 0) return 1;
    // 250 at a cap of 99 take 2 + 1 = 3 cells, and a total of 0 still takes one.
    return std::max(1, totalQty / maxStack + (totalQty % maxStack > 0));
}

int ItemStackConfig::QuantityForSlot(int totalQty, int maxStack, int slotIndex) {
    if (maxStack <= 0) return totalQty;
    // In 64 bits, as the cap may be the largest int. 250 at 99 give 99, 99, 52, then 0.
    return int(std::clamp<int64_t>(totalQty - int64_t(maxStack) * slotIndex, 0, maxStack));
}

ItemStackConfig::Key ItemStackConfig::KeyOf(const PlayerItem& item) {
    return {Utf8::LowerCase(item.itemType), ItemTypes::IsStackByEvolved(item.itemType) ? item.evolved : 0};
}
