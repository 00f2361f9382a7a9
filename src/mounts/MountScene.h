#pragma once
// What the mount arena adds to the game's scene: its pillar, the fights on its map and the buttons that lead there.

class Node;

void BuildArena(Node& scene);
