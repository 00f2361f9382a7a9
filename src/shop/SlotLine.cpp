/*
 * Fills one localised line; the name is escaped to stay plain text, while the value's colour tag
 * must work.
 */
#include "shop/SlotLine.h"

#include "engine/Label.h"
#include "ui/L10n.h"
#include "ui/Names.h"

std::string FormatSlotLine(const std::string& slotType, const std::string& value) {
    return L10n::Format("ui.outfit.slot_line", Literal(Names::Item(slotType)).escaped,
                        "<color=#FF3B3B>" + value + "</color>");
}
