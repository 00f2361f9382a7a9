/*
 * Reads fighters and pits from the server's messages and brings them into a form that the replay
 * can work with. Number lists pass through ReadNumbers, which limits their length and leaves out
 * what is no number; ReadPath then makes points of them. Values that must not be 0 are raised to a
 * least one on the way in.
 */
#include "protocol/Arena.h"

#include <algorithm>

const std::vector<MountBattleLine> MountBattleSnapshot::DefaultBaseStats = {
    {"Health", 3000},  {"Damage", 60},  {"Armor", 30},    {"Critical", 20}, {"AttackSpeed", 4},
    {"LifeSteal", 20}, {"Counter", 40}, {"Accuracy", 10}, {"Speed", 3},
};

// The pointer leads into pits and holds only as long as that list is unchanged. Null when no pit
// has the key.
const MountBattlePit* MountBattleSnapshot::Pit(std::string_view key) const {
    const auto found = std::ranges::find(pits, key, &MountBattlePit::key);
    return found == pits.end() ? nullptr : &*found;
}

// Lists and nil are no numbers and leave no gap.
static std::vector<float> ReadNumbers(const Fields& in, std::string_view key, float (*read)(const Value&)) {
    constexpr size_t Most = 2000 * MountBattlePit::EVENT_STRIDE;  // more blows than anybody could watch
    std::vector<float> numbers;
    const Value* list = in.Find(key);
    if (!list) return numbers;
    // The limit of 16000 counts the items before sorting out, so skipped ones use it up, too.
    for (const Value& item : list->Items().first(std::min(list->Items().size(), Most)))
        if (!item.IsNil() && !item.IsList() && !item.IsMap()) numbers.push_back(read(item));
    return numbers;
}

static std::vector<Vec2> ReadPath(const Fields& in, std::string_view key) {
    const std::vector<float> numbers = ReadNumbers(in, key, ToCoordinate);
    std::vector<Vec2> path;
    // A single number at the end is dropped: five numbers make two points.
    for (size_t i = 0; i + 1 < numbers.size(); i += 2) path.push_back({numbers[i], numbers[i + 1]});
    return path;
}

void MountBattleFighter::Read(const Fields& in) {
    in("entryId", entryId)("tenant", tenant)("server", server)("owner", owner)("type", type)("tier", tier);
    in("wins", wins)("losses", losses)("lines", lines);
    // A missing value reads as 0 here and ends at the lower bound, not at the struct's default:
    // without a speed a fighter has 0.1, not 3.
    maxHp = std::max(1.0f, in.Or("maxHp", 0.0f));
    speed = std::max(0.1f, in.Or("speed", 0.0f));
    cycleMs = std::max(100.0f, in.Or("cycleMs", 0.0f));
    in.Inside("evo")("k", evoKey)("v", evoValue)("r", evoRarity);
}

void MountBattlePit::Read(const Fields& in) {
    in("key", key)("phase", phase)("fightId", fightId)("startAt", startAt)("a", a)("b", b);
    in("endMs", endMs)("winner", winner)("ko", ko)("contactMs", contactMs);
    // EventCount rounds down, so an incomplete blow at the end is never played: 20 numbers are two
    // blows.
    ev = ReadNumbers(in, "ev", ToFloat);
    pathA = ReadPath(in, "pathA");
    pathB = ReadPath(in, "pathB");
}
