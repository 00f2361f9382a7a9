#pragma once
// What the player has asked for and not heard of yet: the price that was shown, and what goes into it. The answer takes
// exactly that from bag and purse, whatever has been picked since and whether a panel is open or not.
//
//     Orders::Place([=] { NetworkSender::SendStoneCombine(tier); }, {.price = 300});
//
// An answer of which nobody knows whose it is takes only what it names; the server is asked for the rest.

#include <map>

#include "engine/Node.h"
#include "engine/PerLogin.h"
#include "items/BagEntry.h"
#include "items/PlayerCurrencyManager.h"

struct AssembleOutfitResultMessage;
struct BreedingResultMessage;
struct CookingResultMessage;
struct CraftingResult;
struct PotionExtractResultMessage;
struct RefineResultMessage;
struct StoneOpResultMessage;

struct Order {
    int price = 0;
    CurrencyType currency = CurrencyType::gold;
    std::vector<BagEntry> used = {};          // what is gone when it succeeds, or for sale
    std::string usedOutfit = {};              // its id: outfits don't lie in the bag
    std::vector<std::string> usedSkins = {};  // their ids, likewise
    int statIndex = 0;                        // of the line that is raised, among those with its key

    int purse = PlayerCurrencyManager::TimesTold();
    int quantity = used.empty() || !used.front().Item() ? 0 : used.front().Item()->quantity;
    bool isOlderThanList = false;  // the bag may have heard already what is gone

    BagEntry First() const { return used.empty() ? BagEntry() : used.front(); }
};

class Orders : public Component {
public:
    static constinit inline Event<const std::string&> OnCraftingSuccess;  // the id of the rune, which is used up

    static void Place(const std::function<void()>& send, Order order);

    void OnCreate() override;

private:
    static Order Take();  // the one that is answered now; an empty one when nobody knows
    // The new total, or the price where none came.
    static void Pay(const Order& order, CurrencyType currency, int64_t newTotal);
    // A success that doesn't bring its thing has made it all the same: the list tells.
    static void Add(const std::optional<PlayerItem>& made);

    void HandleStoneResult(const StoneOpResultMessage& result);
    void HandleBrewingResult(const PotionExtractResultMessage& result);
    void HandleRefineResult(const RefineResultMessage& result);
    void HandleCraftingResult(const CraftingResult& result);
    void HandleCookingResult(const CookingResultMessage& result);
    void HandleBreedingResult(const BreedingResultMessage& result);
    void HandleAssemblingResult(const AssembleOutfitResultMessage& result);
    static void HandleMarketResult(bool success, bool isListedNow);

    static inline PerLogin<std::map<int, Order>> _waiting;  // by the number of the request
};
