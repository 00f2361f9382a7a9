#include "monsters/MonsterData.h"

#include "actors/FigureKinds.h"
#include "actors/Player.h"
#include "engine/Log.h"
#include "engine/Numbers.h"

// The local player strikes what he touches. So it is touched at its body and from wherever it strikes him, or he would
// stand there and take it.
static Hitbox TriggerBox(const Hitbox& body, float attackRange) {
    constexpr float Slack = 0.15f;  // the server has both of them a little elsewhere, and a saddle is higher
    const float across = 2 * (attackRange + Slack);
    const Rect reach = Rect::Around(Player::Reach.offset, Vec2{across, across} - Player::Reach.size);
    const Rect area = Rect::Around(body.offset, body.size).Union(reach);
    return {area.Size(), area.Centre()};
}

void MonsterData::Read(const Row& in) {
    std::string sprite, face;
    int shadow = 0;
    float attackRange = 0;
    in("id", monsterID)("name", monsterName)("sprite", sprite)("icon", face)("shadow", shadow);
    in("bar", unit.overheadHeight)("hitbox", static_cast<Hitbox&>(hitbox)).Optional("speeds", hitbox);
    in("attackRange", attackRange);

    unit.tag = Constant::TAG_MONSTER;
    unit.body = TriggerBox(hitbox, attackRange);
    unit.shadow = "shadow/" + std::to_string(shadow);
    unit.figure = FigureKinds::OfRow(in, "monster/" + sprite);
    in.NeedsSprite("shadow", unit.shadow);
    in.NeedsSprite("icon", face);
    icon = Sprites::Find(face);
}

const MonsterData* MonsterData::Find(std::string_view monsterId) {
    const auto& kinds = Registry<MonsterData>::Rows();
    const auto found = std::ranges::find(kinds, monsterId, &MonsterData::monsterID);
    return found == kinds.end() ? nullptr : &*found;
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
    const auto isKey = [&](std::string_view key) { return EqualsIgnoringCase(key, line.key); };
    if (line.key.empty() || std::ranges::any_of(BehaviourLines, isKey)) return;
    const auto stat = std::ranges::find_if(StatLines, isKey, [](auto& entry) { return entry.first; });
    if (stat == std::end(StatLines))
        return Log::Warning("[MonsterEffect] Unknown key='" + line.key + "' value=" + Shortest(line.value));
    target.*stat->second = line.value;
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
