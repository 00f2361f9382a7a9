// A real voice room, with somebody in it who talks with the voice service's own client for Node: he hums an octave
// above what he hears.

#include "voice/LiveKitRoom.h"

#include <gtest/gtest.h>

#include <thread>

#include "ServerProcess.h"
#include "engine/App.h"
#include "voice/VoiceTone.h"

namespace {

struct Player : Component {
    Ref<LiveKitRoom> room;
    std::optional<VoiceRoom::Entry> entry;
    std::vector<VoicePerson> people;
    std::optional<VoiceEnding> ending;
    VoiceTone tone;

    void Join(const std::string& address, const std::string& token) {
        room = node.AddChild("Room").Add<LiveKitRoom>(address);
        Listen(room->OnPeople, [this](const std::vector<VoicePerson>& now) { people = now; });
        Listen(room->OnDisconnected, [this](VoiceEnding how, const std::string&) { ending = how; });
        Run(Enter(token));
    }
    Task<> Enter(std::string token) { entry = co_await room->Join(token); }
    Task<> Hum() {
        if (co_await room->Publish()) tone.Start([this](Microphone::Block block) { room->Speak(block); });
    }
    bool Hears() const { return people.size() == 1 && people[0].output; }

    // Of the last tenth of a second.
    double Pitch() {
        std::array<int16_t, 2 * Microphone::Rate / 10> heard{};
        people[0].output->AddTo(heard);
        int waves = 0;
        for (size_t i = 2; i < heard.size(); i += 2) waves += heard[i] >= 0 && heard[i - 2] < 0;
        return waves * 10;
    }
};

struct RealVoiceRoom : testing::Test {
    static ServerProcess StartGuest() {
        setenv("LD_PRELOAD", ONLY_LOOPBACK, 1);
        struct End {
            ~End() { unsetenv("LD_PRELOAD"); }
        } end;
        return ServerProcess({"tests/voice/guest.mjs"});
    }

    Player& Join() {
        Player& player = Loop::Root().AddChild("Player").Add<Player>();
        const std::string& said = guest.Address();
        player.Join(said.substr(0, said.find(' ')), said.substr(said.find(' ') + 1));
        EXPECT_TRUE(Until([&] { return player.entry.has_value(); }));
        return player;
    }
    bool Until(const std::function<bool()>& condition) {
        for (int tries = 0; tries < 200; ++tries) {
            if (condition()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
            app.Turn(0.1);
        }
        return false;
    }

    ServerProcess guest = StartGuest();
    App app;
};

TEST_F(RealVoiceRoom, TheServicesOwnClientHearsTheGameAndIsHeard) {
    Player& player = Join();
    EXPECT_EQ(player.entry, VoiceRoom::Entry::Open);
    ASSERT_TRUE(Until([&] { return player.Hears(); }));
    EXPECT_EQ(player.people[0].name, "guest");
    EXPECT_FALSE(player.people[0].isMuted);
    EXPECT_EQ(player.Pitch(), 0);
    player.Run(player.Hum());
    EXPECT_TRUE(Until([&] { return std::abs(player.Pitch() - 880) < 20; }));
    player.room->SetMuted(true);
    EXPECT_TRUE(Until([&] { return player.Pitch() == 0; }));
    player.room->SetMuted(false);
    EXPECT_TRUE(Until([&] { return player.Pitch() > 0; }));
    player.tone = {};
    player.room->Unpublish();

    Player& again = Join();  // from another device, say
    EXPECT_TRUE(Until([&] { return player.ending.has_value(); }));
    EXPECT_EQ(player.ending, VoiceEnding::DuplicateIdentity);
    EXPECT_TRUE(Until([&] { return again.Hears(); }));
    EXPECT_FALSE(again.ending);
}

TEST_F(RealVoiceRoom, IsClosedToWhomeverHasNoToken) {
    Player& player = Loop::Root().AddChild("Player").Add<Player>();
    player.Join(guest.Address().substr(0, guest.Address().find(' ')), "a.b.c");
    EXPECT_TRUE(Until([&] { return player.entry == VoiceRoom::Entry::Closed; }));
    EXPECT_TRUE(player.people.empty());
}

}  // namespace
