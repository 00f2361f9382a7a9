// A real voice room, with somebody in it who talks with the voice service's own client for Node: he hums an octave
// above what he hears.

#include "voice/LiveKitRoom.h"

#include <gtest/gtest.h>

#include <thread>

#include "ServerProcess.h"
#include "engine/App.h"
#include "voice/VoiceTone.h"

namespace {

// The library is not there, only what it says.
struct ToldVoiceRoom : testing::Test {
    // The listeners only copy what the room last said, so tests can look at the list and the
    // ending directly. The room is a member already initialised when this body runs.
    ToldVoiceRoom() {
        struct Listening : Component {};
        Listening& listening = Loop::Root().AddChild("Listening").Add<Listening>();
        listening.Listen(room.OnPeople, [this](const std::vector<VoicePerson>& now) { people = now; });
        listening.Listen(room.OnDisconnected, [this](VoiceEnding how, const std::string&) { ending = how; });
    }
    // Hands the event to the library's own entry point, as if it had come from outside. It is
    // dealt with before the call returns, so tests check the result without turning the app.
    static void Tell(const std::function<void(livekit::RoomEvent&)>& fill) {
        livekit::RoomEvent event;
        fill(event);
        LiveKitLibrary::OnRoomEvent(event);
    }
    static void Enter(const std::string& identity) {
        Tell([&](auto& event) {
            event.mutable_participant_connected()->mutable_info()->mutable_info()->set_identity(identity);
        });
    }
    // The tests use kind 1 for a voice and kind 2 for a picture. The mic argument is the track's
    // id, by which later mute events find it.
    static void Publish(const std::string& identity, const std::string& mic, int kind) {
        Tell([&](auto& event) {
            event.mutable_track_published()->set_participant_identity(identity);
            livekit::Publication& track = *event.mutable_track_published()->mutable_publication()->mutable_info();
            track.set_sid(mic);
            track.set_kind(kind);
        });
    }
    // Fills in the part that all events about a single track share: whose it is, and which.
    static void Set(livekit::OfTrack& track, const std::string& identity, const std::string& mic) {
        track.set_participant_identity(identity);
        track.set_track_sid(mic);
    }

    App app;
    LiveKitRoom& room = Loop::Root().AddChild("Room").Add<LiveKitRoom>("ws://nowhere");
    std::vector<VoicePerson> people;
    std::optional<VoiceEnding> ending;
};

TEST_F(ToldVoiceRoom, KnowsWhoCanBeHeard) {
    Enter("bob");
    // Somebody without a voice track cannot be heard and so counts as muted from the start.
    EXPECT_TRUE(people.at(0).isMuted);
    Publish("bob", "camera", 2);
    EXPECT_TRUE(people[0].isMuted);
    Publish("bob", "mic", 1);
    EXPECT_FALSE(people[0].isMuted);
    Tell([](auto& event) { Set(*event.mutable_track_muted(), "bob", "mic"); });
    EXPECT_TRUE(people[0].isMuted);
    // Mute events are matched by track. Opening the camera says nothing about the microphone,
    // which stays muted.
    Tell([](auto& event) { Set(*event.mutable_track_unmuted(), "bob", "camera"); });
    EXPECT_TRUE(people[0].isMuted);
    Tell([](auto& event) { Set(*event.mutable_track_unmuted(), "bob", "mic"); });
    EXPECT_FALSE(people[0].isMuted);
    Tell([](auto& event) {
        event.mutable_participant_name_changed()->set_participant_identity("bob");
        event.mutable_participant_name_changed()->set_name("Rob");
    });
    EXPECT_EQ(people[0].name, "Rob");
    // He never entered as a participant, so his track adds nobody to the list. After bob has left,
    // it is empty.
    Publish("the player himself", "mic", 1);
    Tell([](auto& event) { event.mutable_participant_disconnected()->set_participant_identity("bob"); });
    EXPECT_TRUE(people.empty());

    for (int i = 0; i < 1000; ++i) Enter(std::to_string(i));
    // The list stops growing at 200, however many are announced.
    EXPECT_EQ(people.size(), 200u);
}

// The library would wait for minutes.
TEST_F(ToldVoiceRoom, GivesADeadLineUp) {
    Tell([](auto& event) { event.mutable_reconnecting(); });
    app.TurnFor(4);
    // The line came back after 4 s, which has to call off the waiting: ten more seconds bring no
    // ending.
    Tell([](auto& event) { event.mutable_reconnected(); });
    app.TurnFor(10);
    EXPECT_FALSE(ending);
    Tell([](auto& event) { event.mutable_reconnecting(); });
    // This time nothing comes back. The limit lies above the 4 s that were forgiven before and
    // below these 5.5 s.
    app.TurnFor(5.5);
    EXPECT_EQ(ending, VoiceEnding::ConnectionLost);
}

// ---- a real one, with somebody in it who talks with the voice service's own client for Node: he hums an octave above
// what he hears

struct Player : Component {
    Ref<LiveKitRoom> room;
    // Empty until the room has answered, which is what the tests wait for.
    std::optional<VoiceRoom::Entry> entry;
    std::vector<VoicePerson> people;
    std::optional<VoiceEnding> ending;
    VoiceTone tone;

