// What every figure shares: clothes, mounts, animations, and the formulas of walking and striking.

#include <gtest/gtest.h>

#include "actors/CombatMath.h"
#include "actors/FarmLoot.h"
#include "actors/FigureKinds.h"
#include "actors/PlayerBase.h"
#include "engine/App.h"
#include "protocol/Items.h"

namespace {

// The fixture dresses, mounts and animates one unit and reads back which sprite set each part is
// drawn from, which box it has and which pose it plays. The unit is created before the sprites are
// loaded and is destroyed after they are unloaded, because the members outlive the bodies of
// constructor and destructor. The tests named Formulas need no figure: they compare pure functions
// with tables of values and draw farm loot often enough to check its shares.
struct FigureTest : testing::Test {
    FigureTest() { Sprites::Load("assets/sprites"); }
    ~FigureTest() override { Sprites::Unload(); }

    // Gives the name of the set a part is drawn from: that of the item covering it, or else that
    // of the bare figure.
    std::string Worn(std::string_view part) const { return unit.UnitRoot().PartSet(part); }
    // Fills in just the three fields that decide what is worn; the rest keep their defaults.
    static PlayerItem Item(std::string type, int evolved, bool isEquipped = true) {
        PlayerItem item;
        item.itemType = std::move(type);
        item.evolved = evolved;
        item.isEquipped = isEquipped;
        return item;
    }

