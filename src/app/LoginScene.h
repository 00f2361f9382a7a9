#pragma once
// The scene "Login": who plays, and on which server.

class Node;

void BuildLogin(Node& scene);
