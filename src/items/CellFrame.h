#pragma once
// The ring of a cell, wherever a thing is shown: how rare its best line is, or a stone itself.

#include <string>

#include "items/BagEntry.h"
#include "items/StatRarity.h"

std::string CellFrame(const BagEntry& entry);
std::string CellFrame(StatRarity rarity);
