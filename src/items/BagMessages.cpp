/*
 * Turns the server's messages into changes of the bag: OnCreate() subscribes, and the handlers
 * call InventoryController. Where a message tells amounts or ids, they are applied directly; where
 * it leaves out what has changed, OnRequestReloadItems asks for the list again. Some results reach
 * beyond the bag and also set off requests for outfits or skins.
 */
#include "items/BagMessages.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "items/InventoryController.h"
#include "items/NpcTradeRegistry.h"
#include "protocol/Breeding.h"
#include "protocol/ClanTerritory.h"
#include "protocol/Garden.h"
#include "protocol/Items.h"
#include "protocol/Market.h"
#include "protocol/Monsters.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Potions.h"
#include "protocol/Sales.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

// Looked up at each call, so no handler holds on to a bag; there has to be one when a message
// arrives.
static InventoryController& Bag() { return *InventoryController::Instance; }

void BagMessages::OnCreate() {
    namespace Events = NetworkEvents;
    Listen(Events::OnLoadPlayerItem, [](auto& rows) { Bag().TakeList(rows); });
    Listen(Events::OnLoadPlayerMount, [](auto& rows) { Bag().TakeList(rows); });
    Listen(Events::OnPlayerItemLoot, [](auto& rows) { Bag().TakeLoot(rows); });
    Listen(Events::OnMountLineCapChanged, [](int) { Bag().Changed(); });  // other mounts are locked now
    Listen(Events::OnBabyStageUpdate, [](const BabyStageUpdateMessage& update) {
        Bag().UpdateMountBabyStage(update);
        if (update.success)
            Log::Info(Filled("[BreedingController] baby_stage_update: mountId={0} stage={1}/{2} phase={3} is_baby={4}",
                             update.mountId, update.stage_index, update.stage_total, update.phase,
                             update.is_baby.value_or(false) ? "True" : "False"));
    });
    Listen(Events::OnGardenResult, [](auto& result) { Bag().ApplyStacks(result.stacks); });
    Listen(Events::OnClanLevelResult, [](auto& result) { Bag().ApplyStacks(result.stacks); });
    Listen(Events::OnMarketStoneStack, [](auto& row) {
        // A row for a stack that the bag doesn't have is dropped, not added.
        if (Bag().FindItem(row.id)) Bag().ApplyStackQuantity(row);
    });

    // The message names the soup but no amount, so one is taken off.
    Listen(Events::OnSoupEaten, [](auto& soupId) { Bag().UseUpOne(Bag().FindItem(soupId)); });
    Listen(Events::OnPotionUseResult, [](const PotionUseResultMessage& result) {
        if (!result.success) return;
        Bag().RemovePotion(result.itemId);
        // Without an id nobody can tell which potion was used, so the list has to say.
        if (result.itemId.empty()) NetworkEvents::OnRequestReloadItems();
    });
    Listen(Events::OnSellItemResult, HandleSale);
    Listen(Events::OnBabyFeedQuestResult, HandleFeeding);
    Listen(Events::OnNpcTradeResult, HandleNpcTrade);
    // What was claimed isn't read from the message; the reload brings it into the bag.
    Listen(Events::OnPendingRewardsClaimed, [](auto&) {
        NetworkEvents::OnRequestReloadItems();
        LostAnswers::ExpectInfo();
    });
    Listen(Events::OnMarketBuyResult, [](bool success, auto&) {
        if (!success) return;
        NetworkSender::SendLoadPlayerOutfitsForce();  // it may have been one
        LostAnswers::ExpectInfo();
    });
}

// Whether a set of worn pieces works depends on whose outfits the player has.
void BagMessages::OnStart() { NetworkSender::SendLoadPlayerOutfits(); }

// A sold item has left the bag already, a sold mount waits for the answer: no list would bring it back.
void BagMessages::HandleSale(const SellItemResultMessage& result) {
    if (result.success) {
        if (result.isMount) Bag().RemoveMountFromInventory(result.itemId);
        return;
    }
    Notify(L10n::GetServerMsg("msg", result.message, "msg.refused"));
    // The refused item is gone from the bag by now, and loading the list puts it back.
    NetworkEvents::OnRequestReloadItems();
}

void BagMessages::HandleFeeding(const BabyFeedQuestResultMessage& result) {
    if (!result.success) return;
    // The baby's quest and the eaten item belong to one feeding, so both are changed as one step
    // of the bag.
    Bag().ChangeTogether([&] {
        // The entry is a copy but shares the bag's record, so the quest is marked in the bag
        // itself. A mount that isn't found skips this, and the food is still taken off.
        if (const BagEntry baby = Bag().FindMount(result.mountId)) {
            auto& quest = baby.Mount()->baby_quest;
            if (!quest) quest.emplace();  // it was hungry for anything
            quest->fed = true;
        }
        const BagEntry eaten = Bag().FindItem(result.consumedItemId);
        // The deleted flag goes before the number. From a stack of 5, a remaining 4 is set as it
        // stands; a 0 without the flag counts as not told, and taking one off comes to 4 as well.
        if (result.consumedItemDeleted)
            Bag().SetQuantity(eaten, 0);
        else if (result.consumedItemRemainingQty > 0)
            Bag().SetQuantity(eaten, result.consumedItemRemainingQty);
        else
            Bag().UseUpOne(eaten);  // how many are left is left out
    });
}

// It says neither what is gone nor what is new.
void BagMessages::HandleNpcTrade(const NpcTradeResultMessage& result) {
    if (!result.success) return;
    NetworkEvents::OnRequestReloadItems();
    // Null for a trade that the registry doesn't know; then the message's own fields alone decide
    // what else is asked for.
    const NpcTradeEntry* deal = NpcTradeRegistry::FindEntryByTradeId(result.tradeId);
    // A negative total means that the answer doesn't tell the currency.
    if (result.newCurrencyTotal < 0 || (deal && deal->IsMountTrade())) LostAnswers::ExpectInfo();
    // Either sign is enough, the skin named in the answer or the kind of trade, so a skin box
    // whose answer names no skin still loads the skins.
    if (!result.skinType.empty() || (deal && deal->IsSkinBoxTrade())) NetworkSender::SendLoadPlayerSkinsForce();
}