    void Join(const std::string& address, const std::string& token) {
        room = node.AddChild("Room").Add<LiveKitRoom>(address);
        // Both listeners are in place before joining starts, so nothing said on the way in is
        // missed.
        Listen(room->OnPeople, [this](const std::vector<VoicePerson>& now) { people = now; });
        Listen(room->OnDisconnected, [this](VoiceEnding how, const std::string&) { ending = how; });
        Run(Enter(token));
    }
    // The token is taken by value, because the coroutine may still need it after the caller's
    // string is gone.
    Task<> Enter(std::string token) { entry = co_await room->Join(token); }
    Task<> Hum() {
        // The tone starts only once the room has accepted the microphone. From then on each of its
        // blocks goes to the room.
        if (co_await room->Publish()) tone.Start([this](Microphone::Block block) { room->Speak(block); });
    }
    // Pitch relies on this: it reads the first person's output without checking that there is one.
    bool Hears() const { return people.size() == 1 && people[0].output; }

    // Of the last tenth of a second.
    double Pitch() {
        // Two channels with their samples in turn. It starts at zero because AddTo mixes into what
        // is already there.
        std::array<int16_t, 2 * Microphone::Rate / 10> heard{};
        people[0].output->AddTo(heard);
        int waves = 0;
        // Looks at every other sample, so at one channel, and counts the steps from below zero up
        // to zero or above. Each wave has one, so 88 of them in a tenth of a second make 880 Hz,
        // and silence makes 0.
        for (size_t i = 2; i < heard.size(); i += 2) waves += heard[i] >= 0 && heard[i - 2] < 0;
        return waves * 10;
    }
};

struct RealVoiceRoom : testing::Test {
    static ServerProcess StartGuest() {
        // Meant for the guest, which inherits the environment when it starts. The guard takes the
        // variable away again once the process is made, so nothing started later gets it.
        setenv("LD_PRELOAD", ONLY_LOOPBACK, 1);
        struct End {
            ~End() { unsetenv("LD_PRELOAD"); }
        } end;
        return ServerProcess({"tests/voice/guest.mjs"});
    }

    Player& Join() {
        Player& player = Loop::Root().AddChild("Player").Add<Player>();
        // The guest prints its address and a token in one line, parted by the first space.
        const std::string& said = guest.Address();
        player.Join(said.substr(0, said.find(' ')), said.substr(said.find(' ') + 1));
        EXPECT_TRUE(Until([&] { return player.entry.has_value(); }));
        return player;
    }
    // Waits in real time, because the guest is another process, and moves the game's clock by the
    // same 0.1 s. It gives up after 200 rounds, about 20 s.
    bool Until(const std::function<bool()>& condition) {
        for (int tries = 0; tries < 200; ++tries) {
            if (condition()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
            app.Turn(0.1);
        }
        return false;
    }

    // Declared before the app, so the guest is running when the app starts and outlasts it at the
    // end.
    ServerProcess guest = StartGuest();
    App app;
};

TEST_F(RealVoiceRoom, TheServicesOwnClientHearsTheGameAndIsHeard) {
    Player& player = Join();
    EXPECT_EQ(player.entry, VoiceRoom::Entry::Open);
    ASSERT_TRUE(Until([&] { return player.Hears(); }));
    EXPECT_EQ(player.people[0].name, "guest");
    EXPECT_FALSE(player.people[0].isMuted);
    // The guest hums only to what he hears, and the player has said nothing yet.
    EXPECT_EQ(player.Pitch(), 0);
    player.Run(player.Hum());
    // An octave up is twice the frequency, so 880 Hz means that the player's 440 Hz went to the
    // guest and came back.
    EXPECT_TRUE(Until([&] { return std::abs(player.Pitch() - 880) < 20; }));
    player.room->SetMuted(true);
    // Muting shows in the answer: the guest hears nothing and falls silent. It takes a while, as
    // sound is still on its way.
    EXPECT_TRUE(Until([&] { return player.Pitch() == 0; }));
    player.room->SetMuted(false);
    EXPECT_TRUE(Until([&] { return player.Pitch() > 0; }));
    player.tone = {};
    player.room->Unpublish();

    // The same token means the same identity. The newcomer keeps the place and the first one is
    // put out.
    Player& again = Join();  // from another device, say
    EXPECT_TRUE(Until([&] { return player.ending.has_value(); }));
    EXPECT_EQ(player.ending, VoiceEnding::DuplicateIdentity);
    EXPECT_TRUE(Until([&] { return again.Hears(); }));
    EXPECT_FALSE(again.ending);
}

TEST_F(RealVoiceRoom, IsClosedToWhomeverHasNoToken) {
    Player& player = Loop::Root().AddChild("Player").Add<Player>();
    // The address is right and the token has the usual three parts, but they mean nothing. The
    // service is reached and refuses, so the answer is Closed.
    player.Join(guest.Address().substr(0, guest.Address().find(' ')), "a.b.c");
    EXPECT_TRUE(Until([&] { return player.entry == VoiceRoom::Entry::Closed; }));
    EXPECT_TRUE(player.people.empty());
}

}  // namespace
