#pragma once
// What the blows of the local player can meet, and all that he needs to know of it: a unit, or a building of a clan.

#include "engine/Node.h"

class PlayerBase;

class Strikeable : public Component {
public:
    virtual bool IsDead() const = 0;
    virtual bool IsInvulnerable() const { return false; }
    virtual bool CannotAttackPvP() { return false; }  // protected now, as clans, zones and shields have it

    // Units come and go, and are struck from near their middle. What is rooted is struck from wherever it is touched,
    // but only by who stands still.
    virtual bool IsRooted() const { return false; }
    virtual bool IsLeftAtOnce() const { return IsRooted(); }  // who steps back has finished with it

    virtual void NotifyPlayerInRange(PlayerBase& /*player*/) {}
    virtual void NotifyPlayerExitRange() {}

    virtual void ShowHit() {}  // a blow has landed on it
    // Asks the server what comes of the blow. Partial: the unit slipped away during the swing.
    virtual void RequestTakeDamage(bool /*isPartialContact*/) {}
};
