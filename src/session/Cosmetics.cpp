/*
 * Keeps the local player's skins, outfits and avatar as the server told them, and adjusts them
 * when results of buying, wearing or selling arrive. A list is unset until its first answer; the
 * small changes then do nothing, while a full answer replaces the list. Many results are applied
 * here at once and followed by a request for the full list, which has the last word. Changes to a
 * list are announced with a copy of the whole list, and the result's own event comes after them.
 */
#include "session/Cosmetics.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "protocol/Cosmetics.h"
#include "protocol/Items.h"
#include "protocol/Sales.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/Notify.h"

void Cosmetics::AddSkinToCache(const PlayerSkinData& skin) {
    auto& skins = _state->skins;
    // Starting a list here would make one skin pass for the whole collection.
    if (!skins) return;
    // A skin without an id can't be compared, so it is added even if a like one is there.
    const bool isKnown = !skin.id.empty() && std::ranges::find(*skins, skin.id, &PlayerSkinData::id) != skins->end();
    if (isKnown) return;
    skins->push_back(skin);
    // The copy lets listeners change the cached list through this class without altering the one
    // they are reading.
    NetworkEvents::OnPlayerSkinsLoaded(std::vector(*skins));
}

// Skins without an id stay, even if skinIds holds an empty one, as a failed lookup of an id might.
// The event is raised only if something went.
void Cosmetics::RemoveSkins(const std::vector<std::string>& skinIds) {
    auto& skins = _state->skins;
    if (!skins) return;
    const auto removed = std::erase_if(*skins, [&](const PlayerSkinData& skin) {
        return !skin.id.empty() && std::ranges::find(skinIds, skin.id) != skinIds.end();
    });
    if (removed) NetworkEvents::OnPlayerSkinsLoaded(std::vector(*skins));
}

void Cosmetics::RemoveOutfit(const std::string& outfitId) {
    auto& outfits = _state->outfits;
    if (!outfits || outfitId.empty()) return;
    const auto removed = std::erase_if(*outfits, [&](const PlayerOutfitData& outfit) { return outfit.id == outfitId; });
    if (removed) NetworkEvents::OnPlayerOutfitsLoaded(std::vector(*outfits));
}

// mark points to the flag to set, so one method serves both isActive and isMarketListed. A flag
// that already has the value raises no event, which spares listeners a needless rebuild.
void Cosmetics::Mark(const std::string& outfitId, bool PlayerOutfitData::* mark, bool value) {
    auto& outfits = _state->outfits;
    if (!outfits || outfitId.empty()) return;
    const auto outfit = std::ranges::find(*outfits, outfitId, &PlayerOutfitData::id);
    if (outfit == outfits->end() || (*outfit).*mark == value) return;
    (*outfit).*mark = value;
    NetworkEvents::OnPlayerOutfitsLoaded(std::vector(*outfits));
}

void Cosmetics::SetOutfitMarketListed(const std::string& outfitId, bool isListed) {
    Mark(outfitId, &PlayerOutfitData::isMarketListed, isListed);
}

// ---- lists

void Cosmetics::HandlePlayerSkinsRaw(const Fields& in) {
    std::vector<PlayerSkinData> skins;
    in("skins", skins);
    // An empty answer also sets the list: from then on it counts as loaded, and AddSkinToCache may
    // add to it.
    _state->skins = skins;
    NetworkEvents::OnPlayerSkinsLoaded(skins);
}

void Cosmetics::HandlePlayerOutfitsRaw(const Fields& in) {
    std::vector<PlayerOutfitData> outfits;
    in("outfits", outfits);
    _state->outfits = outfits;
    NetworkEvents::OnPlayerOutfitsLoaded(outfits);
}

// ---- outfits

void Cosmetics::HandleAssembleOutfitResultRaw(const Fields& in) {
    const auto result = in.As<AssembleOutfitResultMessage>();
    if (result.success) {
        // The result itself changes neither list here, so both are asked for again.
        NetworkSender::SendLoadPlayerSkinsForce();
        NetworkSender::SendLoadPlayerOutfitsForce();
    }
    NetworkEvents::OnAssembleOutfitResult(result);
}

