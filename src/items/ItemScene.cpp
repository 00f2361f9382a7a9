#include "items/ItemScene.h"

#include "items/InventoryController.h"
#include "items/PlayerCurrencyManager.h"
#include "items/QuestSession.h"
#include "items/WorkshopOrders.h"

void BuildItems(Node& scene) {
    Node& belongings = scene.AddChild("Belongings");
    belongings.Add<InventoryController>();
    belongings.Add<PlayerCurrencyManager>();
    belongings.Add<QuestSession>();
    belongings.Add<WorkshopOrders>();
}
