#pragma once
// Shows the safe zones of the map. Who stands in one is the server's to say, see session/Protection.h.

#include <map>
#include <string>
#include <vector>

#include "engine/Singleton.h"
#include "protocol/Protection.h"

class SafeZoneView;

class SafeZoneManager : public MonoSingleton<SafeZoneManager> {
public:
    static constinit inline Event<> OnZonesChanged;

    // A piece of path here leads in or out.
    bool IsAtBorder(Vec2 position) const;

    // ---- used nowhere else

    const std::string& ActiveMapId() const { return _zones.mapId; }
    const std::vector<SafeZoneEntry>& Zones() const { return _zones.zones; }
    void ClearAll();

protected:
    void OnSingletonAwake() override;

private:
    static constexpr size_t MostZones = 100;  // a map has a few

    void HandleList(const SafeZoneListMessage& message);
    void LeaveOtherMaps(const std::string& mapId);

    SafeZoneListMessage _zones;
    std::map<std::string, Ref<SafeZoneView>> _views;  // by zone
};
