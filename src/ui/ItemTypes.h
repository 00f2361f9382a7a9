#pragma once
// What kinds of items are called in records and messages, and how many fit into one slot.

#include <string_view>

namespace ItemTypes {

constexpr std::string_view IRON = "iron", WOOD = "wood", MATERIAL = "material", FOOD = "food", SOUP = "soup";
constexpr std::string_view RUNE = "rune", GOLD = "gold", ROPE = "rope", PUMPKIN = "pumpkin", STONE = "stone";
constexpr std::string_view HERB = "herb", POTION = "potion", SEED = "seed", EGG = "egg", MOUNT = "mount";
constexpr std::string_view HELMET = "helmet", ARMOR = "armor", WEAPON = "weapon", SHIELD = "shield";
constexpr std::string_view BOOTS = "boots", GLOVES = "gloves", CLOAK = "cloak";

constexpr int MAX_STACK_IRON = 100, MAX_STACK_WOOD = 200, MAX_STACK_MATERIAL = 500, MAX_STACK_FOOD = 50;
constexpr int MAX_STACK_ROPE = 10, MAX_STACK_PUMPKIN = 999, MAX_STACK_STONE = 999, MAX_STACK_HERB = 999;
constexpr int MAX_STACK_SEED = 999;

// Each level of these has a stack of its own.
bool IsStackByEvolved(std::string_view itemType);

}  // namespace ItemTypes
