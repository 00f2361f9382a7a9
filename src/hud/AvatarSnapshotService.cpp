#include "hud/AvatarSnapshotService.h"

#include "actors/FigureKinds.h"
#include "session/GameManager.h"

void AvatarSnapshotService::RenderInto(const std::optional<AvatarData>& avatar, const std::string& username,
                                       AvatarView& target) {
    target.ApplySlots(FigureKinds::LookOf(username), avatar ? avatar->slots : std::vector<AvatarSlot>());
    target.Show();
}

void AvatarSnapshotService::RenderOutfitInto(const std::vector<OutfitSlotData>& slots, AvatarView& target) {
    AvatarData avatar;
    for (const OutfitSlotData& slot : slots) avatar.slots.push_back({slot.slotType, slot.evolved});
    RenderInto(avatar, GameManager::Username(), target);
}
