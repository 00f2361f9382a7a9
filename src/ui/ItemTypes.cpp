#include "ui/ItemTypes.h"

#include "protocol/Fields.h"

bool ItemTypes::IsStackByEvolved(std::string_view itemType) {
    for (const auto type : {FOOD, STONE, HERB, SEED})
        if (EqualsIgnoringCase(itemType, type)) return true;
    return false;
}
