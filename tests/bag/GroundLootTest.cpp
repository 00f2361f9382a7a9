// What lies on the ground is picked up by standing on it, one thing at a time.

#include <gtest/gtest.h>

#include "ScriptedRoom.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "bag/GroundLootManager.h"
#include "bag/PotionProgressUI.h"
#include "engine/App.h"
#include "engine/Widgets.h"
#include "hud/HudProgress.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Potions.h"
#include "protocol/World.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"

namespace {

// The player's data is set before the player is made. What the first frames send is cleared at the
// end of the constructor, so that Asked reports only what a test brings about.
struct GroundLoot : testing::Test {
    GroundLoot() {
        Sprites::Load("assets/sprites");
        NetworkSender::SetRoom(server.Join());
        PlayerObject data;
        data.username = "ann";
        data.health = data.maxHealth = 100;
        GameManager::SetPlayerData(data);
        Node& scene = Loop::Root().AddChild("Scene");
        scene.AddChild("Players").Add<GamePlayerManager>();
        player = scene.AddChild("Player").Add<Player>();
        GamePlayerManager::Instance->SetLocalPlayer(*player);
        Box& place = scene.AddChild("Hud").Add<Canvas>().Column();
        place.node.Add<HudProgress>();
        place.node.Add<PotionProgressUI>();
        scene.AddChild("GroundLoot").Add<GroundLootManager>();
        Pass(0.1);
        server.sent.clear();
    }
    ~GroundLoot() override {
        NetworkSender::SetRoom(nullptr);
        Sprites::Unload();
    }

    // Time goes by in steps of 0.02 s, fine enough to tell apart pauses that differ by a tenth of
    // a second.
    void Pass(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.02) app.Turn(0.02);
    }
    static GroundLootData Wood(std::string id, float x, float remainSeconds = 60) {
        GroundLootData wood;
        wood.id = std::move(id);
        wood.itemType = "wood";
        wood.quantity = 3;
        wood.pickupSeconds = 1;
        wood.x = wood.fromX = x;
        wood.remainSeconds = remainSeconds;
        return wood;
    }
    static void Drink(int amount, int durationMs) {
        NetworkEvents::OnPotionUseStart({.itemId = "potion", .amount = amount, .durationMs = durationMs});
    }
    static void Heal(float health) {
        PotionUseResultMessage result;
        result.success = true;
        result.itemId = "potion";
        result.health = health;
        NetworkEvents::OnPotionUseResult(result);
    }

    // "start:a cancel:a", and forgets it.
    std::string Asked() {
        // Only pickup messages are taken, in the order of server.sent. As the list is emptied
        // afterwards, each check sees just what was sent since the one before.
        std::string asked;
        for (const auto& [type, payload] : server.sent)
            for (const char* what : {"start", "cancel"})
                if (type == "ground_loot_pickup_" + std::string(what))
                    asked += what + (":" + std::string((*payload)["id"].Text())) + " ";
        server.sent.clear();
        return asked;
    }
    // Whether the bar is there and says this.
    static bool Shows(std::string_view text) {
        const Element* shown = Canvas::Find("progressText");
        return shown && shown->ShownText().find(text) != std::string::npos;
    }

    App app;
    ScriptedRoom server;
    Ref<Player> player;
};

TEST_F(GroundLoot, IsPickedUpWhereThePlayerStands) {
    // At x = 5 this one is out of reach, while those at 0 and 0.5 are both within it. They can be
    // asked for only after landing, which takes between 0.2 and 0.4 s here.
    NetworkEvents::OnGroundLootSpawned(Wood("far", 5));
    NetworkEvents::OnGroundLootSpawned(Wood("old", 0, 20));
    NetworkEvents::OnGroundLootSpawned(Wood("new", 0.5f, 60));
    Pass(0.2);
    EXPECT_EQ(Asked(), "") << "it has not landed yet";
    Pass(0.2);
    EXPECT_EQ(Asked(), "start:new ") << "what came last lies on top";
    Pass(0.5);
    EXPECT_TRUE(Shows("Wood"));

    // Even a pickup that ended well is followed by a cancel, and the next thing is begun after it.
    NetworkEvents::OnGroundLootRemoved("new", "picked");
    Pass(0.1);
    EXPECT_EQ(Asked(), "cancel:new start:old ");
    player->node.SetPosition({2, 0});
    Pass(0.1);
    EXPECT_EQ(Asked(), "cancel:old ");
    EXPECT_FALSE(Shows(""));
}

TEST_F(GroundLoot, IsTriedAgainLaterWhenRefused) {
    NetworkEvents::OnGroundLootSpawned(Wood("a", 0));
    NetworkEvents::OnGroundLootSpawned(Wood("b", 0));
    Pass(0.5);
    EXPECT_EQ(Asked(), "start:b ");
    // "taken" makes the player pause altogether: a lies there as well but isn't tried either.
    // After 0.3 s nothing is asked yet, by 0.4 s b is tried again.
    NetworkEvents::OnGroundLootPickupResult("b", false, "taken");
    Pass(0.3);
    EXPECT_EQ(Asked(), "");
    Pass(0.1);
    EXPECT_EQ(Asked(), "start:b ");

    // "full" sets only b aside, so a is begun at once. With a gone, b is still left alone after
    // 0.1 + 2.5 = 2.6 s and is tried again by 3.2 s.
    NetworkEvents::OnGroundLootPickupResult("b", false, "full");
    Pass(0.1);
    EXPECT_EQ(Asked(), "start:a ") << "other things may still have a place";
    NetworkEvents::OnGroundLootRemoved("a", "picked");
    Pass(2.5);
    EXPECT_EQ(Asked(), "cancel:a ");
    Pass(0.6);
    EXPECT_EQ(Asked(), "start:b ");
}

TEST_F(GroundLoot, IsWhatTheLastListSays) {
    NetworkEvents::OnGroundLootSpawned(Wood("a", 0));
    Pass(0.5);
    // The list replaces all that was known, so a is cancelled. It names b twice, and the one
    // within reach is begun once. A reconnection forgets everything until a new list comes.
    NetworkEvents::OnGroundLootList({Wood("b", 0), Wood("b", 9)});
    Pass(0.5);
    EXPECT_EQ(Asked(), "start:a cancel:a start:b ");
    NetworkEvents::OnRoomReconnected();
    Pass(0.5);
    EXPECT_EQ(Asked(), "cancel:b ");
}

TEST_F(GroundLoot, WaitsBehindDrinking) {
    NetworkEvents::OnGroundLootSpawned(Wood("a", 0));
    Pass(0.5);
    Drink(240, 2000);
    Pass(1);
    EXPECT_TRUE(Shows("240"));
    // A cancel for a potion other than the one being drunk changes nothing.
    NetworkEvents::OnPotionUseCancel({.itemId = "another"});
    Pass(0.1);
    EXPECT_TRUE(Shows("240"));
    Heal(70);
    Pass(0.1);
    EXPECT_TRUE(Shows("Wood"));
    EXPECT_EQ(GameManager::PlayerData()->health, 70);

    // With a duration of 0 the bar still waits for the answer: it is there after 2.9 s and gone by
    // 3.2 s.
    Drink(10, 0);
    Pass(2.9);
    EXPECT_TRUE(Shows("10")) << "the answer may be late";
    Pass(0.3);
    EXPECT_FALSE(Shows("10")) << "but not lost for ever";
    // A result with health 0 is taken as one without any, so the 70 from before stay.
    Heal(0);
    EXPECT_EQ(GameManager::PlayerData()->health, 70) << "no health was sent";
}

}  // namespace
