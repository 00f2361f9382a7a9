/*
 * Fills a kind of monster from its table row, looks kinds up by id, makes the blank record a new
 * monster starts with and writes the server's stat lines into such a record. A line passes from
 * ApplyMonsterEffect to ApplyLine, which finds its field through the StatLines table. A new stat
 * therefore needs a row there, and a new behaviour key a place in BehaviourLines, or it is logged
 * as unknown.
 */
#include "monsters/MonsterData.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "ui/L10n.h"

// The sprite name is needed just to build the path for CreatureKind::Read, so it has to be read
// before that call.
void MonsterData::Read(const Row& in) {
    std::string sprite;
    in("id", monsterID)("name", monsterName)("sprite", sprite);
    CreatureKind::Read(in, "monster/" + sprite);
    unit.tag = Constant::TAG_MONSTER;
}

const MonsterData* MonsterData::Find(std::string_view monsterId) {
    return Registry<MonsterData>::Find(&MonsterData::monsterID, monsterId);
}

// The username gets the translated text and not the key; health and maximum both start at 1, so
// the record is at full health until real figures come.
PlayerObject MonsterData::CreateEmptyPlayerObject(const std::string& nameOverride) const {
    PlayerObject monster;
    monster.username = nameOverride.empty() ? L10n::Get(monsterName) : nameOverride;
    monster.health = monster.maxHealth = 1;
    return monster;
}

// ---- stat lines

namespace {

constexpr std::pair<std::string_view, float PlayerObject::*> StatLines[] = {
    {"damage", &PlayerObject::atk},           {"health", &PlayerObject::health},
    {"armor", &PlayerObject::armor},          {"speed", &PlayerObject::speed},
    {"attackspeed", &PlayerObject::atkSpeed}, {"counter", &PlayerObject::counter},
    {"accuracy", &PlayerObject::accuracy},    {"lifesteal", &PlayerObject::lifeSteal},
    {"critical", &PlayerObject::critical},    {"matup", &PlayerObject::mat_up},
    {"woodup", &PlayerObject::wood_up},       {"ironup", &PlayerObject::iron_up}};

constexpr std::string_view BehaviourLines[] = {"detectionrange",      "attackrange",         "chaserange",
                                               "chasespeedbonus",     "wandermaxradius",     "wandersteplength",
                                               "wanderpauseduration", "autodetectandattack", "automovearound"};

void ApplyLine(const Stat& line, PlayerObject& target) {
    const auto isKey = [&](std::string_view key) { return Utf8::EqualsIgnoringCase(key, line.key); };
    // Empty and behaviour keys are passed over in silence, so that the warning below is left for
    // keys that neither table knows.
    if (line.key.empty() || std::ranges::any_of(BehaviourLines, isKey)) return;
    const auto stat = std::ranges::find_if(StatLines, isKey, [](auto& entry) { return entry.first; });
    if (stat == std::end(StatLines))
        return Log::Warning("[MonsterEffect] Unknown key='" + line.key + "' value=" + Shortest(line.value));
    target.*stat->second = line.value;
    // One health line sets both fields: "health" with 500 gives 500 of 500, whatever was there
    // before.
    if (stat->second == &PlayerObject::health) target.maxHealth = line.value;
}

}  // namespace

void ApplyMonsterEffect(const std::vector<Stat>& effect, std::string_view monsterId, PlayerObject& target) {
    if (effect.empty()) return;
    std::string lines;
    for (const Stat& line : effect) lines += (lines.empty() ? "" : ", ") + line.key + "=" + Shortest(line.value);
    Log::Info(Filled("[MonsterEffect] '{0}' — {1} stats: ", monsterId, effect.size()) + lines);
    for (const Stat& line : effect) ApplyLine(line, target);
}
