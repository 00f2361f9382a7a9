/*
 * Turns a bag entry into the texts a player reads: its name, its description and the reason it is
 * locked. Each function first finds out whether the entry holds an item or a mount, and an empty
 * entry ends in "-" or an empty string. Wordings come from L10n and Names, with the record's own
 * text handed along where it has one.
 */
#include "items/EntryTexts.h"

#include "items/SeedItem.h"
#include "items/StoneItem.h"
#include "ui/L10n.h"
#include "ui/Names.h"

Label GetDisplayName(const BagEntry& entry) {
    if (const PlayerItem* item = entry.Item()) {
        // Stones and seeds bring coloured labels of their own, so they are caught before the plain
        // name by type and tier.
        if (StoneItem::IsStone(*item)) return StoneItem::ColoredName(item->evolved, item->itemName);
        if (SeedItem::IsSeed(*item)) return SeedItem::ColoredName(item->evolved);
        return Literal(Names::OfTier("item", item->itemType, item->evolved, item->itemName));
    }
    const PlayerMount* mount = entry.Mount();
    if (!mount) return Literal("-");
    // Without its template a mount has only a dash to offer as its known name.
    const std::string known = mount->mount ? mount->mount->name : "-";
    if (mount->isPet) return Literal(Names::Thing("pet", mount->petType, known));
    return Literal(mount->mount ? Names::OfTier("mount", mount->mount->type, mount->evolved, known) : known);
}

// Why a mount can't be used, and what it has done in the arena, before what it is.
static std::string DescriptionOf(const PlayerMount& mount) {
    if (mount.isPet) return Literal(Names::About("pet", mount.petType, L10n::Get("pet.desc"))).escaped;
    std::string text;
    // Both locks can hold at once; each then adds its own line.
    if (mount.IsSeasonLocked()) text += L10n::Format("ui.mount.season_locked_desc", mount.LineCount()) + "\n";
    if (mount.IsArenaLocked()) text += L10n::Get("ui.mount.arena_locked_desc") + "\n";
    // With all four counts at zero the arena record is left out.
    if (mount.arenaWins > 0 || mount.arenaLosses > 0 || mount.arenaPoints > 0 || mount.DormantCount() > 0)
        text += L10n::Format("ui.mount.arena_record", mount.arenaWins, mount.arenaLosses, mount.arenaPoints) + "\n";
    if (!mount.mount) return text;
    return text + Literal(Names::About("mount", mount.mount->type, L10n::Get("mount.desc"))).escaped;
}

std::string WhyLocked(const BagEntry& entry) {
    // Only one reason is given: a market listing comes before the season lock, and that before the
    // arena lock.
    if (entry.IsMarketListed()) return L10n::Get("msg.market.already_listed");
    const PlayerMount* mount = entry.Mount();
    if (mount && mount->IsSeasonLocked()) return L10n::Format("msg.mount.season_locked_client", mount->LineCount());
    return mount && mount->IsArenaLocked() ? L10n::Get("msg.mount.arena_locked") : "";
}

std::string GetDescription(const BagEntry& entry) {
    if (entry.Mount()) return DescriptionOf(*entry.Mount());
    const PlayerItem* item = entry.Item();
    return item ? Literal(Names::About("item", item->itemType, item->itemDescription)).escaped : "";
}
