#pragma once
// Shows the land of the clans on this map and what happens on it. What is known of it stands in session/ClanZones.h.

#include <map>

#include "engine/Singleton.h"
#include "protocol/ClanTerritory.h"

class ClanObjectBase;
class ClanZoneView;

class ClanZoneManager : public MonoSingleton<ClanZoneManager> {
public:
    // Records and picture are new: of one building alone, of a clan's whole land, or, without a clan, of all there is.
    // Whoever shows something of it keeps ids and looks again.
    constinit static inline Event<const std::string& /*clanId*/, const std::string& /*objectId*/> OnChanged;

    void OnFrame() override;

protected:
    void OnSingletonAwake() override;

private:
    static constexpr size_t MostZones = 100;  // whatever the server says

    void HandleList(const ClanZoneListMessage& message);
    void HandleUpsert(const ClanZoneData& zone);
    void HandleRemoved(const std::string& clanId);
    void HandleObjectDamaged(const ClanObjectDamagedMessage& message);
    void HandleObjectDestroyed(const std::string& objectId);
    void HandleBuildMode(const ClanBuildModeMessage& message);
    void HandleTurretFire(const ClanTurretFireMessage& message);
    void HandleRoomReconnected();
    void Show(const ClanZoneData& zone);
    void ClearAll();

    std::map<std::string, Ref<ClanZoneView>> _views;  // by clan
    double _nextShieldCheckAt = 0;
};
