/*
 * Shows the outfits handed to Open as a grid of cells beside a character that tries them on. Open
 * fills the cells and gives each its two callbacks: the first goes to TryOn, the second hands the
 * outfit to the caller and closes the panel. The one state kept between taps is which cell's
 * highlight is showing.
 */
#include "crafting/OutfitSelectorView.h"

#include "engine/Widgets.h"
#include "hud/AvatarSnapshotService.h"
#include "hud/OutfitPreviewCharacter.h"
#include "ui/DoubleClickHandler.h"
#include "ui/L10n.h"
#include "ui/Names.h"

void OutfitSelectorView::OnBuild() {
    auto& box = Window(*this, "ui.outfit.choose", {.width = 1000, .name = "outfits"});
    auto& mirror = box.Row({.frame = "ui/page", .align = Align::Centre});
    _previewCharacter = mirror.Add<OutfitPreviewCharacter>({.width = 400, .height = 480});
    constexpr float Tallest = 1100;
    auto& choices = box.List({.columns = 3, .gap = 20, .name = "choices"});
    choices.SetLimits({}, {0, Tallest});
    _slots.In(choices, [this](Box& grid) { return AddSlot(grid); });
    _nothing = box.Text("ui.outfit.none", {.align = Align::Centre, .width = Fill, .name = "nothing"});
    _hint = box.Text("ui.outfit.hint", {.colour = Palette::Quiet, .align = Align::Centre, .width = Fill});
}

OutfitSelectorView::Slot OutfitSelectorView::AddSlot(Box& grid) {
    auto& cell =
        grid.Button({}, {.frame = "ui/hud_button", .padding = All(16), .width = 284, .height = 352, .name = "outfit"});
    auto& content = cell.Column({.gap = 8, .align = Align::Centre});
    Slot slot;
    slot.avatar = content.Add<AvatarView>({.width = 232, .height = 212});
    // Markup is on for the colour tag that FormatLabel adds, and the second line is for the active
    // mark.
    slot.label = content.Text({.align = Align::Centre, .markup = true, .lines = 2, .width = Fill, .height = 96});
    slot.highlight = cell.Image("ui/select", {.at = At::Everywhere, .margin = All(-12)});
    slot.taps = cell.node.Add<DoubleClickHandler>();
    return slot;
}

static std::string FormatLabel(const std::string& name, bool isActive) {
    // The label reads markup, so a given name is escaped first; tags inside it show as plain text,
    // while the colour tag added below still works.
    const std::string shown =
        name.empty() ? L10n::Get("ui.outfit.unnamed") : Literal(Names::Given("outfit", name)).escaped;
    return isActive ? shown + "\n<color=#44FF44>" + L10n::Get("ui.outfit.active") + "</color>" : shown;
}

void OutfitSelectorView::Open(const std::vector<PlayerOutfitData>& outfits, Take onOutfitSelected) {
    UIPanelBase::Open();
    // Forgets the highlight of the last opening; the cells' own highlights are hidden one by one
    // below.
    _highlighted = nullptr;
    _previewCharacter->ResetAllItems();
    _nothing->Show(outfits.empty());
    _hint->Show(!outfits.empty());
    _slots.Show(outfits, [&](Slot& slot, const PlayerOutfitData& outfit) {
        AvatarSnapshotService::RenderOutfitInto(outfit.slots, *slot.avatar);
        slot.label->Set(FormatLabel(outfit.name, outfit.isActive));
        slot.highlight->Hide();
        // Both callbacks hold their own copy of the outfit, because the caller's list may be gone
        // by the time of a tap, as CraftController's local one is.
        slot.taps->SetCallbacks([this, highlight = slot.highlight, outfit] { TryOn(*highlight, outfit); },
                                [this, onOutfitSelected, outfit] {
                                    onOutfitSelected(outfit);
                                    Close();
                                });
    });
}

void OutfitSelectorView::TryOn(Image& highlight, const PlayerOutfitData& outfit) {
    // Hiding comes before showing: tapping the same cell again would otherwise switch off its own
    // highlight.
    if (_highlighted) _highlighted->Hide();
    _highlighted = highlight;
    highlight.Show();
    // Without the reset, pieces of the outfit tried before would stay wherever the new one has
    // nothing to put on.
    _previewCharacter->ResetAllItems();
    for (const OutfitSlotData& slot : outfit.slots) _previewCharacter->PreviewItem(slot.slotType, slot.evolved);
}
