#pragma once
// What the player has asked for and not heard of yet: the price that was shown, and what goes into it. The answer takes
// exactly that from bag and purse, whatever has been picked since and whether a panel is open or not.
//
//     WorkshopOrders::Place("combine", {.price = 300});   // beside the request
//     NetworkSender::SendStoneCombine(tier);
//
// Answers of one kind come in the order of the requests. One that has not come after a while is given up, and may come
// all the same. From then on, until each request has its answer, nobody knows whose one is: it takes only what it
// names, and the server is asked for the rest.

#include <deque>
#include <map>

#include "engine/Clock.h"
#include "engine/PerLogin.h"
#include "items/BagEntry.h"
#include "items/PlayerCurrencyManager.h"
#include "session/LostAnswers.h"

struct AssembleOutfitResultMessage;
struct CookingResultMessage;
struct CraftingResult;
struct RefineResultMessage;
struct StoneOpResultMessage;

struct WorkshopOrder {
    int price = 0;
    CurrencyType currency = CurrencyType::gold;
    std::vector<BagEntry> used = {};          // what is gone when it succeeds
    std::string usedOutfit = {};              // its id: outfits don't lie in the bag
    std::vector<std::string> usedSkins = {};  // their ids, likewise
    bool isOlderThanList = false;             // the bag may have heard already what is gone
    int purse = PlayerCurrencyManager::TimesTold();
    double placedAt = 0;
    bool isInDoubt = false;  // one before it is given up: the next answer may be to that one
};

class WorkshopOrders : public Component {
public:
    static constexpr double PatienceSeconds = LostAnswers::PatienceSeconds;

    // Kinds beside the operations on stones.
    static constexpr const char *Crafting = "craftingItem", *Cooking = "cooking", *Brewing = "potion_extract",
                                *Refining = "refine_rune", *Breeding = "breeding", *Assembling = "assemble_outfit";

    static void Place(const std::string& kind, WorkshopOrder order);
    static bool IsWaiting(const std::string& kind);

    void OnCreate() override;

private:
    static bool IsGivenUp(const WorkshopOrder& order) { return Clock::Time() - order.placedAt >= PatienceSeconds; }
    // The order that an answer belongs to; an empty one when nobody here has asked, or nobody knows.
    static WorkshopOrder Take(const std::string& kind);
    // The new total, or the price where none came.
    static void Pay(const WorkshopOrder& order, CurrencyType currency, int64_t newTotal);
    // A success that doesn't bring its thing has made it all the same: the list tells.
    static void Add(const std::optional<PlayerItem>& made);

    void HandleStoneResult(const StoneOpResultMessage& result);
    void HandleBrewingResult(const PotionExtractResultMessage& result);
    void HandleRefineResult(const RefineResultMessage& result);
    void HandleCraftingResult(const CraftingResult& result);
    void HandleCookingResult(const CookingResultMessage& result);
    void HandleBreedingResult(const BreedingResultMessage& result);
    void HandleAssemblingResult(const AssembleOutfitResultMessage& result);

    static inline PerLogin<std::map<std::string, std::deque<WorkshopOrder>>> _waiting;
};
