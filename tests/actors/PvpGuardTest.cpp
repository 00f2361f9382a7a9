// Who may strike whom.

#include "actors/PvpGuard.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "session/GameManager.h"
#include "session/MapRules.h"
#include "session/Protection.h"
#include "session/ServerClock.h"

namespace {

// Leads one attacker, ann, and one target, bob, through safe zones, shields, peaceful maps and
// clans, and asks CannotAttackPvP after each change. The answer comes from state that Protection,
// MapRules and GameManager share with the whole program, so each rule is lifted again before the
// next is tried; otherwise a refusal could stem from an earlier step.
TEST(PvpGuard, ClansZonesShieldsAndPeacefulMapsProtectBothSides) {
    App app;
    PlayerObject ann, bob;
    ann.username = "ann";
    bob.username = "bob";
    EXPECT_FALSE(CannotAttackPvP(bob));  // nobody is logged in
    GameManager::SetPlayerData(ann);
    EXPECT_FALSE(CannotAttackPvP(bob));

    for (const char* username : {"ann", "bob"}) {
        Protection::Apply(SafeZoneStateMessage{username, true, "Town"});
        EXPECT_TRUE(CannotAttackPvP(bob)) << username;
        Protection::Apply(SafeZoneStateMessage{username, false, ""});
        EXPECT_FALSE(CannotAttackPvP(bob)) << username;

        ShieldStateMessage shield;
        shield.username = username;
        shield.active = true;
        shield.expireAt = ServerNowMs() + 1000;
        Protection::Apply(shield);
        EXPECT_TRUE(CannotAttackPvP(bob)) << username;
        // The shield ends 1000 ms ahead, so 1.1 seconds carry the clock past it without a message
        // that takes it away.
        app.TurnFor(1.1);
        EXPECT_FALSE(CannotAttackPvP(bob)) << username;
    }

    MapRuleSet rules;
    for (const bool isPeaceful : {true, false}) {
        rules.pvpEnabled = !isPeaceful;
        MapRules::Apply(rules);
        EXPECT_EQ(CannotAttackPvP(bob), isPeaceful);
    }

    GameManager::PlayerData()->clanName = bob.clanName = "Oaks";
    EXPECT_TRUE(CannotAttackPvP(bob));
    // Clan names are compared with their case, so these are two clans.
    bob.clanName = "oaks";
    EXPECT_FALSE(CannotAttackPvP(bob));
}

}  // namespace
