#pragma once
// What the crafting bench, the cooking pot, the stone workshop and the rune table answer.

#include "engine/Event.h"
#include "protocol/Items.h"

enum class ResultType { None, Failed, Success };

struct ResultMessage {
    ResultType Type = ResultType::None;
    std::string Content;

    void Read(const Fields& in);  // the type comes as a number or by its name
};

struct CraftingResult {
    std::optional<ResultMessage> resultMessage;
    std::optional<PlayerItem> item;
    int64_t newGold = -1, new_gold = -1;  // one total, under either key

    ResultType Type() const { return resultMessage ? resultMessage->Type : ResultType::None; }
    int64_t EffectiveNewGold() const { return newGold >= 0 ? newGold : new_gold; }

    void Read(const Fields& in) {
        in("resultMessage", resultMessage)("item", item);
        newGold = in.Amount({"newGold"});
        new_gold = in.Amount({"new_gold"});
    }
};

struct CookingResultMessage {
    bool success = false;
    std::string message;
    std::optional<PlayerItem> resultFood;
    std::vector<std::string> consumedItemIds;
    int64_t newGold = -1;

    void Read(const Fields& in);
};

struct StoneGain {
    int tier = 0, count = 0;

    void Read(const Fields& in) { in("tier", tier)("count", count); }
};

// One answer for all operations on stones.
struct StoneOpResultMessage {
    static constexpr const char* OP_COMBINE = "combine";
    static constexpr const char* OP_SPLIT = "split";
    static constexpr const char* OP_DECOMPOSE_MOUNT = "decompose_mount";
    static constexpr const char* OP_DECOMPOSE_OUTFIT = "decompose_outfit";
    static constexpr const char* OP_ENHANCE = "enhance";
    static constexpr const char* OP_SEED_CLONE = "seed_clone";

    std::string op;
    bool success = false;
    std::string message;
    int64_t newGold = -1;
    int tier = 0;
    bool rollSuccess = false;
    int lostCount = 0;  // by a failed roll
    std::vector<PlayerItem> stacks;
    std::vector<StoneGain> gained;
    std::string removedMountId, removedOutfitId;
    std::string enhancedItemId, statKey;  // the enhanced line: the one at `statIndex` among those with this key
    int statIndex = -1;                   // below 0: the one that was asked for
    float newValue = 0;
    int lineTier = -1;

    void Read(const Fields& in);
};

struct RefineResultMessage {
    bool success = false;
    std::string message;
    std::optional<PlayerItem> rune;
    int countRefine = 0;
    int64_t newGreenDiamond = -1;

    void Read(const Fields& in);
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const CraftingResult&> OnReturnCraftItem;
inline constinit Event<const CookingResultMessage&> OnCookingResult;
inline constinit Event<const StoneOpResultMessage&> OnStoneResult;
inline constinit Event<const RefineResultMessage&> OnRefineResult;
}  // namespace NetworkEvents
