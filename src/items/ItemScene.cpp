#include "items/ItemScene.h"

#include "items/EquipmentManager.h"
#include "items/PlayerCurrencyManager.h"
#include "items/QuestSession.h"
#include "items/WorkshopOrders.h"

void BuildItems(Node& scene) {
    Node& belongings = scene.AddChild("Belongings");
    belongings.Add<InventoryController>();
    belongings.Add<EquipmentManager>();
    belongings.Add<PlayerCurrencyManager>();
    belongings.Add<QuestSession>();
    belongings.Add<WorkshopOrders>();
}
