#pragma once
// The scene "Game": the world and everything in it.

#include "engine/Task.h"

class Node;

// Reads all packaged data behind the program's first picture. What does not fit together is named and ends the program:
// better now than in the middle of a fight.
Task<> CheckGameData();

void BuildGame(Node& scene);

// The same without server and voices, for benchmarks and tests.
void BuildGameOffline(Node& scene);
