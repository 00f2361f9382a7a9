#include "bag/BagScene.h"

#include "bag/GroundLootManager.h"
#include "bag/PotionProgressUI.h"
#include "hud/HudPlaces.h"

void BuildBag(Node& scene) {
    HudPlaces::In(HudPlace::Progress).node.Add<PotionProgressUI>();
    scene.AddChild("GroundLoot").Add<GroundLootManager>();
}
