#include "items/ItemScene.h"

#include "items/PlayerCurrencyManager.h"

void BuildItems(Node& scene) {
    Node& belongings = scene.AddChild("Belongings");
    belongings.Add<PlayerCurrencyManager>();
}
