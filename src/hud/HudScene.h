#pragma once
// What the player sees all day over the world: own name and health, money, the joystick, the way to the panels.

class Joystick;
class Node;

// Makes it below the scene's root. Whoever makes the local player needs the joystick.
Joystick& BuildHud(Node& scene);
