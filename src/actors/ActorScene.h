#pragma once
// The people of the scene "Game".

class Joystick;
class Node;
class Player;

// Throws a BadRegistry when a row of assets/data/ that they need does not fit.
void CheckActorData();

// Makes the local player, whom the joystick moves and the camera follows, and the register of all others.
Player& BuildPlayers(Node& scene, Joystick& joystick);
