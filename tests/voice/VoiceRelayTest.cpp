// The practice server's voice room: what it says, how it ends, and a line that dies without a word.

#include "voice/VoiceRelay.h"

#include "ScriptedRoom.h"
#include "engine/App.h"

namespace {

// Runs the voice relay against a scripted server. The constructor prepares the server's answer and
// subscribes to the relay's events before it starts the join, so no event can be missed, and one
// turn then carries the join to where it waits for the list of people. Each test plays messages or
// closes the line and reads what landed in the fixture's fields, two of them optional so that
// "nothing yet" differs from a result.
struct Relay : testing::Test {
    Relay() {
        server.http.answers["/matchmake/joinOrCreate/voice"] = server.http.answers["/matchmake/joinOrCreate/my_room"];
        Listening& listening = Loop::Root().AddChild("Listening").Add<Listening>();
        listening.Listen(relay.OnPeople, [this](const std::vector<VoicePerson>& now) { people = now; });
        listening.Listen(relay.OnDisconnected, [this](VoiceEnding how) { ending = how; });
        listening.Run(Join());
        app.Turn();
    }
    Task<> Join() { isIn = co_await relay.Join("secret"); }
    void LetIn() {
        server.Play("people", Value::List({Value::Map({{"identity", "b1"}, {"name", "Bob"}, {"mic", "muted"}})}));
    }

    struct Listening : Component {};
    App app;
    ScriptedRoom server;
    // Members are built in this order: app and server stand before the relay is added below the
    // root.
    VoiceRelay& relay = Loop::Root().AddChild("Voice").Add<VoiceRelay>("ws://scripted");
    std::optional<bool> isIn;
    std::vector<VoicePerson> people;
    std::optional<VoiceEnding> ending;
};

TEST_F(Relay, IsJoinedOnceItTellsWhoIsThere) {
    EXPECT_FALSE(isIn);
    LetIn();
    EXPECT_EQ(isIn, true);
    ASSERT_EQ(people.size(), 1u);
    EXPECT_EQ(people[0].name, "Bob");
    EXPECT_EQ(people[0].mic, VoiceMic::Muted);

    // A list of 100000 is cut to 200 people.
    server.Play("people", Value::List(std::vector<Value>(100000)));
    EXPECT_EQ(people.size(), 200u);

    relay.Send("\x01\x02");
    EXPECT_EQ(server.Sent("voice"), Value::Bytes("\x01\x02"));
    server.Close(4403);
    EXPECT_EQ(ending, VoiceEnding::ParticipantRemoved);
}

// Without a list of people the join ends as false, and no ending is told, since nobody was in.
TEST_F(Relay, ALineThatBreaksBeforeIsNoRoom) {
    server.Close(1006);
    EXPECT_EQ(isIn, false);
    EXPECT_FALSE(ending);
}

TEST_F(Relay, NoticesASilentLine) {
    LetIn();
    relay.Publish(VoiceMic::Live);
    for (int i = 0; i < 10; ++i) {
        app.TurnFor(1);
        server.AnswerPing();
    }
    EXPECT_EQ(server.entries, 1);
    // With the old messages cleared, a "mic" found later must have been sent after the new entry.
    server.sent.clear();
    app.TurnFor(10);  // nobody answers any more
    EXPECT_GT(server.entries, 1);
    EXPECT_EQ(server.Sent("mic"), Value("live"));  // it may have changed meanwhile
    EXPECT_FALSE(ending);
}

}  // namespace
