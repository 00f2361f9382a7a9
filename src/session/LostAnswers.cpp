#include "session/LostAnswers.h"

#include <algorithm>
#include <deque>
#include <limits>
#include <map>
#include <set>

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Node.h"
#include "engine/PerLogin.h"
#include "protocol/NetworkEvents.h"
#include "session/NetworkSender.h"

namespace {

struct Exchange {
    std::string_view request, answer;
};
constexpr Exchange Exchanges[] = {
    {"craftingItem", "crafting_result"},
    {"cooking", "cooking_result"},
    {"potion_extract", "potion_extract_result"},
    {"refine_rune", "refine_result"},
    {"stone_combine", "stone_combine_result"},
    {"stone_split", "stone_split_result"},
    {"stone_decompose_mount", "stone_decompose_mount_result"},
    {"stone_decompose_outfit", "stone_decompose_outfit_result"},
    {"stone_enhance", "stone_enhance_result"},
    {"stone_seed_clone", "stone_seed_clone_result"},
    {"breeding", "breeding_result"},
    {"assemble_outfit", "assemble_outfit_result"},
    {"npc_trade", "npc_trade_result"},
    {"npc_trade_reset", "npc_trade_reset_result"},
    {"market_buy", "market_buy_result"},
    {"market_list", "market_list_result"},
    {"market_delist", "market_delist_result"},
    {"sell_item", "sell_item_result"},
    {"sell_skin", "sell_skin_result"},
    {"sell_outfit", "sell_outfit_result"},
    {"active_outfit", "active_outfit_result"},
    {"set_avatar", "set_avatar_result"},
    {"backpack_apply", "backpack_apply_result"},
    {"eat_soup", "eat_soup_result"},
    {"playerDeathRequest", "playerDeath"},
    {"baby_feed_quest", "baby_feed_quest_result"},
    {"baby_feed_boost", "baby_feed_quest_result"},
    {"redeem_giftcode", "giftcode_result"},
    {"createClan", "clan_result"},
    {"building_skin_apply", "building_skin_result"},
    {"clanLevelDepositRequest", "clan_level_result"},
    {"clanLevelWithdrawRequest", "clan_level_result"},
    {"clanUpkeepDepositRequest", "clan_level_result"},
    {"clanUpkeepWithdrawRequest", "clan_level_result"},
    {"clanStorageDepositRequest", "clan_storage_result"},
    {"clanStorageWithdrawRequest", "clan_storage_result"},
    {"clanPetFeedRequest", "clan_pet_result"},
    {"clanPetTakeRequest", "clan_pet_result"},
    {"clanPetPutRequest", "clan_pet_result"},
    {"clanPetStanceRequest", "clan_pet_result"},
    {"clanPetReviveRequest", "clan_pet_result"},
    {"petReleaseRequest", "clan_pet_result"},
    {"auto_farm_start", "auto_farm_state"},
    {"quest_submit", "quest_state"},
    {"quest_claim", "quest_state"},
    {"quest_reroll", "quest_state"},
    {"quest_stone_harvest", "quest_state"},
    {"gardenActionRequest", "garden_result"},
    {"mb_register", "mb_register_result"},
    {"mb_withdraw", "mb_withdraw_result"},
    {"mb_claim_line", "mb_claim_result"},
    {"mb_convert", "mb_convert_result"},
};

// What they change is on the screen at once. A list that comes soon after may have been sent before the server heard of
// it.
constexpr std::string_view WardrobeRequests[] = {"equip_item",  "unequip_item",  "select_item",  "unselect_item",
                                                 "equip_mount", "unequip_mount", "select_mount", "unselect_mount"};
constexpr double ListIsLateFor = 3;

constexpr double Never = std::numeric_limits<double>::infinity();

struct Request {
    int number;
    double askedAt;
    bool isGivenUp = false;  // but its answer may still come
};

struct State {
    std::map<std::string, std::deque<Request>, std::less<>> requests;  // by the type of the answer
    double cutOffAt = Never;                                           // the oldest that was asked before a cut
    bool isInDoubt = false;                                            // an answer never came, or nobody waited for it
    double nextAsk = 0;
    double infoAt = -Never, infoDueAt = Never, itemsDueAt = Never;
    double wardrobeAt = -Never;  // when something was last put on, taken off or laid at hand
    bool isListLate = false;
    bool isToldEverything = false;
    std::set<std::string> toldWithEverything;  // answers that nobody waited for
};
PerLogin<State> _state;
int _lastNumber = 0, _answered = 0;
std::string _withoutRow;  // the last request that has none above

bool IsAlsoToldUnasked(std::string_view answer) {
    return answer == "quest_state" || answer == "sell_item_result" || answer == "auto_farm_state" ||
           answer == "garden_result" || answer == "playerDeath" ||
           answer == "clan_storage_result";  // also when a change of its rights is refused
}

// One that came late looks the same the first time; each time, it is this server's way of telling how things stand.
bool IsToldEachTime(const std::string& answer) {
    return _state->isToldEverything && !_state->toldWithEverything.insert(answer).second;
}

std::deque<Request>& RequestsOf(const std::string& answer) {
    constexpr double HardlyComesAfter = 2 * LostAnswers::PatienceSeconds;
    std::deque<Request>& requests = _state->requests[answer];
    std::erase_if(requests, [](const Request& one) { return Clock::Time() - one.askedAt >= HardlyComesAfter; });
    return requests;
}

// The number of the request that it answers. While one before that is given up, it may as well be the answer to it.
int TakeAnswer(const std::string& type) {
    std::deque<Request>& requests = RequestsOf(type);
    if (requests.empty()) {
        if (!IsAlsoToldUnasked(type) && !IsToldEachTime(type)) _state->isInDoubt = true;
        return 0;
    }
    const bool isKnown = !requests.front().isGivenUp;
    const auto answered = requests.begin() + (isKnown || requests.size() == 1 ? 0 : 1);
    const int number = answered->number;
    requests.erase(answered);
    if (isKnown) return number;
    _state->isInDoubt = true;
    return 0;
}

// Those that have waited for too long. True when there are any.
bool GiveUp() {
    bool isAny = Clock::Time() - _state->cutOffAt >= LostAnswers::PatienceSeconds;
    if (isAny) _state->cutOffAt = Never;
    for (auto& [answer, requests] : _state->requests)
        for (Request& request : requests) {
            if (request.isGivenUp || Clock::Time() - request.askedAt < LostAnswers::PatienceSeconds) continue;
            request.isGivenUp = isAny = true;
        }
    return isAny;
}

}  // namespace

