/*
 * Lists the seeds in the bag and shows one kind of them as a button. In builds the empty chip
 * inside a box, and Show fills it; Show may be called again to turn the same chip into another
 * seed, but never before In, which sets the references it uses.
 */
#include "garden/SeedChip.h"

#include "engine/Widgets.h"
#include "garden/Garden.h"
#include "items/CellFrame.h"
#include "items/InventoryController.h"
#include "items/SeedItem.h"
#include "ui/IconLoader.h"
#include "ui/ItemTypes.h"

std::vector<OwnedSeed> OwnedSeeds() {
    std::vector<OwnedSeed> seeds;
    const auto bag = InventoryController::Instance;
    // Without an inventory the list is simply empty.
    if (!bag) return seeds;
    for (int tier = 0; tier <= SeedItem::MaxTier; ++tier)
        for (int yield = 1; yield <= SeedItem::MaxYield; ++yield) {
            // Each pair of tier and yield has its own kind, and the bag is asked for each; the
            // loops give the order by tier, then yield.
            const int kind = SeedItem::Evolved(tier, yield), count = bag->GetTotalQuantity(ItemTypes::SEED, kind);
            if (count > 0) seeds.push_back({kind, count});
        }
    return seeds;
}

SeedChip SeedChip::In(Box& box) {
    constexpr float Cell = 116;
    SeedChip chip;
    Button& button = box.Button({}, {.width = Width, .height = Height});
    chip.button = button;
    chip.cell = button.Layers({.frame = "ui/cell/common", .at = At::Top, .width = Cell, .height = Cell});
    chip.icon = chip.cell->Image("", {.at = At::Centre});
    chip.count = chip.cell->Text(
        {.outline = Palette::Ink, .at = At::BottomRight, .width = Fit, .margin = {.right = 8}, .name = "count"});
    chip.worth = button.Text(
        {.align = Align::Centre, .markup = true, .wraps = false, .outline = Palette::Ink, .at = At::BottomEdge});
    return chip;
}

void SeedChip::Show(const OwnedSeed& seed) {
    const int tier = SeedItem::Tier(seed.kind);
    button->node.name = "Seed_" + std::to_string(seed.kind);
    cell->SetFrame(CellFrame(StatRarity(tier)));
    icon->Set(IconLoader::LoadItemIconByType(ItemTypes::SEED, seed.kind));
    count->Set(std::to_string(seed.count));
    worth->Set(Garden::Worth(tier, SeedItem::Yield(seed.kind)));
}
