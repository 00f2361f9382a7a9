#include "shop/SlotLine.h"

#include "engine/Label.h"
#include "ui/L10n.h"

std::string FormatSlotLine(const std::string& slotType, const std::string& value) {
    const std::string name = L10n::GetOrFallback("item." + slotType + ".name", slotType);
    return L10n::Format("ui.outfit.slot_line", Literal(name).escaped, "<color=#FF3B3B>" + value + "</color>");
}
