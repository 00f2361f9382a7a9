/*
 * Opens itself when a crafting answer reports success and carries an item, then describes that
 * item; other answers leave it as it is.
 */
#include "crafting/ItemCraftReturnView.h"

#include "bag/EntryAbout.h"
#include "engine/Widgets.h"
#include "protocol/Workshops.h"

void ItemCraftReturnView::OnCreate() {
    Listen(NetworkEvents::OnReturnCraftItem, [this](const CraftingResult& result) {
        if (result.Type() == ResultType::Success && result.item) SetUI(*result.item);
    });
}

void ItemCraftReturnView::OnBuild() {
    _box = Window(*this, "ui.crafting.result", {.width = 880, .name = "crafted"}).Column();
}

void ItemCraftReturnView::SetUI(const PlayerItem& item) {
    Open();
    // The box outlives a result, so the previous item's lines must go first.
    _box->RemoveAll();
    if (item.evolved > 0)
        _box->Text("ui.crafting.evolved", {.colour = Palette::Good, .align = Align::Centre, .width = Fill});
    AddEntryAbout(*_box, BagEntry(item), {});
}
