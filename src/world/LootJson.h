#pragma once
// How loot tables are written down, line by line, as servers take them.

#include <string>
#include <vector>

#include "engine/Value.h"

struct FarmTileLootEntry;

namespace LootJson {

// What every table says of an entry: how it is called, how much of it drops and how often …
void AddAmounts(Value& record, const FarmTileLootEntry& entry);
// … and of an item, how far it is evolved.
void AddEvolved(Value& record, const FarmTileLootEntry& entry);

std::string Members(const Value& record, std::string_view between);  // `"name": value`, without the brackets
std::string Joined(const std::vector<std::string>& parts, std::string_view between);

}  // namespace LootJson
