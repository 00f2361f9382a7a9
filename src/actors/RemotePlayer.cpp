/*
 * Plays out another player's figure from what the server tells. Moves, stops and teleports feed
 * _motion, attack messages feed _attack, and OnFrame turns both into position, facing and
 * animation, somewhat later than they were told. Park switches the figure off, and Initialize
 * brings it onto the map with fresh data and an empty timeline. While _isDead holds, move reports
 * and new attacks are dropped; Revive ends that, called by a respawn or by health above zero.
 */
#include "actors/RemotePlayer.h"

#include "actors/FigureKinds.h"
#include "actors/PvpGuard.h"
#include "engine/Clock.h"
#include "engine/Utf8.h"
#include "session/NetworkSender.h"
#include "session/ServerClock.h"

// The base is built before _player, so the username is read while the pointer is still whole; the
// move comes after.
RemotePlayer::RemotePlayer(std::shared_ptr<PlayerObject> player)
    : PlayerBase(UnitTemplate::Person(FigureKinds::LookOf(player->username))), _player(std::move(player)) {}

// ---- coming and going

void RemotePlayer::Initialize(std::shared_ptr<PlayerObject> player) {
    _player = std::move(player);
    node.SetActive(true);
    // Attacks and path of an earlier stay must not play on at the new place.
    _attack.Clear();
    _motion.ResetMoveTimeline({_player->x, _player->y});
    node.SetPosition(_motion.Position());
    Face(_player->directionX);
    UpdateFromServerData();
    // Asked only now, because the update above revives a figure whose data shows health again.
    if (!_isDead) SetAnimation(PlayerAnimation::Idle);
    if (!_equipReceived) HideUntilEquipped();
}

// Where it stands is its motion's business.
void RemotePlayer::UpdateFromServerData() {
    RefreshAll();
    RefreshHealthBarColor();
    // Brings no values of its own: what counts is the health already in _player, which may call a
    // dead figure back to life.
    UpdateHealth({});
}

void RemotePlayer::Park() {
    _attack.Clear();
    _motion.ResetMoveTimeline(node.Position());
    // Ends the hiding together with its timer, so that neither lasts into the next stay.
    RevealIfHidden();
    node.SetActive(false);
}

// Nobody should be seen to dress. If it never becomes known what the player wears, he is shown all the same.
void RemotePlayer::HideUntilEquipped() {
    constexpr double EQUIP_REVEAL_TIMEOUT = 0.8;
    if (_hiddenUntilEquipped) return;
    _hiddenUntilEquipped = true;
    SetRenderingSuppressed(true);
    Later("reveal", EQUIP_REVEAL_TIMEOUT, [this] { RevealIfHidden(); });
}

void RemotePlayer::RevealIfHidden() {
    if (!_hiddenUntilEquipped) return;
    _hiddenUntilEquipped = false;
    CancelLater("reveal");
    SetRenderingSuppressed(false);
}

void RemotePlayer::SetRenderingSuppressed(bool suppressed) {
    node.Each<Drawable>([suppressed](Drawable& part) { part.forcedOff = suppressed; });
}

// ---- moving

float RemotePlayer::ReferenceSpeed() { return Constant::ComputeEffectiveMoveSpeed(_player->speed); }

// Moves and stops both pass through here, so one check keeps late reports from dragging a dead
// figure along.
void RemotePlayer::PushReport(const MoveTimeline::Report& report) {
    if (!_isDead) _motion.PushMoveSample(report, double(ServerNowMs()), ReferenceSpeed());
}

void RemotePlayer::UpdateMovement(const PlayerMoveMessage& message) {
    PushReport({.serverTimeMs = message.serverTime,
                .senderTimeMs = message.clientTime,
                .position = {message.x, message.y},
                .direction = {message.directionX, message.directionY},
                .moving = true,
                .speedFactor = message.speedFactor});
}

void RemotePlayer::ApplyStop(const PlayerStopMessage& message) {
    PushReport({.serverTimeMs = message.serverTime,
                .position = {message.x, message.y},
                .direction = {message.directionX, message.directionY}});
}

void RemotePlayer::ApplyTeleport(Vec2 position) {
    _attack.Clear();
    _motion.Teleport(position, double(ServerNowMs()));
    // Set at once and not left to FollowMotion, which does not run while PauseMovement holds.
    node.SetPosition(position);
    SetAnimation(PlayerAnimation::Idle);
}

