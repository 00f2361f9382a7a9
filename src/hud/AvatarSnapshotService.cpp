/*
 * Turns an avatar, the local player's equipment or an outfit into slots for an AvatarView; the
 * paths meet in RenderInto, where the username decides the look and the slots decide the clothes.
 */
#include "hud/AvatarSnapshotService.h"

#include "actors/FigureKinds.h"
#include "items/InventoryController.h"
#include "session/Cosmetics.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"

void AvatarSnapshotService::RenderInto(const std::optional<AvatarData>& avatar, const std::string& username,
                                       AvatarView& target) {
    target.ApplySlots(FigureKinds::LookOf(username), avatar ? avatar->slots : std::vector<AvatarSlot>());
    target.Show();
}

void AvatarSnapshotService::RenderSelfInto(AvatarView& target) {
    const std::string username = GameManager::Username();
    // A chosen avatar wins over the equipment. Without one, the worn items become the slots, and a
    // missing bag or empty places simply leave the figure with fewer clothes.
    if (const AvatarData* chosen = Cosmetics::CachedPlayerAvatar()) return RenderInto(*chosen, username, target);
    AvatarData worn;
    if (const auto bag = InventoryController::Instance)
        for (const BagEntry& entry : bag->In(BagPlace::Worn))
            if (const PlayerItem* item = entry.Item()) worn.slots.push_back({item->itemType, item->evolved});
    RenderInto(worn, username, target);
}

void AvatarSnapshotService::RefreshSelf() {
    // A cached avatar needs no request.
    if (!Cosmetics::CachedPlayerAvatar()) NetworkSender::SendLoadPlayerAvatar();
}

void AvatarSnapshotService::RenderOutfitInto(const std::vector<OutfitSlotData>& slots, AvatarView& target) {
    AvatarData avatar;
    for (const OutfitSlotData& slot : slots) avatar.slots.push_back({slot.slotType, slot.evolved});
    RenderInto(avatar, GameManager::Username(), target);
}
