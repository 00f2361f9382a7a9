/*
 * Puts one child node into the scene and adds the components of the player's belongings to it, in
 * a fixed order.
 */
#include "items/ItemScene.h"

#include "items/BagMessages.h"
#include "items/InventoryController.h"
#include "items/Orders.h"
#include "items/PlayerCurrencyManager.h"
#include "items/QuestSession.h"

void BuildItems(Node& scene) {
    Node& belongings = scene.AddChild("Belongings");
    belongings.Add<InventoryController>();
    belongings.Add<BagMessages>();
    belongings.Add<PlayerCurrencyManager>();
    belongings.Add<QuestSession>();
    belongings.Add<Orders>();
}
