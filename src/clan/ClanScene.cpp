/*
 * Reads the clan's data tables once so that a bad row shows early, and puts the clan's parts into
 * a scene. Managers get child nodes of their own; the buttons and the indicator go onto nodes of
 * the HUD.
 */
#include "clan/ClanScene.h"

#include "clan/ClanNearbyButtons.h"
#include "clan/ClanNotices.h"
#include "clan/PetCamIndicator.h"
#include "clan/WildPetCaptureManager.h"
#include "clan/WildRopeActionButton.h"
#include "engine/Camera.h"
#include "hud/HudPlaces.h"
#include "land/BuildingKind.h"
#include "land/ClanZoneManager.h"
#include "land/ClanZoneView.h"

void CheckClanData() {
    Registry<BuildingKind>::Rows();
    Registry<ClanZoneSkinConfig>::Rows();
}

void BuildClans(Node& scene) {
    scene.AddChild("ClanZones").Add<ClanZoneManager>();
    scene.AddChild("ClanNotices").Add<ClanNotices>();
    HudPlaces::In(HudPlace::Near).node.Add<ClanNearbyButtons>();
    scene.AddChild("WildPetCaptures").Add<WildPetCaptureManager>();
    HudPlaces::In(HudPlace::Near).node.Add<WildRopeActionButton>();
    // The indicator is handed its camera as it is made.
    HudPlaces::In(HudPlace::CarriedPet).node.Add<PetCamIndicator>(scene.AddChild("PetCamera").Add<Camera>());
}
