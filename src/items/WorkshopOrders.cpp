#include "items/WorkshopOrders.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "items/InventoryController.h"
#include "protocol/Cosmetics.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Workshops.h"
#include "session/Cosmetics.h"
#include "session/LostAnswers.h"

void WorkshopOrders::OnCreate() {
    Listen(NetworkEvents::OnStoneResult, &WorkshopOrders::HandleStoneResult);
    Listen(NetworkEvents::OnPotionExtractResult, &WorkshopOrders::HandleBrewingResult);
    Listen(NetworkEvents::OnRefineResult, &WorkshopOrders::HandleRefineResult);
    Listen(NetworkEvents::OnReturnCraftItem, &WorkshopOrders::HandleCraftingResult);
    Listen(NetworkEvents::OnCookingResult, &WorkshopOrders::HandleCookingResult);
    Listen(NetworkEvents::OnBreedingResult, &WorkshopOrders::HandleBreedingResult);
    Listen(NetworkEvents::OnAssembleOutfitResult, &WorkshopOrders::HandleAssemblingResult);
    Listen(NetworkEvents::OnLoadPlayerItem, [](auto&) {
        for (auto& [kind, orders] : *_waiting)
            for (WorkshopOrder& order : orders) order.isOlderThanList = true;
    });
    // What was asked before is never answered; the server tells everything anew.
    Listen(NetworkEvents::OnRoomReconnected, [] { _waiting->clear(); });
}

void WorkshopOrders::Place(const std::string& kind, WorkshopOrder order) {
    std::deque<WorkshopOrder>& orders = (*_waiting)[kind];
    // After a pause the doubt ends: an answer that late hardly comes any more.
    std::erase_if(orders, [](auto& one) { return one.isInDoubt && IsGivenUp(one); });
    order.placedAt = Clock::Time();
    order.isInDoubt = std::ranges::any_of(orders, [](auto& one) { return one.isInDoubt || IsGivenUp(one); });
    orders.push_back(std::move(order));
}

bool WorkshopOrders::IsWaiting(const std::string& kind) {
    const auto orders = _waiting->find(kind);
    return orders != _waiting->end() && !std::ranges::all_of(orders->second, IsGivenUp);
}

WorkshopOrder WorkshopOrders::Take(const std::string& kind) {
    std::deque<WorkshopOrder>& orders = (*_waiting)[kind];
    if (orders.empty()) return {};
    WorkshopOrder order = std::move(orders.front());
    orders.pop_front();
    if (order.isInDoubt || (IsGivenUp(order) && !orders.empty())) {
        LostAnswers::AskForEverything();
        return {};
    }
    // Should it have been the answer to another one, the list tells.
    if (!orders.empty()) NetworkEvents::OnRequestReloadItems();
    return order;
}

static void PayOwnPrice(const WorkshopOrder& order) {
    PlayerCurrencyManager::Pay(order.currency, order.price, order.purse);
}

void WorkshopOrders::Pay(const WorkshopOrder& order, CurrencyType currency, int64_t newTotal) {
    if (newTotal >= 0)
        PlayerCurrencyManager::ApplyServiceCost(currency, newTotal);
    else
        PayOwnPrice(order);
}

void WorkshopOrders::Add(const std::optional<PlayerItem>& made) {
    if (made && !made->id.empty())
        InventoryController::Instance->AddItemToInventory(*made);
    else
        NetworkEvents::OnRequestReloadItems();
}

// Without a total the purse stays as it is, until the server tells it.
void WorkshopOrders::HandleCraftingResult(const CraftingResult& result) {
    const WorkshopOrder order = Take(Crafting);
    if (result.Type() != ResultType::Success) return;
    PlayerCurrencyManager::ApplyServiceCost(CurrencyType::gold, result.EffectiveNewGold());
    if (result.EffectiveNewGold() < 0) LostAnswers::ExpectInfo();
    const auto bag = InventoryController::Instance;
    bag->ChangeTogether([&] {
        for (const BagEntry& used : order.used) {
            bag->RemoveItemFromInventory(used.Id());
            if (used.IsItemOf("rune"))
                Log::Info("[InventoryController] Craft success — đã xóa rune id=" + used.Id() + " khỏi inventory.");
        }
        Add(result.item);
    });
}

// It names a food as often as a piece of it is gone. When it names fewer than went in, the list tells.
void WorkshopOrders::HandleCookingResult(const CookingResultMessage& result) {
    const WorkshopOrder order = Take(Cooking);
    if (!result.success) return;
    Pay(order, CurrencyType::gold, result.newGold);
    const auto bag = InventoryController::Instance;
    bag->ChangeTogether([&] {
        for (const std::string& id : result.consumedItemIds) bag->UseUpOne(bag->FindItem(id));
        Add(result.resultFood);
    });
    constexpr size_t Foods = 3;
    if (order.isOlderThanList || result.consumedItemIds.size() < Foods) NetworkEvents::OnRequestReloadItems();
}

