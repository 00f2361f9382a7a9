#pragma once
// What the player owns, for as long as the game's scene lasts.

class Node;

// Makes it below the scene's root, before whoever shows it: so it has heard each result first.
void BuildItems(Node& scene);
