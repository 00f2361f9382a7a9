/*
 * Builds a captioned slot in a row and switches its picture between the faint hint of an empty
 * slot and the icon of a picked entry. In returns a slot that already shows the hint.
 */
#include "crafting/CraftButton.h"

#include "bag/UIInventoryItem.h"
#include "engine/Widgets.h"
#include "ui/IconLoader.h"

CraftButton& CraftButton::In(Box& row, const char* caption, const char* wanted, std::function<void()> onClick,
                             std::string name) {
    constexpr float Size = 144, Width = 272;
    auto& column = row.Column({.gap = 12, .align = Align::Centre, .width = Width});
    CraftButton& slot = column.node.Add<CraftButton>();
    // Only the pointer is kept, and ResetIcon reads it again later, so the text must outlive the
    // slot, as a literal does.
    slot._wanted = wanted;
    slot._slot =
        column.Button(std::move(onClick), {.frame = "ui/cell/empty", .width = Size, .height = Size, .name = name});
    slot._icon = slot._slot->Image("", {.at = At::Centre});
    column.Text(caption, {.colour = Palette::Quiet, .align = Align::Centre, .width = Fill});
    slot.ResetIcon();
    return slot;
}

void CraftButton::SetIcon(const BagEntry& entry) {
    const PlayerItem* item = entry.Item();
    const Sprite* icon = item ? IconLoader::LoadItemIconByType(item->itemType, item->evolved) : nullptr;
    // An entry without a picture brings back the hint instead of leaving the former icon there.
    if (!icon) return ResetIcon();
    _hasIcon = true;
    _icon->Set(icon);
    // Undoes the faintness that ResetIcon left; Show undoes HideIcon.
    _icon->opacity = 1;
    _icon->Show();
    _slot->SetFace(CellFrame(entry));
}

void CraftButton::ResetIcon() {
    constexpr float Faint = 0.4f;
    _hasIcon = false;
    _icon->Set(_wanted);
    _icon->opacity = Faint;
    _icon->Show();
    _slot->SetFace("ui/cell/empty");
}

// _hasIcon stays as it was, so a picked slot still counts as picked.
void CraftButton::HideIcon() { _icon->Hide(); }