// The stacks that it has touched are the bag's own business. An answer that doesn't name what is gone means what was
// put in.
void WorkshopOrders::HandleStoneResult(const StoneOpResultMessage& result) {
    const WorkshopOrder order = Take(result.op);
    if (!result.success) return;
    Pay(order, CurrencyType::gold, result.newGold);
    const std::string& mountId =
        !result.removedMountId.empty() || order.used.empty() ? result.removedMountId : order.used.front().Id();
    const auto bag = InventoryController::Instance;
    if (bag->FindMount(mountId)) bag->RemoveMountFromInventory(mountId);
    if (result.removedOutfitId.empty()) Cosmetics::RemoveOutfit(order.usedOutfit);
}

void WorkshopOrders::HandleBrewingResult(const PotionExtractResultMessage& result) {
    const WorkshopOrder order = Take(Brewing);
    if (result.success) Pay(order, CurrencyType::gold, result.newGold);
}

// The rune is the same one with other lines. An answer without it has refined it all the same: the list tells.
void WorkshopOrders::HandleRefineResult(const RefineResultMessage& result) {
    const WorkshopOrder order = Take(Refining);
    if (!result.success) return;
    Pay(order, CurrencyType::green_diamond, result.newGreenDiamond);
    const auto bag = InventoryController::Instance;
    const BagEntry known = result.rune ? bag->FindItem(result.rune->id) : BagEntry();
    if (result.rune && !known)
        Log::Warning("[RefiningController] Không tìm thấy rune id=" + result.rune->id + " trong inventory.");
    if (!known) return NetworkEvents::OnRequestReloadItems();
    PlayerItem& rune = *known.Item();
    rune.extEffects = result.rune->extEffects;
    rune.stats = result.rune->stats;
    rune.countRefine = result.countRefine;
    bag->Changed();
}

// Either purse may have paid, and the answer names its new total; some name the green diamonds whatever was paid. The
// parents leave the bag before their young come.
void WorkshopOrders::HandleBreedingResult(const BreedingResultMessage& result) {
    const WorkshopOrder order = Take(Breeding);
    if (!result.success) return;
    const auto hasPaid = [](CurrencyType purse, int64_t newTotal) {
        const double before = PlayerCurrencyManager::Balance(purse);
        PlayerCurrencyManager::ApplyServiceCost(purse, newTotal);
        return PlayerCurrencyManager::Balance(purse) != before;
    };
    const bool hasGreenPaid = hasPaid(CurrencyType::green_diamond, result.newGreenDiamond);
    const bool hasRedPaid = hasPaid(CurrencyType::red_diamond, result.newRedDiamond);
    const bool isRedPrice = order.currency == CurrencyType::red_diamond;
    const bool isPriceNamed = (isRedPrice ? result.newRedDiamond : result.newGreenDiamond) >= 0;
    if (!isPriceNamed && !hasGreenPaid && !hasRedPaid) PayOwnPrice(order);

    const auto sent = [&](size_t parent) { return parent < order.used.size() ? order.used[parent].Id() : ""; };
    std::vector<std::string> parents = result.deletedMountIds;
    std::string named;
    for (const std::string& id : parents) named += (named.empty() ? "" : ", ") + id;
    Log::Info(
        Filled("[BreedingController] deletedMountIds=[{0}] | _mountA.id={1} _mountB.id={2}", named, sent(0), sent(1)));
    if (parents.empty()) {
        Log::Warning("[BreedingController] deletedMountIds rỗng — fallback xóa theo _mountA/_mountB.id.");
        parents = {sent(0), sent(1)};
    }
    const auto bag = InventoryController::Instance;
    bag->ChangeTogether([&] {
        for (const std::string& id : parents) bag->RemoveMountFromInventory(id);
        for (const auto* baby : {&result.babyMount, &result.babyMountTwin})
            if (*baby) bag->AddMountToInventory(**baby);
    });
    if (!result.babyMount || (result.isTwin && !result.babyMountTwin)) LostAnswers::ExpectInfo();
}

// It names neither the skins that are gone nor a new total.
void WorkshopOrders::HandleAssemblingResult(const AssembleOutfitResultMessage& result) {
    const WorkshopOrder order = Take(Assembling);
    if (!result.success) return;
    PayOwnPrice(order);
    Cosmetics::RemoveSkins(order.usedSkins);
}