void RemotePlayer::OnFrame() {
    if (_hiddenUntilEquipped) SetRenderingSuppressed(true);  // also what it got meanwhile
    // Before the motion, because FollowMotion leaves the animation alone while an attack is active
    // and needs this frame's answer.
    ReplayAttack();
    if (!PauseMovement) FollowMotion();
}

void RemotePlayer::FollowMotion() {
    _motion.TickMoveTimeline(double(ServerNowMs()), Clock::Delta());
    node.SetPosition(_motion.Position());
    // A dead figure still takes its position from the motion, but it neither turns nor leaves the
    // pose of death.
    if (_isDead) return;
    Face(_motion.RenderDir().x);
    // Position and facing follow the motion even during an attack; only the animation belongs to
    // the blow.
    if (_attack.IsActive()) return;
    // When it stands, only Move gives way to Idle, so that an animation set elsewhere is not cut
    // short.
    if (_motion.IsMoving())
        SetAnimation(PlayerAnimation::Move, Constant::MoveAnimationSpeed(_motion.VisSpeed()));
    else if (CurrentAnimation() == PlayerAnimation::Move)
        SetAnimation(PlayerAnimation::Idle);
}

// ---- striking

void RemotePlayer::UpdateAttack(float cycleSeconds) {
    // Movement is shown late by the render delay, so the blow waits as long: with a delay of 0.2
    // s, an attack told at 10.0 begins at 10.2. Otherwise the figure would strike before it was
    // seen to arrive.
    if (!_isDead) _attack.Start(Clock::Time() + _motion.RenderDelaySeconds(), cycleSeconds);
}

void RemotePlayer::ApplyStopAttack() {
    // Put off like the start, so that a stop cannot overtake the attack it ends.
    if (!_isDead) _attack.Stop(Clock::Time() + _motion.RenderDelaySeconds());
}

void RemotePlayer::ReplayAttack() {
    const AttackReplay::Cue cue = _attack.Tick(Clock::Time(), _resetAttack);
    if (cue == AttackReplay::Cue::Swing) {
        _lastSwingAt = Clock::Time();
        SetAnimation(PlayerAnimation::Attack, Constant::AttackAnimationSpeed(_attack.Cycle()));
    } else if (cue == AttackReplay::Cue::End) {
        SetAnimation(PlayerAnimation::Idle);
    }
}

// The leading :: is needed: inside the class the bare name means this method, which hides the free
// function.
bool RemotePlayer::CannotAttackPvP() { return ::CannotAttackPvP(*_player); }

void RemotePlayer::RequestTakeDamage(bool isPartialContact) {
    NetworkSender::SendAttackPlayerRequest(Username(), isPartialContact);
}

// ---- health

void RemotePlayer::UpdateHealth(const ToldHealth& told) {
    PlayerBase::UpdateHealth(told);
    // Unlike the local player, this one needs no respawn message: health above zero in the data is
    // enough.
    if (_isDead && _player->health > 0) Revive();
}

void RemotePlayer::UpdateStats(const PlayerStatsUpdateMessage& message) {
    PlayerObject& data = *_player;
    data.speed = message.speed;
    data.atkSpeed = message.atkSpeed;
    data.atk = message.atk;
    data.armor = message.armor;
    data.accuracy = message.accuracy;
    data.lifeSteal = message.lifeSteal;
    data.counter = message.counter;
    data.critical = message.critical;
    data.mat_up = message.mat_up;
    data.wood_up = message.wood_up;
    data.iron_up = message.iron_up;
    UpdateAttackSpeed(message.atkSpeed);
    // Health goes through UpdateHealth and not straight into the data like the rest, since it can
    // also bring the figure back to life.
    UpdateHealth({message.health, message.maxHealth});
}

void RemotePlayer::OnHealthDepleted() {
    PlayerBase::OnHealthDepleted();
    // ReplayAttack does not ask whether the figure is dead; a swing still waiting would replace
    // the death animation set below.
    _attack.Clear();
    _motion.EndWalk();
    _boxCollider->SetEnabled(false);
    SetAnimation(PlayerAnimation::Death);
}

void RemotePlayer::HandleRemoteRespawn(float newHealth, Vec2 position) {
    _attack.Clear();
    _motion.ResetMoveTimeline(position);
    node.SetPosition(position);
    Revive();
    // A respawn that tells no health means full health: with 0 told and a maximum of 500, it gets
    // 500.
    UpdateHealth({newHealth > 0 ? newHealth : _player->maxHealth});
}

