#pragma once
// Which canvas lies in front of which.

namespace CanvasOrder {
constexpr int Villagers = -20;  // what people on the map offer
constexpr int Bag = -10;        // its pages: what the HUD keeps beside them can be pressed
constexpr int Hud = 0;
constexpr int Speech = 10;   // is read while it lasts, then all is free again
constexpr int Typing = 20;   // what the player is about to say
constexpr int Panels = 100;  // a panel that opens later lies in front
// 3000 to 3200: what UIFrontOverlay raises above panels
constexpr int Death = 3300;  // it comes unasked, and nothing else goes on before it is answered
constexpr int Loot = 3500;   // flies over panels
constexpr int Prompts = 4000;
constexpr int Loading = 5000;
constexpr int Notices = 6000;
}  // namespace CanvasOrder
