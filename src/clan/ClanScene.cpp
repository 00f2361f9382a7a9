#include "clan/ClanScene.h"

#include "clan/ClanObjectConfig.h"
#include "clan/ClanZoneManager.h"
#include "clan/ClanZoneView.h"

void CheckClanData() {
    Registry<ClanObjectConfig>::Rows();
    Registry<ClanZoneSkinConfig>::Rows();
}

void BuildClans(Node& scene) { scene.AddChild("ClanZones").Add<ClanZoneManager>(); }
