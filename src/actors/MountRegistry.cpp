/*
 * Turns a data row into a mount whose figure borrows the rider's attack clip, and finds mounts by
 * scanning the registered rows, handing out pointers to those rows or null.
 */
#include "actors/MountRegistry.h"

#include "actors/FigureKinds.h"
#include "engine/Log.h"

void MountDefinition::Read(const Row& in) {
    std::string sprite;
    std::array<float, 2> place{};
    in("type", mountType)("tier", tier)("name", displayName)("sprite", sprite)("seat", place);
    in("sortingYOffset", sortingYOffset)("hitbox", hitbox)("moveAnimSpeedMultiplier", moveAnimSpeedMultiplier);
    in("healthbarY", healthbarY);
    // The row gives the seat as two plain numbers, x then y, so it passes through an array first.
    seat = {place[0], place[1]};
    figure = FigureKinds::OfRow(in, "mount/" + sprite, {"leg_far", "body", "leg_near"});
    // Its own thrust and its rider's blow are one.
    const std::vector<Clip>& riders = FigureKinds::Person().clips;
    *std::ranges::find(figure.clips, "attack", &Clip::name) = *std::ranges::find(riders, "attack", &Clip::name);
}

const MountDefinition* MountRegistry::GetDefinition(std::string_view mountType, int tier) {
    for (const MountDefinition& mount : Registry<MountDefinition>::Rows())
        if (mount.mountType == mountType && mount.tier == tier) return &mount;
    Log::Warning("[MountRegistry] Không tìm thấy định nghĩa: type='" + std::string(mountType) +
                 "' tier=" + std::to_string(tier));
    return nullptr;
}

// With tiers 1 and 3 on file, asking for 2 gives 1 and asking for 5 gives 3.
const MountDefinition* MountRegistry::GetHighestDefinition(std::string_view mountType, int tier) {
    const MountDefinition* highest = nullptr;
    for (const MountDefinition& mount : Registry<MountDefinition>::Rows())
        if (mount.mountType == mountType && mount.tier <= tier && (!highest || mount.tier > highest->tier))
            highest = &mount;
    // If no tier is low enough, the exact search can't succeed either; it is called for its
    // warning and its null.
    return highest ? highest : GetDefinition(mountType, tier);
}
