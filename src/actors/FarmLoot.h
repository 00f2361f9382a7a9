#pragma once
// What a farm tile may hold, rolled on this side. What players really get is the server's to say.

#include <string>
#include <vector>

enum class TileType : uint8_t { Normal, Wood, Iron };
enum class DropKind : uint8_t { None, Gold, Item };

struct LootResult {
    DropKind Kind = DropKind::None;
    std::string ItemName;
    int Amount = 0;
    std::vector<std::string> ScrollLines;
};

class FarmLoot {
public:
    static constexpr float ChanceScroll = 0.05f, ChanceGold = 0.30f, ChanceItem = 0.30f;

    // ---- used nowhere else

    static LootResult RollLoot(TileType tile);
};
