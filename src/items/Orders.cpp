/*
 * Remembers what went out with each request and, once the answer comes, brings purse and bag in
 * line with it. Place files an order under its request number, and each handler begins with Take,
 * which removes it even when the answer is a refusal. After a success the price is paid first,
 * then used things leave and new ones come. Where an answer tells too little, the handlers ask for
 * the item list anew or expect further word through LostAnswers.
 */
#include "items/Orders.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "items/InventoryController.h"
#include "items/StoneEnhanceRules.h"
#include "protocol/Breeding.h"
#include "protocol/Cosmetics.h"
#include "protocol/Items.h"
#include "protocol/Market.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Potions.h"
#include "protocol/Quests.h"
#include "protocol/Workshops.h"
#include "session/Cosmetics.h"
#include "session/LostAnswers.h"
#include "ui/ItemTypes.h"

void Orders::OnCreate() {
    Listen(NetworkEvents::OnStoneResult, &Orders::HandleStoneResult);
    Listen(NetworkEvents::OnPotionExtractResult, &Orders::HandleBrewingResult);
    Listen(NetworkEvents::OnRefineResult, &Orders::HandleRefineResult);
    Listen(NetworkEvents::OnReturnCraftItem, &Orders::HandleCraftingResult);
    Listen(NetworkEvents::OnCookingResult, &Orders::HandleCookingResult);
    Listen(NetworkEvents::OnBreedingResult, &Orders::HandleBreedingResult);
    Listen(NetworkEvents::OnAssembleOutfitResult, &Orders::HandleAssemblingResult);
    Listen(NetworkEvents::OnMarketListResult, [](bool success, auto&) { HandleMarketResult(success, true); });
    Listen(NetworkEvents::OnMarketCancelResult, [](bool success, auto&) { HandleMarketResult(success, false); });
    Listen(NetworkEvents::OnQuestState, [](auto&) {  // it doesn't say how much of a thing was taken
        if (Take().First()) NetworkEvents::OnRequestReloadItems();
    });
    Listen(NetworkEvents::OnLoadPlayerItem, [](auto&) {
        // A list that comes while an order waits may already show its outcome. Taking the used
        // things away again could then count them twice, so the cooking handler asks for a fresh
        // list when it finds this mark.
        for (auto& [request, order] : *_waiting) order.isOlderThanList = true;
    });
    Listen(LostAnswers::OnGivenUp,
           [] { std::erase_if(*_waiting, [](const auto& one) { return !LostAnswers::IsAwaited(one.first); }); });
}

void Orders::Place(const std::function<void()>& send, Order order) {
    // A request number of 0 keeps nothing. An order already waiting under the same number is not
    // replaced, as emplace leaves existing keys alone.
    if (const int request = LostAnswers::NumberOf(send)) _waiting->emplace(request, std::move(order));
}

Order Orders::Take() {
    // An answer that belongs to no waiting order yields an empty one, so handlers must cope with
    // an order that has no things and default values.
    const auto order = _waiting->extract(LostAnswers::Answered());
    return order ? std::move(order.mapped()) : Order();
}

static void PayOwnPrice(const Order& order) { PlayerCurrencyManager::Pay(order.currency, order.price, order.purse); }

void Orders::Pay(const Order& order, CurrencyType currency, int64_t newTotal) {
    // Below 0 means that the answer names no total, and the price noted in the order is taken off
    // instead. 0 is a real total: the purse is empty.
    if (newTotal >= 0)
        PlayerCurrencyManager::ApplyServiceCost(currency, newTotal);
    else
        PayOwnPrice(order);
}

void Orders::Add(const std::optional<PlayerItem>& made) {
    // A thing without an id can't be found in the bag later, so it is treated like one that is
    // missing from the answer.
    if (made && !made->id.empty())
        InventoryController::Instance->AddItemToInventory(*made);
    else
        NetworkEvents::OnRequestReloadItems();
}

