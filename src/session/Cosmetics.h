#pragma once
// The local player's skins, outfits and avatar; null while the server has not told them. Whatever changes a list raises
// its event, OnPlayerSkinsLoaded or OnPlayerOutfitsLoaded. What was made or sold is asked for anew, and the old list
// stays until the new one comes.

#include <optional>
#include <string>
#include <vector>

#include "engine/PerLogin.h"
#include "protocol/Cosmetics.h"

class Cosmetics {
public:
    static const std::vector<PlayerSkinData>* CachedPlayerSkins() { return Known(_state->skins); }
    static const std::vector<PlayerOutfitData>* CachedPlayerOutfits() { return Known(_state->outfits); }
    static const AvatarData* CachedPlayerAvatar() { return Known(_state->avatar); }

    // A skin that was just won or bought.
    static void AddSkinToCache(const PlayerSkinData& skin);
    // They became an outfit, or were sold.
    static void RemoveSkins(const std::vector<std::string>& skinIds);
    // An outfit was taken apart or sold.
    static void RemoveOutfit(const std::string& outfitId);
    static void SetOutfitMarketListed(const std::string& outfitId, bool isListed);

    static void HandlePlayerSkinsRaw(const Fields& in);
    static void HandlePlayerOutfitsRaw(const Fields& in);
    static void HandleAssembleOutfitResultRaw(const Fields& in);
    static void HandleToggleOutfitResultRaw(const Fields& in);
    static void HandleActiveOutfitResultRaw(const Fields& in);
    static void HandleSetAvatarResultRaw(const Fields& in);
    static void HandlePlayerAvatarRaw(const Fields& in);
    static void HandleSellSkinResultRaw(const Fields& in);
    static void HandleSellOutfitResultRaw(const Fields& in);
    static void HandleOpenSkinBoxResultRaw(const Fields& in);

private:
    template <class T>
    static const T* Known(const std::optional<T>& cached) {
        return cached ? &*cached : nullptr;
    }

    static void Mark(const std::string& outfitId, bool PlayerOutfitData::* mark, bool value);

    struct State {
        std::optional<std::vector<PlayerSkinData>> skins;
        std::optional<std::vector<PlayerOutfitData>> outfits;
        std::optional<AvatarData> avatar;
    };
    static inline PerLogin<State> _state;
};
