// The frame with the pet that the player has along: when it films, and what it says.

#include <gtest/gtest.h>

#include "MessageScript.h"
#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "clan/PetCamIndicator.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Widgets.h"
#include "monsters/ClanPetManager.h"
#include "world/RemoteMapView.h"

namespace {

// Decides from lists of pets whether the frame is hidden, shows the pet's face, or films it with
// its distance as the caption. The constructor builds a small scene, logs the player in and only
// then can Show play a list with one pet and read the frame after a turn. Whether it films depends
// on earlier calls too, so the order of the checks within a test matters.
struct PetCam : testing::Test {
    PetCam() {
        Sprites::Load("assets/sprites");
        Node& scene = Loop::Root().AddChild("Scene");
        Player& player = scene.AddChild("Player").Add<Player>();
        scene.AddChild("Players").Add<GamePlayerManager>().SetLocalPlayer(player);
        scene.AddChild("Pets").Add<ClanPetManager>();
        scene.AddChild("RemoteMap").Add<RemoteMapView>();
        main = scene.AddChild("Main").Add<Camera>();
        film = scene.AddChild("PetCamera").Add<Camera>();
        Box& place = scene.AddChild("Hud").Add<Canvas>().Column();
        place.node.Add<PetCamIndicator>(*film);
        frame = place.node.Find("carriedPet")->element;
        // The id 7 given here is what a pet's carriedBy has to match for the pet to count as the
        // player's own.
        server.Play("info", R"({"playerDbId":"7","profile":{"username":"me","health":9}})");
        app.Turn();
        // Done after the turn that brings the player in. From the origin, a pet's x and y give its
        // distance directly.
        player.node.SetPosition({});
    }
    ~PetCam() override { Sprites::Unload(); }

    // Nothing, the pet's face, or how far away its film is.
    std::string Show(double x, double y, const std::string& carrier = "7", bool remoteMap = false) {
        const Value pet = Value::Map({{"id", "p"},
                                      {"type", "fox"},
                                      {"carriedBy", carrier},
                                      {"health", 5},
                                      {"maxHealth", 9},
                                      {"x", x},
                                      {"y", y},
                                      {"remoteMap", remoteMap}});
        server.Play("clan_pet_list", Value::Map({{"pets", Value::List({pet})}}));
        app.Turn();
        if (!frame->IsShown()) return "nothing";
        return film->IsWorking() ? frame->node.GetBelow<Text>()->ShownText() : "face";
    }

    App app;
    MessageScript server;
    Ref<Camera> main, film;
    Ref<Element> frame;
};

TEST_F(PetCam, FilmsThePetFromTheEdgeOfTheScreenUntilItIsWellInside) {
    const double edge = main->HalfSize().x;  // 0.98 of the screen's width lies at 0.96 of this
    EXPECT_EQ(Show(0.96 * edge, 0), "face");
    EXPECT_NE(Show(1.02 * edge, 0), "face");
    // The same spot showed the face two lines above. Once filming has begun it goes on until the
    // pet is further inside, at 0.9, so a pet near the edge doesn't make the picture flicker.
    EXPECT_NE(Show(0.96 * edge, 0), "face");
    EXPECT_EQ(Show(0.9 * edge, 0), "face");
    // The root of 60² + 80² is 100.
    EXPECT_EQ(Show(60, 80), "100m");
    EXPECT_EQ(Show(60, 80, "8"), "nothing");  // a friend's
}

TEST_F(PetCam, OnAnotherMapItIsSeenThereUntilItComes) {
    const auto hasPicture = [] { return bool(RemoteMapView::Instance->node.Find("RemoteMapObjects")); };
    server.Play("remote_map_chunk", R"({"mapId":"map_highland"})");
    app.TurnFor(1);
    EXPECT_EQ(Show(30, 40, "7", true), "50m");
    // Nearness doesn't end the film while the pet is on another map.
    EXPECT_EQ(Show(0, 9, "7", true), "9m");
    EXPECT_TRUE(hasPicture());
    // Back on this map and close by, the pet needs no film, and the objects built for the remote
    // picture have to go too.
    EXPECT_EQ(Show(0, 0), "face");
    EXPECT_FALSE(hasPicture());
}

}  // namespace
