/*
 * Builds a framed row with an empty icon and a text inside a given box; Show needs both
 * references, so a cell has to come from In first.
 */
#include "clan/MaterialCell.h"

#include "engine/Widgets.h"
#include "ui/IconLoader.h"

MaterialCell MaterialCell::In(Box& box) {
    auto& cell = box.Row({.frame = "ui/hud", .padding = Sides(12, 8), .gap = 8, .width = Fit});
    return {cell.Add<::Image>({.width = 96, .height = 96}, nullptr), cell.Text({.wraps = false})};
}

void MaterialCell::Show(std::string_view itemType, const std::string& amount, bool isEnough) {
    icon->Set(IconLoader::LoadItemIconByType(itemType, 0));
    quantity->Set(Literal(amount));
    quantity->SetColour(isEnough ? EnoughColor : MissingColor);
}
