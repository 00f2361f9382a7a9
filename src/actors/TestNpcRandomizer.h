#pragma once
// Rolls a sparring partner: what it wears and rides, and how strong that makes it.

#include <string>
#include <vector>

#include "items/StatRarity.h"
#include "protocol/Players.h"

struct TestStatLine {
    std::string Key;
    float Value = 0;
    StatRarity Rarity = StatRarity::Common;
};

struct TestItemData {
    std::string Type;  // "weapon", "helmet", "armor", "cloak", "boots"
    int Evolved = 0;
    std::vector<TestStatLine> StatLines;
};

struct TestNpcRoll {
    PlayerObject stats;
    std::vector<TestItemData> items;
    std::string mountType;
    int mountEvolved = 0;
};

class TestNpcRandomizer {
public:
    static TestNpcRoll Generate();
    static std::string FormatLog(const TestNpcRoll& roll);

    // ---- used nowhere else

    static PlayerObject ComputeStats(const std::vector<TestItemData>& items);

private:
    static TestItemData GenerateItem(const std::string& type);
    static StatRarity RollRarity();
};
