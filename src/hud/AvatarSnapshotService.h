#pragma once
// Shows in panels how players present themselves.
//
//     auto& avatar = row.Add<AvatarView>({.width = 136, .height = 208});
//     AvatarSnapshotService::RenderInto(entry.avatar, entry.username, avatar);

#include <optional>

#include "hud/AvatarView.h"
#include "protocol/Cosmetics.h"

class AvatarSnapshotService {
public:
    // With the skin and hair that everybody sees of that player; who has no avatar is bare.
    static void RenderInto(const std::optional<AvatarData>& avatar, const std::string& username, AvatarView& target);
    // The local player in his avatar, or as he is dressed while he has none.
    static void RenderSelfInto(AvatarView& target);
    // Asks for that avatar if it isn't known; it comes as NetworkEvents::OnPlayerAvatarLoaded.
    static void RefreshSelf();
    // An outfit is tried on by the local player.
    static void RenderOutfitInto(const std::vector<OutfitSlotData>& slots, AvatarView& target);
    static void HideAvatar(AvatarView& target) { target.Hide(); }  // of a row that is about nobody
};
