#pragma once
// What clans have in the scene "Game".

class Node;

// Throws a BadRegistry when a row of assets/data/ does not fit.
void CheckClanData();

void BuildClans(Node& scene);
