/*
 * Checks the rows that describe skins, picks one for a zone, and lays ground and frame on the
 * view's node. Get must find at least one row in the registry, because its last resort is
 * skins.front(). Apply takes the skin that was picked and leaves the laying itself to ZoneGround.
 */
#include "world/SafeZoneView.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "protocol/Protection.h"
#include "world/ZoneGround.h"

// ---- skins

void SafeZoneSkinConfig::Read(const Row& in) {
    in("skin", skin)("mapId", mapId)("safeZoneId", safeZoneId)("zoneName", zoneName);
    in("tileSize", backgroundTileSize)("margin", backgroundMargin);
    if (backgroundTileSize < 0.1f) in.Refuse("tileSize", "must be at least 0.1");
    if (backgroundMargin < 0) in.Refuse("margin", "must not be below 0");
    // The path is built from skin, so this has to come after the line that reads it.
    in.NeedsSprite("skin", "safezone/" + skin + "/ground/0");
}

const SafeZoneSkinConfig& SafeZoneSkinRegistry::Get(std::string_view mapId, std::string_view zoneId,
                                                    std::string_view zoneName) {
    const auto& skins = Registry<SafeZoneSkinConfig>::Rows();
    const auto isSame = [](std::string_view a, std::string_view b) {
        return Utf8::EqualsIgnoringCase(Utf8::Trimmed(a), Utf8::Trimmed(b));
    };
    // One search serves both keys, as key says which member to compare. An empty value matches
    // nothing; otherwise a zone without a name would take the first row that leaves zoneName
    // empty.
    const auto find = [&](std::string SafeZoneSkinConfig::* key, std::string_view value) {
        return std::ranges::find_if(skins, [&](const SafeZoneSkinConfig& skin) {
            return !value.empty() && isSame(skin.*key, value) && (skin.mapId.empty() || isSame(skin.mapId, mapId));
        });
    };
    auto found = find(&SafeZoneSkinConfig::safeZoneId, zoneId);
    // Among several matches the earliest row wins, so a row for one map must stand before a
    // general one with the same key.
    if (found == skins.end()) found = find(&SafeZoneSkinConfig::zoneName, zoneName);
    return found == skins.end() ? skins.front() : *found;
}

// ---- what is drawn

void SafeZoneView::Apply(const SafeZoneEntry& data, const SafeZoneSkinConfig& skin) {
    ZoneId = data.id;
    node.SetPosition(data.Center());
    // A width of 0 or -3 becomes 0.01, so the ground has a size above 0.
    const Vec2 size{std::max(data.Width(), 0.01f), std::max(data.Height(), 0.01f)};
    const std::string pictures = "safezone/" + skin.skin + "/";
    const auto ground =
        ZoneGround::LayOn(node, size, {pictures + "ground/", pictures, skin.backgroundTileSize, skin.backgroundMargin});
    Log::Info(Filled("[SafeZone] Render zone '{0}' (id={1}) tâm=({2},{3}) ", data.name, data.id, data.Center().x,
                     data.Center().y) +
              Filled("{0}×{1} bg={2} border={3}", size.x, size.y, ground.sprites, ground.hasBorder ? "True" : "False"));
}