int LostAnswers::NumberOf(const std::function<void()>& send) {
    const int before = _lastNumber;
    _withoutRow.clear();
    send();
    if (_lastNumber != before) return _lastNumber;
    if (!_withoutRow.empty()) Log::Missing("[LostAnswers] no row for " + _withoutRow);
    return 0;
}

bool LostAnswers::IsAwaited(int number) {
    for (const auto& [answer, requests] : _state->requests)
        for (const Request& request : requests)
            if (request.number == number) return !request.isGivenUp;
    return false;
}

int LostAnswers::Answered() { return _answered; }
bool LostAnswers::Answers(int number) { return number != 0 && number == _answered; }

void LostAnswers::HandleRequest(std::string_view type) {
    if (std::ranges::count(WardrobeRequests, type)) _state->wardrobeAt = Clock::Time();
    const auto exchange = std::ranges::find(Exchanges, type, &Exchange::request);
    if (exchange == std::end(Exchanges)) return void(_withoutRow = type);
    RequestsOf(std::string(exchange->answer)).push_back({.number = ++_lastNumber, .askedAt = Clock::Time()});
}

constexpr double SecondsAfter = 3;

void LostAnswers::ExpectItems() { _state->itemsDueAt = Clock::Time() + SecondsAfter; }

void LostAnswers::ExpectInfo() {
    constexpr double SecondsBefore = 1;
    if (Clock::Time() - _state->infoAt > SecondsBefore) _state->infoDueAt = Clock::Time() + SecondsAfter;
}

void LostAnswers::HandleMessage(const std::string& type) {
    if (type == "market_cancel_result") return HandleMessage("market_delist_result");  // both end an offer
    if (type == "info") {
        _state->infoAt = Clock::Time();
        _state->infoDueAt = Never;
    }
    if (type == "load_player_items") _state->itemsDueAt = Never;
    if (type == "load_player_items" || type == "load_player_mount")
        _state->isListLate |= Clock::Time() - _state->wardrobeAt < ListIsLateFor;
    const bool isAnswer = std::ranges::find(Exchanges, type, &Exchange::answer) != std::end(Exchanges);
    _answered = isAnswer ? TakeAnswer(type) : 0;
}

// Nobody waits any more for what was asked before: should its answer still come, it is one that nobody asked for.
void LostAnswers::HandleReconnected() {
    for (const auto& [answer, requests] : _state->requests)
        for (const Request& request : requests)
            if (!request.isGivenUp) _state->cutOffAt = std::min(_state->cutOffAt, request.askedAt);
    _state->requests.clear();
    OnGivenUp();
}

void LostAnswers::AskForEverything() { _state->isInDoubt = true; }
void LostAnswers::HandleLoadComplete() { _state->isToldEverything = false; }

void LostAnswers::Watch() {
    if (GiveUp()) {
        Log::Warning("[LostAnswers] the server doesn't answer, and is asked for everything");
        _state->isInDoubt = true;
        OnGivenUp();
    }
    if (Clock::Time() >= std::min(_state->infoDueAt, _state->itemsDueAt)) {
        _state->infoDueAt = _state->itemsDueAt = Never;
        _state->isInDoubt = true;
    }
    // Not before, for it answers with such lists.
    if (_state->isListLate && Clock::Time() - _state->wardrobeAt >= ListIsLateFor) {
        _state->isListLate = false;
        _state->isInDoubt = true;
    }
    // Whatever the server says, it isn't asked all the time.
    if (!_state->isInDoubt || Clock::Time() < _state->nextAsk) return;
    _state->nextAsk = Clock::Time() + PatienceSeconds;
    _state->isInDoubt = false;
    _state->isToldEverything = true;
    NetworkSender::SendRequestReplay();
    NetworkSender::SendLoadPlayerOutfitsForce();  // which needn't be part of it
}
