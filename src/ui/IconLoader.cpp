/*
 * Finds sprites by building a path from a folder and a name. Plain kinds go through Load, which
 * refuses names that are not plain; items and mounts go through LoadTiered, which steps down from
 * the wanted tier to one that has a picture. Shop goods and skin boxes take a substitute when they
 * have none of their own. Null can come out of each route, so callers must check.
 */
#include "ui/IconLoader.h"

#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Utf8.h"
#include "protocol/Mounts.h"
#include "ui/ItemTypes.h"
#include "ui/StatIconRegistry.h"

// Names come from the server: what is no plain name is no picture either.
static const Sprite* Load(std::string_view folder, std::string_view name) {
    return Assets::IsPlainName(name) ? Sprites::Find(std::string(folder) + std::string(name)) : nullptr;
}

static std::string Tiered(std::string_view type, int tier) { return std::string(type) + "_" + std::to_string(tier); }

// A tier that nobody drew looks like the highest one below it: what somebody owns is never an empty cell.
static const Sprite* LoadTiered(const std::string& folder, std::string_view type, int tier) {
    constexpr int HighestDrawn = 11;
    // Tier 14 starts at 11 and goes down to 1. A tier of 0 or less skips the loop.
    for (int drawn = std::min(tier, HighestDrawn); drawn > 0 && Assets::IsPlainName(type); --drawn)
        if (const Sprite* icon = Sprites::FindIfAny(folder + Tiered(type, drawn))) return icon;
    // The last try is tier 0 after a positive tier found nothing, while a negative tier is asked
    // for as it is.
    return Load(folder, Tiered(type, std::min(tier, 0)));
}

const Sprite* IconLoader::LoadItemIconByType(std::string_view type, int evolved) {
    constexpr int SeedTiers = 5;
    // Seed pictures repeat every five levels, so level 7 uses tier 2. The maximum comes first
    // because the remainder of a negative number would be negative in C++.
    const int tier = type == ItemTypes::SEED ? std::max(evolved, 0) % SeedTiers : evolved;
    // These two folders are spelt with a capital; for other types the folder is the type itself.
    // The file name keeps the type as given.
    const std::string_view folder = type == ItemTypes::WEAPON ? "Weapon" : type == "currency" ? "Currency" : type;
    return LoadTiered("ItemIcons/" + std::string(folder) + "/", type, tier);
}

const Sprite* IconLoader::LoadCurrencyIcon(std::string_view type) {
    // Gold in any spelling of capitals becomes the one constant; other names must already match
    // their file.
    return Load("ItemIcons/Currency/", Utf8::EqualsIgnoringCase(type, ItemTypes::GOLD) ? ItemTypes::GOLD : type);
}

const Sprite* IconLoader::LoadMeritIcon(std::string_view meritType) { return Load("Icons/", meritType); }
const Sprite* IconLoader::LoadQuestPointIcon() { return Sprites::Find("ItemIcons/quest/quest_point"); }
const Sprite* IconLoader::LoadStatIcon(std::string_view bonusStat) { return StatIconRegistry::Get(bonusStat); }
const Sprite* IconLoader::LoadEquipmentSlotIcon(std::string_view slotName) {
    return Load("Icons/EquipmentSlots/", slotName);
}

const Sprite* IconLoader::LoadMountIconByType(std::string_view type, int evolved) {
    // The type names both the folder and the file: "wolf" at tier 3 is MountIcons/wolf/wolf_3.
    return LoadTiered("MountIcons/" + std::string(type) + "/", type, evolved);
}

static const Sprite* LoadPetIcon(const std::string& petType) {
    const Sprite* icon = Assets::IsPlainName(petType) ? Sprites::FindIfAny("pet/" + petType + "/icon") : nullptr;
    // A pet type that is not a plain name is reported here too, as it also leaves the icon null.
    if (!icon)
        Log::Missing("[Pet] ClanPetRegistry chưa có Icon cho loài '" + petType +
                     "' → ô pet trong túi sẽ trống. Kéo sprite vào entry của loài đó.");
    return icon;
}

const Sprite* IconLoader::LoadMountOrPetIcon(const PlayerMount& mount) {
    if (mount.isPet) return LoadPetIcon(mount.petType);
    // Pets were dealt with above, so only a real mount needs its record; without one there is no
    // picture.
    return mount.mount ? LoadMountIconByType(mount.mount->type, mount.evolved) : nullptr;
}

const Sprite* IconLoader::LoadElementIcon(std::string_view element) {
    return Load("Icons/Element/", Utf8::LowerCase(element));
}

const Sprite* IconLoader::LoadShopIcon(std::string_view id, const Sprite* otherwise) {
    // Blanks round the id are cut off first, as they would become part of the path.
    const Sprite* icon = Load("ShopIcons/", Utf8::Trimmed(id));
    return icon ? icon : otherwise;
}

const Sprite* IconLoader::LoadSkinBoxIcon(std::string_view boxId) {
    return LoadShopIcon(boxId, Sprites::Find("ShopIcons/box-common"));
}
