#pragma once
// The world of the scene "Game": camera, map and what streams in. Figures are added by whoever owns them.

class Node;

// Throws a BadRegistry when a row of assets/data/ that the world needs does not fit.
void CheckWorldData();

// Makes everything below the scene's root; whoever makes the local player tells CameraFollow of it.
void BuildWorld(Node& scene);
