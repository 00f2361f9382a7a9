#include "clan/ClanScene.h"

#include "clan/ClanNearbyButtons.h"
#include "clan/ClanObjectConfig.h"
#include "clan/ClanZoneManager.h"
#include "clan/ClanZoneView.h"
#include "hud/HudPlaces.h"

void CheckClanData() {
    Registry<ClanObjectConfig>::Rows();
    Registry<ClanZoneSkinConfig>::Rows();
}

void BuildClans(Node& scene) {
    scene.AddChild("ClanZones").Add<ClanZoneManager>();
    HudPlaces::In(HudPlace::Near).node.Add<ClanNearbyButtons>();
}
