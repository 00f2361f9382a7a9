/*
 * Builds text keys from kinds, types and tiers and looks them up in L10n. Each lookup carries a
 * fallback, the server's name or the raw type, so that a missing text still leaves something to
 * show.
 */
#include "ui/Names.h"

#include <algorithm>

#include "engine/Utf8.h"
#include "ui/L10n.h"

std::string Names::Thing(std::string_view kind, std::string_view type, std::string_view serverName) {
    return L10n::GetOrFallback(Filled("{0}.{1}.name", kind, type), serverName);
}

std::string Names::KeyOf(std::string_view serverName) {
    std::string key = Utf8::LowerCase(serverName);
    std::ranges::replace(key, ' ', '_');
    return key;
}

std::string Names::OfTier(std::string_view kind, std::string_view type, int tier, std::string_view serverName) {
    const std::string key = Filled("{0}.{1}.name.{2}", kind, type, tier);
    // Goes from the narrowest key to the widest: tier 5 of "food" tries item.food.name.5, then
    // item.food.name, then the server's name.
    return L10n::HasKey(key) ? L10n::Get(key) : Thing(kind, type, serverName);
}

std::string Names::About(std::string_view kind, std::string_view type, std::string_view otherwise) {
    return L10n::GetOrFallback(Filled("{0}.{1}.desc", kind, type), otherwise);
}

std::string Names::Monster(std::string_view id, std::string_view serverName) {
    return L10n::GetOrFallback("monster." + std::string(id), serverName);
}

std::string Names::Stat(std::string_view key) { return L10n::GetOrFallback("stat." + Utf8::LowerCase(key), key); }

std::string Names::Building(std::string_view type) {
    return L10n::GetOrFallback("clan.building." + std::string(type), type);
}

// The building's name stands in for {0} of the skin's name, when that has one.
std::string Names::BuildingSkin(std::string_view skinKey, std::string_view buildingType) {
    // The empty fallback marks a missing pattern. Then the raw skin key is put before the
    // building's name, so "frost" on "Hall" reads "frost Hall".
    const std::string pattern = L10n::GetOrFallback("building_skin.name." + std::string(skinKey), "");
    return pattern.empty() ? std::string(skinKey) + " " + Building(buildingType)
                           : Filled(pattern, Building(buildingType));
}
