#pragma once
// The bag on the HUD: what is worn and what is at hand; and what lies on the ground for it.

class Node;

void BuildBag(Node& scene);  // after the HUD
