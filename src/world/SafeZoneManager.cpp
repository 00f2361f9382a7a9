/*
 * Keeps the current list of safe zones and a view for each one that can be drawn. A new list
 * replaces the old one as a whole, and word of another map clears what is left. Both raise
 * OnZonesChanged last, so that listeners find the zones and views finished. IsAtBorder asks the
 * list and not the views, so a zone that was not drawn still counts.
 */
#include "world/SafeZoneManager.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "protocol/Protection.h"
#include "protocol/World.h"
#include "session/MapSession.h"
#include "world/MapManager.h"
#include "world/SafeZoneView.h"

void SafeZoneManager::OnSingletonAwake() {
    Listen(NetworkEvents::OnSafeZoneList, &SafeZoneManager::HandleList);
    Listen(NetworkEvents::OnServerMapInfo, [this](auto& mapId, auto&&...) { LeaveOtherMaps(mapId); });
    Log::Info("[SafeZone] Manager bootstrap OK");
    Log::Info(Filled("[SafeZone] Registry loaded: {0} skin", Registry<SafeZoneSkinConfig>::Rows().size()));
}

bool SafeZoneManager::IsAtBorder(Vec2 position) const {
    constexpr float HalfAPiece = 1, FrameWidth = 0.5f;  // the frame lies outside the zone
    return std::ranges::any_of(_zones.zones, [position](const SafeZoneEntry& zone) {
        // For a zone from x = 0 to 10, the left band runs from -1.5 to 1 and the right one from 9
        // to 11.5.
        const Rect area{zone.xMin, zone.yMin, zone.Width(), zone.Height()};
        return area.Grown(HalfAPiece + FrameWidth).Contains(position) && !area.Grown(-HalfAPiece).Contains(position);
    });
}

void SafeZoneManager::ClearAll() {
    // The map is emptied before the nodes are destroyed, and a view may be gone already, hence the
    // check.
    for (auto& [key, view] : std::exchange(_views, {}))
        if (view) Destroy(view->node);
    _zones = {};
}

// The list of a map without zones may never come.
void SafeZoneManager::LeaveOtherMaps(const std::string& mapId) {
    // A list that came before the news of its own map survives it, even when the two spell the id
    // in different case.
    if (_zones.zones.empty() || Utf8::EqualsIgnoringCase(_zones.mapId, mapId)) return;
    ClearAll();
    OnZonesChanged();
}

// Far beyond any map neighbouring places are the same number, and the pictures of a frame would be repeated forever.
static bool CanLieOnAMap(const SafeZoneEntry& zone) {
    constexpr float Furthest = MapManager::LargestMapSize / 2;
    // A coordinate that is not a number fails this comparison too, so its zone is refused.
    const auto isInside = [](float at) { return std::abs(at) <= Furthest; };
    return isInside(zone.xMin) && isInside(zone.yMin) && isInside(zone.xMax) && isInside(zone.yMax);
}

void SafeZoneManager::HandleList(const SafeZoneListMessage& message) {
    Log::Info(Filled("[SafeZone] ◄ safezone_list: {0} zone (map {1})", message.zones.size(), message.mapId));
    ClearAll();
    _zones = message;
    if (_zones.mapId.empty()) _zones.mapId = MapSession::CurrentMapId();
    for (const SafeZoneEntry& zone : message.zones) {
        if (_views.size() >= MostZones) break;
        // The prefix keeps a zone without an id but named "7" apart from one whose id is "7". Of
        // two zones with neither id nor name, the second is skipped as a duplicate.
        const std::string key = zone.id.empty() ? "name:" + zone.name : zone.id;
        if (_views.contains(key)) {
            Log::Warning("[SafeZone] Trùng key '" + key + "' trong safezone_list — bỏ qua zone '" + zone.name + "'.");
            continue;
        }
        if (!CanLieOnAMap(zone)) {
            Log::Warning("[SafeZone] the zone '" + zone.name + "' lies on no map");
            continue;
        }
        SafeZoneView& view = node.AddChild("SafeZone_" + zone.name).Add<SafeZoneView>();
        _views[key] = view;
        view.Apply(zone, SafeZoneSkinRegistry::Get(message.mapId, zone.id, zone.name));
    }
    OnZonesChanged();
}
