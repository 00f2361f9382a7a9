/*
 * Shows a turret's reach to players outside its clan and lets its shots fly when the server
 * reports them. OnFrame looks ten times a second whether the local player is within reach and
 * passes the answer to ShowRange, which makes the circle on first need and afterwards only resizes
 * it or switches it. HandleFire turns a message into a ClanProjectile with its sound and, for
 * arcing shots, the danger circle.
 */
#include "land/ClanTurretBase.h"

#include <algorithm>

#include "actors/GamePlayerManager.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "land/ClanProjectile.h"
#include "ui/CircleZone.h"
#include "ui/SoundManager.h"

// ---- its reach

bool ClanTurretBase::IsLocalPlayerInRange() const {
    const Node* player = GamePlayerManager::LocalPlayerTransform();
    // The range is a diameter, as the circle takes it too: a range of 12 reaches 6 units from the
    // middle.
    return player && !IsSameClanAsLocal() && Distance(player->Position(), node.Position()) <= Data().range / 2;
}

void ClanTurretBase::OnFrame() {
    constexpr double RANGE_CHECK_INTERVAL = 0.1;
    // A collapsed turret no longer gets past this line, which is why OnCollapsedChanged has to
    // hide the circle.
    if (IsCollapsed() || Data().range <= 0 || Clock::Time() < _nextRangeCheckAt) return;
    _nextRangeCheckAt = Clock::Time() + RANGE_CHECK_INTERVAL;
    ShowRange(IsLocalPlayerInRange());
}

void ClanTurretBase::ShowRange(bool shown) {
    if (shown && !_rangeZone)
        _rangeZone = CircleZone::Create(*node.Parent(), "TurretRange_" + ObjectType(), node.Position(), Data().range,
                                        CircleZone::Danger);
    if (shown) _rangeZone->SetDiameter(Data().range);  // an upgrade may have made it larger
    // Also guards the calls below: as long as no circle was ever made, _localInRange is false, so
    // a call to hide returns here before touching the empty _rangeZone.
    if (shown == _localInRange) return;
    _localInRange = shown;
    _rangeZone->SetVisible(shown);
}

void ClanTurretBase::OnCollapsedChanged(bool collapsed) {
    if (collapsed) ShowRange(false);
}

void ClanTurretBase::OnDestroy() {
    ClanObjectBase::OnDestroy();
    // The circle is a child of the turret's parent, so it does not go with the turret's own node.
    if (_rangeZone) Destroy(_rangeZone->node);
}

// ---- its shots

void ClanTurretBase::HandleFire(const ClanTurretFireMessage& message) {
    if (IsCollapsed()) return;
    // Taken without a check, because ClanZoneView::AddObject makes a turret only of a kind that
    // has a shot.
    const ClanShot& shot = *Kind().shot;
    const Vec2 from = node.Position() + shot.firesFrom, to{message.targetX, message.targetY};
    const float distance = Distance(from, to);

    constexpr float fireVolume = 0.3f, soundHearingRange = 20;
    const Node* player = GamePlayerManager::LocalPlayerTransform();
    // With no local player to measure from, the sound is played all the same.
    if (!player || Distance(player->Position(), node.Position()) <= soundHearingRange)
        SoundManager::PlaySound(shot.sound, 1, fireVolume);

    WarnOfOtherSpeed(message.flightMs, distance);
    ClanProjectile::Options options{.type = &Kind(), .skin = Data().skin, .arcHeight = shot.arc};
    if (shot.arc > 0) options.dangerDiameter = message.aoeRange;
    // A bolt flies on as far as the turret reaches.
    const Vec2 end = shot.arc > 0 || message.rangeRadius <= distance || distance <= 0
                         ? to
                         : from + (to - from) * (message.rangeRadius / distance);
    Node& allLand = *node.Parent()->Parent();  // what flies outlives a redraw of the turret's own
    ClanProjectile::Spawn(allLand, from, to, end, FlightSeconds(message.flightMs, distance, shot.speed), options);
}

constexpr float FLIGHT_MIN_SEC = 0.12f, FLIGHT_MAX_SEC = 4;

float ClanTurretBase::FlightSeconds(float flightMs, float distance, float speed) {
    // A positive speed wins over the server's time: 10 units at 20 per second take 0.5 s, while 1
    // unit would take 0.05 s and is raised to 0.12.
    return std::clamp(speed > 0 ? distance / speed : flightMs / 1000, FLIGHT_MIN_SEC, FLIGHT_MAX_SEC);
}

void ClanTurretBase::WarnOfOtherSpeed(float flightMs, float distance) {
    const float own = Kind().shot->speed, server = FlightSeconds(flightMs, 0, 0);
    // Up to a fifth of the server's time is let pass: against 1 s, 0.85 s is fine and 0.75 s
    // warns. Both times are clamped before they are compared, and each turret object warns once at
    // most.
    if (_speedWarned || std::abs(FlightSeconds(0, distance, own) - server) <= 0.2f * server) return;
    _speedWarned = true;
    Log::Warning(
        Filled("[ClanTurret] '{0}' shoots at {1:0.##} units/s, the server reckons with {2:0.##}: numbers will not show "
               "when shots land. Set the server's projectile speed of '{0}' to {1:0.##}.",
               ObjectType(), own, distance / server));
}
