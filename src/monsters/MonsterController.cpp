/*
 * Runs one monster on the map: Initialize sets up its health, name and zones from the spawn
 * message, OnFrame moves it and sorts it against its target, and the Notify methods and
 * RequestTakeDamage report the local player's contact to the server. Damage is only asked for
 * here, not reckoned. Die closes the contact, lets go of the zones and leaves a corpse; after that
 * the reports stop.
 */
#include "monsters/MonsterController.h"

#include "engine/Chance.h"
#include "engine/Numbers.h"
#include "monsters/BossDangerZone.h"
#include "monsters/InvasionZone.h"
#include "protocol/Monsters.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/SoundManager.h"
#include "ui/YSorter.h"
#include "world/OneShotEffect.h"

namespace {

// 3.8 seconds lying there and 1.2 fading.
constexpr double CorpseSeconds = 5;

float NumberOr(const Value& settings, std::string_view key, float usual) {
    const Value& value = settings[key];
    double number = value.Number();
    // A number written as text counts too: "12.5" gives 12.5. What is missing or unreadable gives
    // the usual value.
    if (!value.IsNumber() && !ParseNumber(value.Text(), number)) return usual;
    return float(FiniteOr0(number));
}

}  // namespace

// ---- its beginning

void MonsterController::Initialize(const std::string& instanceId, const MonsterSpawnedBroadcastMessage& spawn) {
    _instanceID = instanceId;
    // The node already stands in its place; this makes the interpolation and the foothold start
    // from there too.
    PutAt(node.Position());

    PlayerObject& unit = _record.emplace();
    ApplyMonsterEffect(spawn.effect, _data.monsterID, unit);
    // A stat line about health counts only when the server names no maximum.
    if (spawn.maxHealth > 0 || unit.maxHealth <= 0) {
        // With a maximum of 200, a told health of 0 starts it at 200, one of 50 at 50 and one of
        // 250 at 200.
        unit.maxHealth = std::max(spawn.maxHealth, 1.0f);
        unit.health = std::clamp(spawn.health > 0 ? spawn.health : spawn.maxHealth, 0.0f, unit.maxHealth);
    }
    UpdateHealth({});
    UpdateAttackSpeed(unit.atkSpeed);

    ShowName(spawn.name.empty() ? L10n::Get(_data.monsterName) : spawn.name);
    // Only a name taken from the monster's own data follows the language; one the server has given
    // stays as it is.
    if (spawn.name.empty()) Listen(L10n::OnLanguageChanged, [this] { ShowName(L10n::Get(_data.monsterName)); });

    // A pack that comes at once must not breathe as one.
    Stand();
    UnitRoot().Skip(Chance::Between(0, UnitRoot().ClipLength("idle")));
    AddZone(spawn);
}

void MonsterController::ShowName(const std::string& name) {
    _record->username = name;
    SetNameTagText(name);
}

bool MonsterController::IsBoss(const MonsterSpawnedBroadcastMessage& spawn) {
    return !spawn.type.empty() && spawn.type != "monster";
}

void MonsterController::AddZone(const MonsterSpawnedBroadcastMessage& spawn) {
    const Value& settings = spawn.typeEffect;
    // Asked first, because IsBoss is true of this type as well and would give it the danger
    // circles.
    if (spawn.type == "boss_invasion") {
        _invasionZone = node.Add<InvasionZone>(NumberOr(settings["invasion"], "zone_radius", 15));
    } else if (IsBoss(spawn)) {
        const float range = NumberOr(settings, "boss_range", 10);
        // Half the range unless told: a range of 16 gives 8, and with neither told they are 10 and
        // 5.
        _dangerZone = node.Add<BossDangerZone>(range, NumberOr(settings, "boss_danger_range", range / 2));
    }
}

// ---- how it stands

void MonsterController::OnFrame() {
    // Moves first, so that the sorting below goes by this frame's place.
    Creature::OnFrame();
    if (!_isDead) StandBehindTarget();
}

// However many surround the player, he sees himself.
void MonsterController::StandBehindTarget() {
    constexpr float StepBack = 0.3f;  // world units; the order is no finer
    // With the target at y 2 and the monster at 1.5 the offset is 2 + 0.3 - 1.5 = 0.8, which sorts
    // it as if at 2.3. Once it is behind by itself, _isBehindTarget lets the offset be set to 0
    // one last time.
    const float behind = _currentTarget ? _currentTarget->node.Position().y + StepBack - node.Position().y : 0;
    if (behind > 0 || _isBehindTarget) node.Get<YSorter>()->SetYSortOffset(std::max(behind, 0.0f));
    _isBehindTarget = behind > 0;
}

// ---- the local player and it

void MonsterController::NotifyPlayerInRange(PlayerBase& player) {
    if (_isDead || player.IsDead()) return;
    Face(player.node.Position().x - node.Position().x);
    // Sent only when the target is a new one, while the contact below is sent at each call. So the
    // comparison has to come before _currentTarget is set.
    if (_currentTarget != &player) NetworkSender::SendMonsterCombatTrigger(_instanceID);
    _currentTarget = player;
    NetworkSender::SendMonsterHitboxContact(_instanceID);
}

void MonsterController::NotifyPlayerExitRange() {
    if (_isDead) return;  // told when it died
    _currentTarget = nullptr;
    NetworkSender::SendMonsterHitboxExit(_instanceID);
}

void MonsterController::RequestTakeDamage(bool) {
    if (_isDead) return;
    Wince();
    NetworkSender::SendMonsterDamageRequest(_instanceID);
}

// ---- its health and its end

void MonsterController::Die(float zoneLingerSec) {
    if (_isDead) return;
    // Must come before Fall, which sets _isDead: after that the exit would no longer be sent.
    NotifyPlayerExitRange();
    // The circle is handed over while the monster's node still exists; Fall destroys that node
    // later, or sooner if the map changes.
    if (_invasionZone) _invasionZone->DetachAndLinger(_instanceID, zoneLingerSec);
    if (_dangerZone) Destroy(*_dangerZone);
    if (!UnitRoot().IsUnseen()) SoundManager::PlaySound("MonsterDeath");
    PlayEffect(*node.Parent(), "death", UnitRoot().VisibleBounds().Centre());
    Fall(CorpseSeconds);
}