// Without a total the purse stays as it is, until the server tells it.
void Orders::HandleCraftingResult(const CraftingResult& result) {
    const Order order = Take();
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
    // Comes after the change, so that listeners find the bag up to date. It names the first thing
    // put in, not the one made.
    if (order.First()) OnCraftingSuccess(order.First().Id());
}

// It names a food as often as a piece of it is gone. When it names fewer than went in, the list tells.
void Orders::HandleCookingResult(const CookingResultMessage& result) {
    const Order order = Take();
    if (!result.success) return;
    Pay(order, CurrencyType::gold, result.newGold);
    const auto bag = InventoryController::Instance;
    bag->ChangeTogether([&] {
        // Looked up afresh for each id, because an earlier round may have changed or emptied the
        // stack. The ids a, a, b take two pieces of a and one of b.
        for (const std::string& id : result.consumedItemIds) bag->UseUpOne(bag->FindItem(id));
        Add(result.resultFood);
    });
    constexpr size_t Foods = 3;
    if (order.isOlderThanList || result.consumedItemIds.size() < Foods) NetworkEvents::OnRequestReloadItems();
}

// What the answer leaves out, the list tells. One that doesn't name what is gone means what was put in.
void Orders::HandleStoneResult(const StoneOpResultMessage& result) {
    const Order order = Take();
    if (!result.success) return;
    Pay(order, CurrencyType::gold, result.newGold);
    const auto bag = InventoryController::Instance;
    bag->ChangeTogether([&] {
        bag->ApplyStacks(result.stacks);
        const std::string mountId = result.removedMountId.empty() ? order.First().Id() : result.removedMountId;
        // The fallback id is that of the first thing sent, which need not be a mount, hence the
        // search before the removal.
        if (bag->FindMount(mountId)) bag->RemoveMountFromInventory(mountId);
    });
    if (result.removedOutfitId.empty()) Cosmetics::RemoveOutfit(order.usedOutfit);

    const BagEntry enhanced = bag->FindItem(result.enhancedItemId);
    const int statIndex = result.statIndex < 0 ? order.statIndex : result.statIndex;
    // The order of the tests matters: Item() is dereferenced only once the item has been found,
    // and ApplyNewValue, which writes the value as well as reporting success, runs last.
    const bool isEnhanced =
        enhanced && result.newValue > 0 &&  // no line is worth nothing: it was left out
        StoneEnhanceRules::ApplyNewValue(*enhanced.Item(), result.statKey, statIndex, result.newValue);
    if (isEnhanced)
        bag->Changed();
    else if (!result.enhancedItemId.empty())
        Log::Warning(Filled("[Network] stone_enhance: không tìm thấy dòng {0}[{1}] của item {2} trong túi.",
                            result.statKey, statIndex, result.enhancedItemId));
    // An answer with stacks is enough for other operations, but an enhancement must also have
    // reached its line in the bag.
    if (result.stacks.empty() || (result.op == StoneOpResultMessage::OP_ENHANCE && !isEnhanced))
        NetworkEvents::OnRequestReloadItems();
}

void Orders::HandleBrewingResult(const PotionExtractResultMessage& result) {
    const Order order = Take();
    if (!result.success) return;
    Pay(order, CurrencyType::gold, result.newGold);
    InventoryController::Instance->ApplyPotionExtract(result);
}

// The rune is the same one with other lines. An answer without it, or without them, has refined it all the same: the
// list tells.
void Orders::HandleRefineResult(const RefineResultMessage& result) {
    const Order order = Take();
    if (!result.success) return;
    Pay(order, CurrencyType::green_diamond, result.newGreenDiamond);
    const auto bag = InventoryController::Instance;
    const BagEntry known = result.rune ? bag->FindItem(result.rune->id) : BagEntry();
    if (result.rune && !known)
        Log::Warning("[RefiningController] Không tìm thấy rune id=" + result.rune->id + " trong inventory.");
    // An entry can be known only if the answer has a rune, so its lines may be read after the
    // first test. The price is already paid by now, whichever way this goes.
    if (!known || result.rune->stats.empty()) return NetworkEvents::OnRequestReloadItems();
    // A reference to the bag's own item, changed in place; that is why Changed has to be called by
    // hand below. Fields not copied here keep their values.
    PlayerItem& rune = *known.Item();
    rune.extEffects = result.rune->extEffects;
    rune.stats = result.rune->stats;
    rune.countRefine = result.countRefine;
    bag->Changed();

    std::string stats;
    for (const Stat& stat : rune.stats) stats += Filled(stats.empty() ? "{0}={1}" : ", {0}={1}", stat.key, stat.value);
    Log::Info(Filled("[RefiningController] Inventory updated — runeId={0} countRefine={1} stats=[{2}]", rune.id,
                     rune.countRefine, stats));
}

