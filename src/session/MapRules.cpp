/*
 * Turns a map's data into localized words for players: one name and a fixed row of tags. The mount
 * battle arena is sorted out first, before the map's own fields are looked at.
 */
#include "session/MapRules.h"

#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "protocol/MountBattleArena.h"
#include "session/MapSession.h"
#include "ui/L10n.h"

// Maps that the game has a name for are called by it in the player's language, others as the server calls them.
std::string MapRules::DisplayName(const MapInfoDto& map) {
    // Mode or id is enough here, while the tags go by the mode alone.
    if (MountBattleArena::IsArenaMode(map.mode) || MountBattleArena::IsArenaMap(map.id))
        return L10n::Get("map.name.mount_battle");
    return L10n::GetOrFallback("map.name." + map.id, map.name);
}

std::array<std::string, MapRules::INFO_SLOT_COUNT> MapRules::BuildInfoTags(const MapInfoDto& map) {
    // The other five slots stay empty strings.
    if (MountBattleArena::IsArenaMode(map.mode)) return {L10n::Get("map.tag.mount_battle")};
    // Whatever isn't "brutal", an empty mode included, is shown as casual.
    const bool isBrutal = Utf8::EqualsIgnoringCase(map.lootMode, "brutal");
    return {L10n::Get(map.pvpEnabled ? "map.tag.pvp" : "map.tag.pve"),
            L10n::Get(isBrutal ? "map.tag.brutal" : "map.tag.casual"),
            L10n::Get(map.clanBuild ? "map.tag.clan_zone" : "map.tag.no_clan_zone"),
            L10n::Format("map.tag.size", Rounded(map.width), Rounded(map.height)),
            L10n::Get(map.allowShield ? "map.tag.shield" : "map.tag.no_shield"),
            L10n::Get(map.allowCatch ? "map.tag.catch" : "map.tag.no_catch")};
}
