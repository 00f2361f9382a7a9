#pragma once
// How a thing of the bag is called and described, in the player's language. A name may have colours.

#include "engine/Label.h"
#include "items/BagEntry.h"

Label GetDisplayName(const BagEntry& entry);
std::string GetDescription(const BagEntry& entry);  // markup
std::string WhyLocked(const BagEntry& entry);       // "" for what can be used
