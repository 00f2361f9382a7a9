/*
 * Checks an entry against the quick bar's rules one after another and returns the first refusal,
 * or nothing if it may go there. The order decides which reason the player reads: what the thing
 * is comes before its lock, and a full bar comes last.
 */
#include "bag/QuickBarRules.h"

#include "items/EntryTexts.h"
#include "items/InventoryController.h"
#include "items/PotionItem.h"
#include "items/SeedItem.h"
#include "ui/L10n.h"

// Needs an entry that holds something, as whatever is no item is read as a mount.
std::string LogLabel(const BagEntry& entry) {
    if (entry.Item()) return "Item[" + entry.Item()->itemType + "|id=" + entry.Id() + "]";
    return "Mount[" + (entry.Mount()->mount ? entry.Mount()->mount->type : "") + "|id=" + entry.Id() + "]";
}

std::optional<Refusal> WhyNotOnQuickBar(const BagEntry& entry) {
    const std::string label = "[Inventory] " + LogLabel(entry);
    if (const PlayerItem* item = entry.Item()) {
        // Herbs and seeds come before canSelected, so that they get their own notice rather than
        // the general one.
        if (PotionItem::IsHerb(*item)) return Refusal{.notice = L10n::Get("msg.potion.herb_only")};
        if (SeedItem::IsSeed(*item)) return Refusal{.notice = L10n::Get("msg.garden.seed_only")};
        if (!item->canSelected)
            return Refusal{.notice = L10n::Get("msg.not_for_quick_bar"),
                           .log = label + " canSelected=false → bị chặn, không thể cất vào SubInventory"};
    }
    const PlayerMount* mount = entry.Mount();
    if (mount && mount->IsBaby())
        return Refusal{.notice = L10n::Get("msg.mount.too_young"),
                       .log = label + " is_baby=true → chặn SubInventory, mount chưa trưởng thành không thể equip"};
    // Only logged, with no notice for the player. A pet that is still a baby has already been
    // refused above as too young.
    if (mount && mount->isPet) return Refusal{.log = label + " isPet=true → chặn SubInventory, pet không cưỡi được"};
    if (entry.IsLocked())
        return Refusal{.notice = WhyLocked(entry),
                       .log = entry.IsMarketListed() ? label + " isMarketListed=true → chặn SubInventory" : ""};
    if (InventoryController::Instance->IsSubInventoryFull())
        return Refusal{.notice = L10n::Get("msg.quick_bar_full"),
                       .log = "[Inventory] SubInventory đã đầy → không thể thêm " + LogLabel(entry)};
    return {};
}