// Takes back what OnHealthDepleted did to collider and animation. Health is not touched here; the
// callers see to it.
void RemotePlayer::Revive() {
    _isDead = false;
    _boxCollider->SetEnabled(true);
    TriggerIdleAnimation();
}

void RemotePlayer::RefreshHealthBarColor() {
    GetOverhead()->SetBarColour(IsSameClan(*_player) ? BarColour::Gold : BarColour::Red);
}

// ---- what it wears and rides

void RemotePlayer::EquipmentReceived() {
    // Items or mounts, whichever come first, end the hiding.
    _equipReceived = true;
    RevealIfHidden();
    OnEquipmentChanged();
}

void RemotePlayer::LoadItemData(const std::vector<PlayerItem>& items) {
    _cachedItems.clear();
    // Later changes come one piece at a time, while WearItems takes a whole list; what is worn is
    // kept so that the list can be put together again.
    std::ranges::copy_if(items, std::back_inserter(_cachedItems), &PlayerItem::isEquipped);
    WearItems(items);
    EquipmentReceived();
}

void RemotePlayer::LoadMountData(const std::vector<PlayerMount>& mounts) {
    _cachedMounts.clear();
    std::ranges::copy_if(mounts, std::back_inserter(_cachedMounts), &PlayerMount::isEquipped);
    RideMounts(mounts);
    EquipmentReceived();
}

// That the old piece came off may be told after the new one was put on.
void RemotePlayer::UpdateRemotePlayerItem(const PlayerEquipInforMessage& message) {
    if (message.isMount) {
        UpdateMountCache(message);
        RideMounts(_cachedMounts);
    } else {
        UpdateItemCache(message);
        WearItems(_cachedItems);
    }
    OnEquipmentChanged();
}

// One item of each type: a new one takes the place of the old one, whatever its tier.
void RemotePlayer::UpdateItemCache(const PlayerEquipInforMessage& message) {
    // Taking off goes by tier as well: if tier 3 is already on when the end of tier 2 is told, 3
    // stays. If no tier is told, the item is compared with its own and goes in any case.
    std::erase_if(_cachedItems, [&](const PlayerItem& item) {
        return Utf8::EqualsIgnoringCase(item.itemType, message.type) &&
               (message.isEquip || item.evolved == message.evolved.value_or(item.evolved));
    });
    if (!message.isEquip) return;
    PlayerItem item;
    item.playerId = Username();
    item.itemType = message.type;
    item.evolved = message.evolved.value_or(0);
    item.isEquipped = true;
    item.stats = message.stats;
    item.evoStats = message.evoStats;
    item.activeSet = message.activeSet;
    item.outfitId = message.outfitId;
    item.owned = message.owned;
    _cachedItems.push_back(std::move(item));
}

void RemotePlayer::UpdateMountCache(const PlayerEquipInforMessage& message) {
    // Putting one on clears all others, for only one is ridden. Taking off clears those of the
    // named type, or all when no type is named.
    std::erase_if(_cachedMounts, [&](const PlayerMount& mount) {
        return message.isEquip || message.type.empty() ||
               (mount.mount && Utf8::EqualsIgnoringCase(mount.mount->type, message.type));
    });
    if (!message.isEquip) return;
    PlayerMount mount;
    mount.playerId = Username();
    // The message tells only the type of the mount itself, so an otherwise blank one is made to
    // carry it.
    mount.mount.emplace().type = message.type;
    mount.isEquipped = true;
    mount.evolved = message.evolved.value_or(0);
    mount.ext_effect = message.stats;
    mount.evo_effect = message.evoStats;
    mount.evo_rarity = message.evo_rarity;
    _cachedMounts.push_back(std::move(mount));
}

// Its box, or what is seen of it and a little beside that.
bool RemotePlayer::IsUnderFinger(Vec2 world) const {
    // In world units, like the point. The collider is tested without it; only the visible bounds
    // are widened.
    constexpr float TouchPadding = 0.15f;
    return _boxCollider->Contains(world) || UnitRoot().VisibleBounds().Grown(TouchPadding).Contains(world) ||
           CharacterAnimator().VisibleBounds().Grown(TouchPadding).Contains(world);
}