void Cosmetics::HandleToggleOutfitResultRaw(const Fields& in) {
    const auto result = in.As<ToggleOutfitResultMessage>();
    if (result.success) Mark(result.outfitId, &PlayerOutfitData::isActive, result.isActive);
    NetworkEvents::OnToggleOutfitResult(result);
}

void Cosmetics::HandleActiveOutfitResultRaw(const Fields& in) {
    const auto result = in.As<ActiveOutfitResultMessage>();
    if (result.success) Mark(result.outfitId, &PlayerOutfitData::isActive, true);
    // Success without an outfit id gives Mark nothing to find, so the marks have to come with a
    // fresh list.
    if (result.success && result.outfitId.empty()) NetworkSender::SendLoadPlayerOutfitsForce();
    NetworkEvents::OnActiveOutfitResult(result);
}

// ---- avatar

// A change that doesn't bring the new one leaves the old one until the server has told it.
void Cosmetics::HandleSetAvatarResultRaw(const Fields& in) {
    const auto result = in.As<SetAvatarResultMessage>();
    if (result.success && result.avatar) _state->avatar = result.avatar;
    if (result.success && !result.avatar) NetworkSender::SendLoadPlayerAvatar();
    NetworkEvents::OnSetAvatarResult(result);
}

void Cosmetics::HandlePlayerAvatarRaw(const Fields& in) {
    const auto message = in.As<PlayerAvatarMessage>();
    // A message without a name is meant for the local player. Another player's avatar is passed on
    // to listeners but not kept here.
    const bool isOwn = message.username.empty() || GameManager::IsLocalPlayer(message.username);
    if (isOwn) _state->avatar = message.avatar;
    NetworkEvents::OnPlayerAvatarLoaded(message);
}

// ---- sales and boxes

static void ShowPrice(int64_t priceAdded) {
    // The price has 64 bits and the animation takes an int, hence the narrowing. A sale that added
    // nothing shows nothing.
    if (priceAdded > 0) NetworkEvents::OnPlayerItemLootAnimation("green_diamond", Saturated<int>(priceAdded), 0);
}

void Cosmetics::HandleSellSkinResultRaw(const Fields& in) {
    const auto result = in.As<SellSkinResultMessage>();
    if (result.success) {
        // The skin disappears at once instead of staying until the answer to the request below;
        // that answer then replaces the list.
        RemoveSkins({result.skinId});
        NetworkSender::SendLoadPlayerSkinsForce();
        ShowPrice(result.priceAdded);
    }
    NetworkEvents::OnSellSkinResult(result);
}

void Cosmetics::HandleSellOutfitResultRaw(const Fields& in) {
    const auto result = in.As<SellOutfitResultMessage>();
    if (result.success) {
        RemoveOutfit(result.outfitId);
        NetworkSender::SendLoadPlayerOutfitsForce();
        ShowPrice(result.priceAdded);
    }
    NetworkEvents::OnSellOutfitResult(result);
}

void Cosmetics::HandleOpenSkinBoxResultRaw(const Fields& in) {
    const bool success = in.Or("success", false);
    std::optional<PlayerSkinData> skin;
    // Read on success alone, so a failed opening adds nothing to the cache and hands listeners a
    // null skin.
    if (success) in("skin", skin);
    if (skin) AddSkinToCache(*skin);
    // A building skin is reported by a notice and not cached here; it counts only when the box
    // held no player skin.
    if (const Value* building = in.FindMap("buildingSkin"); building && success && !skin) {
        const Fields won(*building);
        const std::string name = Names::BuildingSkin(won.Or("skinKey", ""), won.Or("buildingType", ""));
        Notify(L10n::Format("msg.shop.box_opened_building", name));
    }
    // The pointer leads to a local variable, so a listener that wants the skin after the call must
    // copy it.
    NetworkEvents::OnOpenSkinBoxResult(success, in.Or("message", ""), skin ? &*skin : nullptr);
}
