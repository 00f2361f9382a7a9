#pragma once
// What things are called in the player's language. What has no text goes by the name that the server gave it.

#include <string>
#include <string_view>

namespace Names {

// A kind is "item", "mount", "pet", "currency", "shop", "server" or "outfit".
std::string Thing(std::string_view kind, std::string_view type, std::string_view serverName);
std::string About(std::string_view kind, std::string_view type, std::string_view otherwise);  // what it is
inline std::string Thing(std::string_view kind, std::string_view type) { return Thing(kind, type, type); }
inline std::string Item(std::string_view type) { return Thing("item", type); }

// What has no type goes by the name that the server gave it: "Far away" has its texts at far_away.
std::string KeyOf(std::string_view serverName);
inline std::string Given(std::string_view kind, std::string_view serverName) {
    return serverName.empty() ? "" : Thing(kind, KeyOf(serverName), serverName);
}

// Where the tiers of a type differ, each has a name: a food of the fifth is bread.
std::string OfTier(std::string_view kind, std::string_view type, int tier, std::string_view serverName);
inline std::string Item(std::string_view type, int tier) { return OfTier("item", type, tier, type); }
inline std::string Mount(std::string_view type, int tier) { return OfTier("mount", type, tier, type); }

std::string Monster(std::string_view id, std::string_view serverName);
std::string Stat(std::string_view key);  // "stat.attackspeed" for "AttackSpeed"

std::string Building(std::string_view type);  // of a clan
std::string BuildingSkin(std::string_view skinKey, std::string_view buildingType);

}  // namespace Names
