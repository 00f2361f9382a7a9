/*
 * Offers five equipment types as a row of picture buttons; a double click on one raises OnSelected
 * with type and picture, then closes the panel.
 */
#include "crafting/ItemTypeSelectorView.h"

#include "engine/Widgets.h"
#include "ui/DoubleClickHandler.h"
#include "ui/IconLoader.h"

void ItemTypeSelectorView::OnBuild() {
    // This order is the one on screen and differs from the enum's, so each type carries its own
    // name instead of being looked up by position.
    constexpr std::pair<ItemType, const char*> types[] = {{ItemType::weapon, "weapon"},
                                                          {ItemType::armor, "armor"},
                                                          {ItemType::helmet, "helmet"},
                                                          {ItemType::boots, "boots"},
                                                          {ItemType::cloak, "cloak"}};
    auto& box = Window(*this, "ui.item_type.choose", {.name = "itemTypes"});
    auto& row = box.Row({.gap = 20, .width = Fit});
    for (const auto& [type, name] : types) {
        const Sprite* picture = IconLoader::LoadItemIconByType(name, 0);
        auto& button = row.Button({}, {.frame = "ui/cell/common", .width = 144, .height = 144, .name = name});
        button.Image("", {.at = At::Centre}).Set(picture);
        // Type and picture are captured by value, since the callback runs long after the loop.
        button.node.Add<DoubleClickHandler>().SetCallback([this, type, picture] {
            OnSelected(type, picture);
            Close();
        });
    }
    box.Text("ui.item_type.hint", {.colour = Palette::Quiet, .align = Align::Centre, .width = Fill});
}
