/*
 * Puts the bag's parts in place: quick bar, loadout button and potion progress go to the HUD's own
 * places, worn equipment and ground loot to new child nodes of the scene.
 */
#include "bag/BagScene.h"

#include "bag/BackpackButtonUI.h"
#include "bag/EquipmentPlayerManager.h"
#include "bag/GroundLootManager.h"
#include "bag/PotionProgressUI.h"
#include "bag/SubInventoryUI.h"
#include "hud/HudPlaces.h"

void BuildBag(Node& scene) {
    HudPlaces::In(HudPlace::QuickBar).node.Add<SubInventoryUI>();
    HudPlaces::In(HudPlace::Loadouts).node.Add<BackpackButtonUI>();
    HudPlaces::In(HudPlace::Progress).node.Add<PotionProgressUI>();
    scene.AddChild("Equipment").Add<EquipmentPlayerManager>();
    scene.AddChild("GroundLoot").Add<GroundLootManager>();
}
