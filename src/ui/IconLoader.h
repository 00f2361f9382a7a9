#pragma once
// The picture of whatever a list, a reward or a price names. Null when there is none: the caller goes without.

#include <string_view>

struct PlayerMount;
struct Sprite;

class IconLoader {
public:
    static const Sprite* LoadItemIconByType(std::string_view type, int evolved);
    static const Sprite* LoadCurrencyIcon(std::string_view type);  // "gold", "red_diamond", "green_diamond"
    static const Sprite* LoadMeritIcon(std::string_view meritType);
    static const Sprite* LoadQuestPointIcon();
    static const Sprite* LoadMountIconByType(std::string_view type, int evolved);
    static const Sprite* LoadMountOrPetIcon(const PlayerMount& mount);
    static const Sprite* LoadElementIcon(std::string_view element);  // a pet's: "ember"
    // Servers sell what they like, and few things are drawn.
    static const Sprite* LoadShopIcon(std::string_view id, const Sprite* otherwise);
    static const Sprite* LoadSkinBoxIcon(std::string_view boxId);  // a plain box's where it has none
    static const Sprite* LoadEquipmentSlotIcon(std::string_view slotName);

    // ---- used nowhere else

    static const Sprite* LoadStatIcon(std::string_view bonusStat);
};
