/*
 * Collects the sprites of two folders in one map, keyed by their path below the folder in small
 * letters, and adds aliases for other spellings. The constructor of Icons fills the map, and
 * lookups lower the case of their key in the same way.
 */
#include "ui/StatIconRegistry.h"

#include <map>

#include "engine/Log.h"
#include "engine/PerLogin.h"
#include "engine/Picture.h"
#include "engine/Utf8.h"

namespace {

struct Icons {
    std::map<std::string, const Sprite*> byKey;  // in small letters

    Icons() {
        // "Icons/Stat/Health" is kept as "health". Effects come second, so an effect replaces a
        // stat of the same key.
        for (const std::string path : {"Icons/Stat/", "Icons/Effect/"})
            for (const Sprite* icon : Sprites::AllBelow(path))
                byKey[Utf8::LowerCase(icon->name.substr(path.size()))] = icon;
        // As players' records and pets' stat lines call what the others name after its kind.
        constexpr std::pair<const char*, const char*> aliases[] = {{"maxhealth", "health"},     {"atk", "damage"},
                                                                   {"atkspeed", "attackspeed"}, {"iron_up", "ironup"},
                                                                   {"mat_up", "matup"},         {"wood_up", "woodup"}};
        // An alias never displaces an icon that bears that name itself, and one without a target
        // is left out, so no null gets into the map.
        for (const auto& [alias, key] : aliases)
            if (byKey.contains(key)) byKey.try_emplace(alias, byKey[key]);
    }
    const Sprite* Find(std::string_view key) const {
        const auto found = byKey.find(Utf8::LowerCase(key));
        return found == byKey.end() ? nullptr : found->second;
    }
};
PerRun<Icons> icons;

}  // namespace

const Sprite* StatIconRegistry::Get(std::string_view key) {
    const Sprite* icon = icons->Find(key);
    if (!icon && !key.empty()) Log::Missing("[StatIconRegistry] no icon for '" + std::string(key) + "'");
    return icon;
}

const Sprite* StatIconRegistry::GetSmall(std::string_view key) {
    const Sprite* icon = Get(key);
    // "Icons/Stat/Health" leads to "Icons/Inline/Health": only the part after the last slash
    // counts.
    return icon ? Sprites::Find("Icons/Inline/" + icon->name.substr(icon->name.rfind('/') + 1)) : nullptr;
}

// Leaves no warning, unlike Get, so it suits keys that may have no icon.
bool StatIconRegistry::Has(std::string_view key) { return icons->Find(key); }

const std::map<std::string, const Sprite*>& StatIconRegistry::Lookup() { return icons->byKey; }