// Either purse may have paid, and the answer names its new total; some name the green diamonds whatever was paid. The
// parents leave the bag before their young come.
void Orders::HandleBreedingResult(const BreedingResultMessage& result) {
    const Order order = Take();
    if (!result.success) return;
    // Whether a purse has paid is seen from its balance before and after the new total is applied,
    // since a total that is merely named may equal what was there.
    const auto hasPaid = [](CurrencyType purse, int64_t newTotal) {
        const double before = PlayerCurrencyManager::Balance(purse);
        PlayerCurrencyManager::ApplyServiceCost(purse, newTotal);
        return PlayerCurrencyManager::Balance(purse) != before;
    };
    // Both results are stored before they are combined; called inside the condition, the second
    // purse would be skipped whenever the first had changed.
    const bool hasGreenPaid = hasPaid(CurrencyType::green_diamond, result.newGreenDiamond);
    const bool hasRedPaid = hasPaid(CurrencyType::red_diamond, result.newRedDiamond);
    const bool isRedPrice = order.currency == CurrencyType::red_diamond;
    const bool isPriceNamed = (isRedPrice ? result.newRedDiamond : result.newGreenDiamond) >= 0;
    // With a red price, no red total and a green total equal to the present balance, nothing has
    // moved, so the order's price is taken off here. Had either balance changed, taking it again
    // would charge twice.
    if (!isPriceNamed && !hasGreenPaid && !hasRedPaid) PayOwnPrice(order);

    const auto sent = [&](size_t parent) { return parent < order.used.size() ? order.used[parent].Id() : ""; };
    std::vector<std::string> parents = result.deletedMountIds;
    std::string named;
    for (const std::string& id : parents) named += (named.empty() ? "" : ", ") + id;
    Log::Info(
        Filled("[BreedingController] deletedMountIds=[{0}] | _mountA.id={1} _mountB.id={2}", named, sent(0), sent(1)));
    // The mounts that were sent stand in only when the answer names none at all; a partial list is
    // taken as it is.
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
    // A twin that is announced but not included counts as missing, just like an absent first
    // young.
    if (!result.babyMount || (result.isTwin && !result.babyMountTwin)) LostAnswers::ExpectInfo();
}

// It names neither the skins that are gone nor a new total.
void Orders::HandleAssemblingResult(const AssembleOutfitResultMessage& result) {
    const Order order = Take();
    if (!result.success) return;
    PayOwnPrice(order);
    Cosmetics::RemoveSkins(order.usedSkins);
}

// Its answers name nothing. Of stones one goes to the market and the others stay free; how many they are may not have
// been told.
void Orders::HandleMarketResult(bool success, bool isListedNow) {
    const Order order = Take();
    if (!success) return;
    if (isListedNow) LostAnswers::ExpectInfo();  // for the fee
    Cosmetics::SetOutfitMarketListed(order.usedOutfit, isListedNow);
    const BagEntry goods = order.First();
    if (goods.IsItemOf(ItemTypes::STONE)) {
        // A count that still equals the one noted in the order means no newer number has arrived.
        // With 7 noted and 6 in the bag now, the change is already known and no list is needed.
        if (goods.Item()->quantity == order.quantity) NetworkEvents::OnRequestReloadItems();
    } else if (goods) {
        goods.SetMarketListed(isListedNow);
        InventoryController::Instance->Changed();
    }
}
