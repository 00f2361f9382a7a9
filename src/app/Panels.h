#pragma once
// All panels of the game, by the names that open them.

void AddPanels();
