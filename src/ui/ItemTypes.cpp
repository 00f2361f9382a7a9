/*
 * Tells, whatever the capitals, whether an item's levels are stacked apart.
 */
#include "ui/ItemTypes.h"

#include "engine/Utf8.h"

bool ItemTypes::IsStackByEvolved(std::string_view itemType) {
    for (const auto type : {FOOD, STONE, HERB, SEED})
        if (Utf8::EqualsIgnoringCase(itemType, type)) return true;
    return false;
}
