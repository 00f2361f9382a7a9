#include "garden/SeedChip.h"

#include "engine/Widgets.h"
#include "items/InventoryController.h"
#include "items/SeedItem.h"
#include "ui/IconLoader.h"
#include "ui/ItemTypes.h"

std::vector<OwnedSeed> OwnedSeeds() {
    std::vector<OwnedSeed> seeds;
    const auto bag = InventoryController::Instance;
    if (!bag) return seeds;
    for (int tier = 0; tier <= SeedItem::MaxTier; ++tier)
        for (int yield = 1; yield <= SeedItem::MaxYield; ++yield) {
            const int kind = SeedItem::Evolved(tier, yield), count = bag->GetTotalQuantity(ItemTypes::SEED, kind);
            if (count > 0) seeds.push_back({kind, count});
        }
    return seeds;
}

SeedChip SeedChip::In(Box& box) {
    SeedChip chip;
    Button& button = box.Button({}, {.frame = "ui/cell/common", .width = Size, .height = Size});
    chip.button = button;
    chip.icon = button.Image("", {.at = At::Centre});
    const auto corner = [&](At at, std::optional<Colour> colour = {}) {
        return Ref(button.Text({.colour = colour,
                                .markup = true,
                                .outline = Palette::Ink,
                                .at = at,
                                .width = Fit,
                                .margin = {8, 0, 8, 0}}));
    };
    chip.value = corner(At::TopRight);
    chip.yield = corner(At::BottomLeft, SeedItem::YieldColor);
    chip.count = corner(At::BottomRight);
    return chip;
}

void SeedChip::Show(const OwnedSeed& seed) {
    constexpr const char* Frames[] = {"ui/cell/common", "ui/cell/rare", "ui/cell/epic", "ui/cell/legend",
                                      "ui/cell/mystic"};
    const int tier = SeedItem::Tier(seed.kind);
    button->node.name = "Seed_" + std::to_string(seed.kind);
    button->SetFace(Frames[tier]);
    icon->Set(IconLoader::LoadItemIconByType(ItemTypes::SEED, seed.kind));
    value->Set("+" + std::to_string(SeedItem::Value(tier)));
    value->SetColour(SeedItem::TierColor(tier));
    yield->Set("<sprite name=\"herb\">" + std::to_string(SeedItem::Yield(seed.kind)));
    count->Set("x" + std::to_string(seed.count));
}
