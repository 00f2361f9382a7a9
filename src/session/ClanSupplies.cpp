/*
 * Stores the latest level and upkeep state of clans by clan id and works out figures from them:
 * full rows of stones, minutes of upkeep left, and stacks in cells. The handlers replace a clan's
 * whole state and then raise the event; a state without a clan id is announced but not stored. The
 * calculations take the state as an argument and don't touch the maps.
 */
#include "session/ClanSupplies.h"

#include <algorithm>
#include <cmath>

#include "engine/Numbers.h"
#include "protocol/ClanTerritory.h"

template <class State>
static const State* Find(const std::map<std::string, State>& byClan, const std::string& clanId) {
    const auto state = byClan.find(clanId);
    return state == byClan.end() ? nullptr : &state->second;
}

// ---- stones

const ClanLevelStateMessage* ClanLevelCache::Get(const std::string& clanId) { return Find(*_byClan, clanId); }

int ClanLevelCache::Stones(const ClanLevelStateMessage& state, int row) {
    return row >= 0 && row < int(state.stones.size()) ? state.stones[size_t(row)] : 0;
}

// Counting stops at the first row that falls short: with 10 a level, rows of 10, 12, 4 and 10 give
// 2.
int ClanLevelCache::FullRows(const ClanLevelStateMessage& state) {
    int row = 0;
    while (row < state.maxLevel && row < int(state.stones.size()) && Stones(state, row) >= state.perLevel) ++row;
    return row;
}

void ClanLevelCache::HandleClanLevelStateRaw(const Fields& in) {
    const auto state = in.As<ClanLevelStateMessage>();
    if (!state.clanId.empty()) (*_byClan)[state.clanId] = state;
    NetworkEvents::OnClanLevelState(state);
}

// ---- upkeep

const ClanUpkeepStateMessage* ClanUpkeepCache::Get(const std::string& clanId) { return Find(*_byClan, clanId); }

int ClanUpkeepCache::Stock(const ClanUpkeepStateMessage& state, int type) {
    return type == 0 ? state.material : type == 1 ? state.wood : state.iron;
}
float ClanUpkeepCache::Need(const ClanUpkeepStateMessage& state, int type) {
    return type == 0 ? state.needMaterial : type == 1 ? state.needWood : state.needIron;
}
// At least 1, since StackCount divides by it and the loop in Slots must shrink what is left.
int ClanUpkeepCache::StackOf(const ClanUpkeepStateMessage& state, int type) {
    return std::max(1, type == 0 ? state.stackMaterial : type == 1 ? state.stackWood : state.stackIron);
}

// The type that runs out first decides: 100 with a need of 50 lasts 2880 minutes, 10 with a need
// of 40 lasts 360, so the answer is 360. If no type is needed, least stays at −1.
int64_t ClanUpkeepCache::RemainingMinutes(const ClanUpkeepStateMessage& state) {
    constexpr double MinutesADay = 1440, Nothing = 0.0001;
    double least = -1;
    for (int type = 0; type < int(Types.size()); ++type) {
        const double need = Need(state, type);
        if (need <= Nothing) continue;
        const double minutes = std::max(Stock(state, type) / need * MinutesADay, 0.0);
        if (least < 0 || minutes < least) least = minutes;
    }
    return Saturated<int64_t>(std::floor(least));
}

int64_t ClanUpkeepCache::StackCount(const ClanUpkeepStateMessage& state) {
    int64_t count = 0;
    for (int type = 0; type < int(Types.size()); ++type) {
        const int64_t stock = std::max(Stock(state, type), 0), stack = StackOf(state, type);
        // Rounds up: 25 in stacks of 10 make (25 + 9) / 10 = 3. In 64 bits the sum can't overflow.
        count += (stock + stack - 1) / stack;
    }
    return count;
}

std::vector<ClanUpkeepCache::Stack> ClanUpkeepCache::Slots(const ClanUpkeepStateMessage& state) {
    std::vector<Stack> slots;
    // 25 in stacks of 10 become 10, 10 and 5. The types share the limit in their order, so an
    // abundant first one can leave no cells for the rest; StackCount knows no such limit.
    for (int type = 0; type < int(Types.size()); ++type)
        for (int left = Stock(state, type); left > 0 && slots.size() < MostSlots; left -= slots.back().quantity)
            slots.push_back({Types[size_t(type)], std::min(left, StackOf(state, type))});
    return slots;
}

void ClanUpkeepCache::HandleClanUpkeepStateRaw(const Fields& in) {
    const auto state = in.As<ClanUpkeepStateMessage>();
    if (!state.clanId.empty()) (*_byClan)[state.clanId] = state;
    NetworkEvents::OnClanUpkeepState(state);
}
