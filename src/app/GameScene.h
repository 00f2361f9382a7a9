#pragma once
// The scene "Game": the world and everything in it.

class Node;

// Throws when the packaged data does not fit together: better at the start than in the middle of a fight.
void CheckGameData();

void BuildGame(Node& scene);