    App app;
    PlayerBase& unit = Loop::Root().AddChild("unit").Add<PlayerBase>(UnitTemplate::Person("fair_brown"));
    const std::string bare = "figure/fair_brown";
};

TEST_F(FigureTest, ClothesAreSwappedAndRestored) {
    unit.SetSpriteFromTexture("helmet", 1);
    unit.SetSpriteFromTexture("armor", 2);
    // The second helmet takes the place of the first. Each item covers its own parts, so the head
    // below the helmet stays that of the bare figure.
    unit.SetSpriteFromTexture("helmet", 3);
    EXPECT_EQ(Worn("helmet"), "ItemTexture/helmet/helmet_3");
    EXPECT_EQ(Worn("ClothBody"), "ItemTexture/armor/armor_2");
    EXPECT_EQ(Worn("Head"), bare);

    // Names come from servers; what is not packaged changes nothing.
    for (const char* name : {"", "crown", "../helmet/helmet", "helmet/helmet_2/helmet", "..\\helmet"})
        unit.SetSpriteFromTexture(name, 2);
    unit.SetSpriteFromTexture("helmet", -1);
    // Still the helmet and the armor: the refused names and the negative level neither added nor
    // removed an entry.
    EXPECT_EQ(unit.EquippedSprites().size(), 2u);
    EXPECT_EQ(Worn("helmet"), "ItemTexture/helmet/helmet_3");
    unit.SetSpriteFromTexture("helmet", 99);
    EXPECT_EQ(Worn("helmet"), "ItemTexture/helmet/helmet_5") << "the last one drawn";

    // The look is changed and the helmet taken off while mounted. The bare part must come from the
    // new look, and the armor must still be worn after dismounting.
    unit.HandlePlayerEquipMount("horse", 0);
    unit.SetLook("dark_bun");
    unit.RemoveEquippedSprites("helmet");
    EXPECT_EQ(Worn("helmet"), "figure/dark_bun");
    unit.HandlePlayerUnEquipMount();
    EXPECT_EQ(Worn("ClothBody"), "ItemTexture/armor/armor_2");

    // The list is the whole outfit: the armor worn until now comes off because its item is not
    // equipped, and the boots go on.
    unit.WearItems({Item("boots", 1), Item("armor", 5, false)});
    EXPECT_EQ(Worn("ClothBody"), "figure/dark_bun");
    EXPECT_EQ(Worn("L_Boot"), "ItemTexture/boots/boots_1");
}

TEST_F(FigureTest, AMountBringsItsBoxAndTakesItAway) {
    const auto box = [this] { return unit.node.Get<Collider>()->size; };
    const Vec2 onFoot = box();
    unit.HandlePlayerEquipMount("horse", 0);
    // Mounting a second animal without dismounting first replaces the box of the first.
    unit.HandlePlayerEquipMount("wolf", 7);  // as the last one drawn
    EXPECT_EQ(box(), (Vec2{1.3f, 0.8f}));
    // The footprint keeps the size it has on foot, although the collider has grown to that of the
    // mount.
    EXPECT_EQ(unit.TryGetFootprint()->size, onFoot);

    // The same animation is drawn as riding or as walking, depending on the mount.
    unit.SetAnimation(PlayerAnimation::Move);
    EXPECT_EQ(unit.UnitRoot().Playing(), "ride");
    // Asking for an unknown mount dismounts the unit. Box, offset and the running animation all go
    // back to those on foot, without a new call to SetAnimation.
    unit.HandlePlayerEquipMount("dragon", 7);  // there is none
    EXPECT_FALSE(unit.IsMounted());
    EXPECT_EQ(box(), onFoot);
    EXPECT_EQ(unit.UnitRoot().Playing(), "move");
    EXPECT_EQ(unit.UnitRoot().offset, Vec2());
}

TEST_F(FigureTest, WalkingGoesOnBlowsBeginAnewAndTheDeadLie) {
    const Figure& figure = unit.UnitRoot();
    unit.SetAnimation(PlayerAnimation::Move, 1);
    app.TurnFor(0.2);
    // Only the speed differs, so the walk goes on from about 0.2 seconds. Starting it anew at
    // every change of speed would make the legs jerk.
    unit.SetAnimation(PlayerAnimation::Move, 0.5f);
    EXPECT_GT(figure.PlayedSeconds(), 0.1f);
    unit.SetAnimation(PlayerAnimation::Attack, 1);
    app.TurnFor(0.2);
    // A blow asked for again does start at zero, or the second of two blows in a row would not be
    // seen.
    unit.SetAnimation(PlayerAnimation::Attack, 1);
    EXPECT_EQ(figure.PlayedSeconds(), 0);

    unit.OnHealthDepleted();
    unit.SetAnimation(PlayerAnimation::Death);
    // Once the health is gone, Idle no longer replaces Death, and the last pose of the fall is
    // held.
    unit.SetAnimation(PlayerAnimation::Idle);
    app.TurnFor(2);
    EXPECT_EQ(figure.Pose(), "death_2");
}

TEST(Formulas, FollowTheirCurves) {
    const auto speed = Constant::ComputeEffectiveMoveSpeed;
    EXPECT_EQ(speed(-50), 3);
    EXPECT_EQ(speed(53), 6);
    EXPECT_EQ(speed(453), 12);

    // Seconds from one blow to the next. An attack speed of 0 counts like 1, and very high ones
    // level out at 0.1 seconds for players and 0.5 for monsters.
    const struct {
        float attackSpeed, player, monster;
    } cycles[] = {{0, 0.660f, 0.952f},   {1, 0.660f, 0.952f},    {10, 0.606f, 0.667f}, {20, 0.556f, 0.571f},
                  {400, 0.133f, 0.503f}, {1000, 0.111f, 0.501f}, {1e9f, 0.1f, 0.5f}};
    for (const auto& [attackSpeed, player, monster] : cycles) {
        EXPECT_NEAR(Constant::PlayerAttackCycle(attackSpeed), player, 0.001f) << attackSpeed;
        EXPECT_NEAR(Constant::MonsterAttackCycle(attackSpeed), monster, 0.001f) << attackSpeed;
    }
    // The animation speed is the inverse of the cycle with a ceiling of 3: 1 / 4 = 0.25, but 1 /
    // 0.1 = 10 is cut to 3.
    EXPECT_EQ(Constant::AttackAnimationSpeed(0.1f), 3);
    EXPECT_EQ(Constant::AttackAnimationSpeed(4), 0.25f);

    PlayerObject attacker, defender;
    attacker.atk = 100;
    attacker.accuracy = 20;
    defender.armor = 60;
    EXPECT_NEAR(CombatMath::CalculatePvpDamage(attacker, defender).FinalDamage, 72.73f, 0.01f);
    attacker.accuracy = 80;  // armour is no bonus for the attacker
    // Accuracy 80 exceeds armor 60, so the full 100 goes through without a gain from the surplus
    // 20, and the critical hit doubles it to 200.
    attacker.critical = 201;
    EXPECT_EQ(CombatMath::CalculatePvpDamage(attacker, defender).FinalDamage, 200);
    EXPECT_EQ(CombatMath::GetFarmTileDamagePerHit(250, 1), 3);
}

TEST(Formulas, FarmTilesHoldWhatTheirTableSays) {
    const struct {
        TileType tile;
        const char* item;
        int most;
    } kinds[] = {{TileType::Normal, "Nguyên liệu thô", 8}, {TileType::Wood, "Gỗ", 4}, {TileType::Iron, "Sắt", 2}};
    for (const auto& [tile, item, most] : kinds) {
        // Large enough for random draws to stay within the bounds: a share of 0.3 means 1500 draws
        // with a standard deviation of about 32, and the bound is 200. For the share of 0.05 it is
        // 250, about 15 and 100.
        constexpr int Rolls = 5000;
        std::map<std::string, int> drawn, greatest;
        for (int i = 0; i < Rolls; ++i) {
            const LootResult loot = FarmLoot::RollLoot(tile);
            ++drawn[loot.ItemName];
            greatest[loot.ItemName] = std::max(greatest[loot.ItemName], loot.Amount);
            EXPECT_EQ(loot.ScrollLines.size(), loot.ItemName == "Bùa" ? 3u : 0u);
        }
        EXPECT_NEAR(drawn["Bùa"], 0.05 * Rolls, 0.02 * Rolls);
        EXPECT_NEAR(drawn["Vàng"], 0.3 * Rolls, 0.04 * Rolls);
        EXPECT_NEAR(drawn[item], 0.3 * Rolls, 0.04 * Rolls);
        // Comparing the whole map also fails on an item the tile should not give, and on a
        // greatest amount that was exceeded or never reached.
        EXPECT_EQ(greatest, (std::map<std::string, int>{{"Bùa", 1}, {"Vàng", 25}, {item, most}, {"", 0}}));
    }
}

}  // namespace
