/*
 * Holds the last quest state the server sent and answers questions about it. HandleState replaces
 * the state as a whole and then tells listeners; the getters read it through State, which gives an
 * empty one until the first has come. CanSubmit judges whether a thing from the bag fits a quest,
 * and Submit sends it off, as an Order if the thing is found in the bag.
 */
#include "items/QuestSession.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "items/InventoryController.h"
#include "items/Orders.h"
#include "items/PotionItem.h"
#include "items/StoneItem.h"
#include "protocol/Quests.h"
#include "session/ServerClock.h"
#include "ui/ItemTypes.h"

// SUBMIT_CURRENCY counts as handing in, though CanSubmit accepts no item for it.
bool QuestKinds::IsSubmit(std::string_view kind) {
    constexpr std::string_view kinds[] = {SUBMIT_RESOURCE,      SUBMIT_CURRENCY,   SUBMIT_EQUIP_LINES,
                                          SUBMIT_EQUIP_EVOLVED, SUBMIT_SOUP_LINES, SUBMIT_RUNE_LINES,
                                          SUBMIT_STONE,         SUBMIT_POTION};
    return std::ranges::find(kinds, kind) != std::end(kinds);
}

void QuestSession::OnCreate() { Listen(NetworkEvents::OnQuestState, HandleState); }

// Points may also become fewer: they buy things.
void QuestSession::HandleState(const QuestStateMessage& state) {
    // Reckoned before the state is overwritten. The first state gives 0, so points the player
    // already had are not announced as won; later, 120 to 150 gives 30.
    const int64_t gained = *_state ? int64_t(state.point) - Point() : 0;
    const int rerollCost = state.rerollCost < 0 ? State().rerollCost : state.rerollCost;  // it is what it was
    *_state = state;
    (*_state)->rerollCost = rerollCost;
    // Both events come after the new state is stored, so listeners read the new points.
    OnStateChanged();
    if (gained > 0) OnPointGained(Saturated<int>(double(gained)));
}

const QuestStateMessage& QuestSession::State() {
    static const QuestStateMessage none;
    return *_state ? **_state : none;
}

int QuestSession::DoneCount() { return int(std::ranges::count(State().quests, true, &QuestEntryData::done)); }

// Points into the held state, which the next answer overwrites: don't keep it beyond that. Null
// when no quest has this id.
const QuestEntryData* QuestSession::GetQuest(std::string_view questId) {
    const auto quest = std::ranges::find(State().quests, questId, &QuestEntryData::id);
    return quest == State().quests.end() ? nullptr : &*quest;
}

double QuestSession::SecondsToReset() {
    const int64_t resetAtMs = State().resetAtMs;
    return resetAtMs <= 0 ? 0 : std::max(0.0, (double(resetAtMs) - double(ServerNowMs())) / 1000);
}

// Of a thing, the bag's list tells what is left; of money, the player's record does.
void QuestSession::Submit(const std::string& questId, const std::string& playerItemId, int amount) {
    // Captures by reference, so it has to be called before Submit returns.
    const auto send = [&] { NetworkSender::SendQuestSubmit(questId, playerItemId, amount); };
    if (const BagEntry item = InventoryController::Instance->FindItem(playerItemId)) {
        // The price stays 0, so the order only names the thing that goes; its quantity is noted as
        // it is now.
        Orders::Place(send, {.used = {item}});
    } else {
        send();
        LostAnswers::ExpectInfo();
    }
}

// Without a reset time this is false, although SecondsToReset gives 0 then; so that 0 alone
// doesn't mean that the day is over.
bool QuestSession::IsDayOver() { return State().resetAtMs > 0 && ServerNowMs() >= State().resetAtMs; }

// ---- what can be handed in

// Without a line to look for nothing fits.
bool QuestSession::HasAllLines(const PlayerItem& item, const std::vector<std::string>& lines) {
    // Each key is looked for by itself: one asked for twice is met by a single line, and the
    // values don't matter.
    const auto has = [&](const std::string& key) { return std::ranges::count(item.stats, key, &Stat::key) > 0; };
    return !lines.empty() && std::ranges::all_of(lines, has);
}

bool QuestSession::CanSubmit(const QuestEntryData& quest, const PlayerItem& item) {
    using namespace QuestKinds;
    // What is worn, selected or listed on the market can't be handed in, whatever the kind.
    if (quest.done || item.isEquipped || item.isSelected || item.isMarketListed) return false;
    const std::string& kind = quest.kind;
    const bool isOfType = item.itemType == quest.itemType;
    if (kind == SUBMIT_RESOURCE) return isOfType;
    if (kind == SUBMIT_EQUIP_LINES) return isOfType && HasAllLines(item, quest.lines);
    if (kind == SUBMIT_EQUIP_EVOLVED) return isOfType && item.evolved > 0;
    if (kind == SUBMIT_SOUP_LINES) return item.itemType == ItemTypes::SOUP && HasAllLines(item, quest.lines);
    if (kind == SUBMIT_RUNE_LINES) return item.itemType == ItemTypes::RUNE && HasAllLines(item, quest.lines);
    // The stage must be the very one asked for; a higher one doesn't do, unlike a potion, which
    // may heal more than quest.hp.
    if (kind == SUBMIT_STONE) return StoneItem::IsStone(item) && item.evolved == quest.evolved;
    if (kind == SUBMIT_POTION) return PotionItem::IsPotion(item) && PotionItem::HealHp(item) >= quest.hp;
    // Kinds that take no item from the bag end here, as do unknown ones.
    return false;
}
