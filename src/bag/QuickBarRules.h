#pragma once
// What may go onto the quick bar.

#include <optional>
#include <string>

#include "items/BagEntry.h"

struct Refusal {
    std::string notice;  // for the player, where the reason can't be seen
    std::string log;
};

std::string LogLabel(const BagEntry& entry);

std::optional<Refusal> WhyNotOnQuickBar(const BagEntry& entry);
