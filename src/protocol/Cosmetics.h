/*
 * Describes skins, the outfits made of them and the avatar that others see. An outfit's slots
 * carry bonuses, while an avatar's slots carry only a type and an evolved number, so an avatar
 * cannot be turned back into an outfit. Read fills each record, nested slots included, and the
 * events pass on whole lists, the results of requests, or the avatar of a named player. Optional
 * members are to be checked before use.
 */
#pragma once
// Skins are assembled into outfits; one outfit is shown as the player's avatar.

#include <array>

#include "engine/Event.h"
#include "protocol/Fields.h"

// An outfit has one of each.
constexpr std::array<const char*, 5> SkinTypes{"helmet", "armor", "cloak", "weapon", "boots"};

struct PlayerSkinData {
    std::string id, playerId;
    std::string skinType;  // also the part of the body it covers
    int evolved = 0;
    std::string boxKey;

    void Read(const Fields& in) {
        in("id", id)("playerId", playerId)("skinType", skinType)("evolved", evolved)("boxKey", boxKey);
    }
};

struct OutfitSlotData {
    std::string slotType;
    int evolved = 0;
    std::string bonusStat;
    float bonusValue = 0;
    // With an activeSet of 3, the bonus counts from the third piece worn.
    int activeSet = 0;  // pieces to wear for the bonus to count
    std::string bonusRarity;

    void Read(const Fields& in) {
        in("slotType", slotType)("evolved", evolved)("bonusStat", bonusStat)("bonusValue", bonusValue);
        in("activeSet", activeSet)("bonusRarity", bonusRarity);
    }
};

struct PlayerOutfitData {
    std::string id, playerId, name;
    bool isDefault = false, isActive = false, isMarketListed = false;
    std::vector<OutfitSlotData> slots;

    void Read(const Fields& in) {
        in("id", id)("playerId", playerId)("name", name)("isDefault", isDefault)("isActive", isActive);
        in("isMarketListed", isMarketListed)("slots", slots);
    }
};

// A cut-down OutfitSlotData without the bonus fields.
struct AvatarSlot {
    std::string slotType;
    int evolved = 0;

    void Read(const Fields& in) { in("slotType", slotType)("evolved", evolved); }
};

struct AvatarData {
    std::string name, outfitId;
    std::vector<AvatarSlot> slots;

    void Read(const Fields& in) { in("name", name)("outfitId", outfitId)("slots", slots); }
};

struct AssembleOutfitResultMessage {
    bool success = false;
    std::string message;
    std::optional<PlayerOutfitData> outfit;

    void Read(const Fields& in) {
        in("success", success)("message", message);
        // A failed assembly leaves outfit unset, so success has to be read before this.
        if (success) in("outfit", outfit);
        // Runs after the outfit is read and so overrides whatever the server sent for the flag.
        // The test is needed because outfit can be unset even after a success.
        if (outfit) outfit->isMarketListed = false;  // it has just been made
    }
};

struct ToggleOutfitResultMessage {
    bool success = false;
    std::string outfitId;
    bool isActive = false;

    void Read(const Fields& in) { in("success", success)("outfitId", outfitId)("isActive", isActive); }
};

struct ActiveOutfitResultMessage {
    bool success = false;
    std::string message, outfitId;

    void Read(const Fields& in) { in("success", success)("message", message)("outfitId", outfitId); }
};

struct SetAvatarResultMessage {
    bool success = false;
    std::string message;
    std::optional<AvatarData> avatar;

    // The avatar is read whatever success says, unlike the outfit in AssembleOutfitResultMessage,
    // so its presence does not prove that the change was accepted.
    void Read(const Fields& in) { in("success", success)("message", message)("avatar", avatar); }
};

struct PlayerAvatarMessage {
    std::string username;
    std::optional<AvatarData> avatar;

    void Read(const Fields& in) { in("username", username)("avatar", avatar); }
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const std::vector<PlayerSkinData>&> OnPlayerSkinsLoaded;
inline constinit Event<const std::vector<PlayerOutfitData>&> OnPlayerOutfitsLoaded;
inline constinit Event<const AssembleOutfitResultMessage&> OnAssembleOutfitResult;
inline constinit Event<const ToggleOutfitResultMessage&> OnToggleOutfitResult;
inline constinit Event<const ActiveOutfitResultMessage&> OnActiveOutfitResult;
inline constinit Event<const SetAvatarResultMessage&> OnSetAvatarResult;
inline constinit Event<const PlayerAvatarMessage&> OnPlayerAvatarLoaded;
// The skin is a pointer because a reference could not express that there is none. Test it before
// use and do not rely on the bool alone.
inline constinit Event<bool, const std::string&, const PlayerSkinData*>
    OnOpenSkinBoxResult;  // null when no skin was won
}  // namespace NetworkEvents
