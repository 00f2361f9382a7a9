// Voice chat: when the game is in a room, what a refusal or a lost room leads to, and who is heard.

#include <gtest/gtest.h>

#include "ReadsNotices.h"
#include "ScriptedHttp.h"
#include "ScriptedVoiceRoom.h"
#include "engine/App.h"
#include "engine/Device.h"
#include "engine/Microphone.h"
#include "engine/PerLogin.h"
#include "engine/Preferences.h"
#include "protocol/NetworkEvents.h"
#include "session/AuthSession.h"
#include "session/GameManager.h"
#include "session/MapSession.h"
#include "ui/L10n.h"
#include "voice/VoiceChatManager.h"
#include "voice/VoiceSession.h"

namespace {

using State = VoiceChatManager::State;

// Runs the real voice manager between a scripted token service and a scripted room. Answer decides
// what the next token request gets, the static entry of the room decides whether it lets the
// player in, and calling the room's events plays the service's part. Each test begins logged in as
// ann, with a good token waiting and both switches off.
struct VoiceChat : testing::Test {
    VoiceChat() {
        // Also resets the entry and the count of joins, which are static and would carry over from
        // the test before.
        ScriptedVoiceRoom::Open();
        AuthSession::ConfirmIdentity("ann");
        Answer(200, R"({"url":"ws://voices","token":"secret","room":"oak","clanName":"Oak","identity":"ann"})");
        voice.UserError.Subscribe([this](const char* key) { errors.emplace_back(key); });
    }
    ~VoiceChat() override {
        ScriptedVoiceRoom::Close();
        AuthSession::End();
    }

    void Answer(int status, std::string body = "") { http.answers["/voice/token"] = {status, std::move(body)}; }
    // A room and one open switch are both needed to join. The scripts answer at once, so without a
    // fault the player is in the room when this returns.
    void Listen() {
        voice.SetRoom("practice", "ann");
        voice.SetSpeakerOn(true);
    }
    // Use it only while in a room: the reference is empty once the room is left. After another
    // join it leads to the new room.
    static ScriptedVoiceRoom& Room() { return *ScriptedVoiceRoom::Current; }
    const VoiceChatManager::Peer& PeerOf(const char* identity) { return voice.Peers().at(identity); }
    // Counts all requests, which is the number of tokens as long as nothing else is asked for.
    int CountTokens() const { return int(http.requests.size()); }

    App app;
    ScriptedHttp http;
    VoiceChatManager& voice = Loop::Kept().AddChild("Voice").Add<VoiceChatManager>();
    std::vector<std::string> errors;
};

TEST_F(VoiceChat, IsInARoomAsLongAsItIsWanted) {
    voice.SetSpeakerOn(true);
    EXPECT_EQ(CountTokens(), 0);  // nowhere yet
    voice.SetRoom(" practice ", "ann");
    EXPECT_EQ(voice.CurrentState(), State::InRoom);
    // The client does not say which room it wants. The service decides, and its answer "oak" is
    // the room joined.
    EXPECT_EQ(http.requests.back().body, "{}");
    EXPECT_EQ(voice.JoinedRoom(), "oak");

    // The same room without the spaces is no change, so nothing is joined again, and a blank name
    // does not replace the known one.
    voice.SetRoom("practice", " ");
    EXPECT_EQ(voice.DisplayName(), "ann");
    voice.SetMicOn(true);
    // The microphone is on by now, and one of the two switches is enough to stay. Hence still a
    // single join.
    voice.SetSpeakerOn(false);
    EXPECT_EQ(ScriptedVoiceRoom::joins, 1);
    voice.SetRoom("another", "ann");
    EXPECT_EQ(ScriptedVoiceRoom::joins, 2);
    // With both switches off nobody wants the room any more, and it is left at once.
    voice.SetMicOn(false);
    EXPECT_EQ(voice.CurrentState(), State::Idle);
    EXPECT_FALSE(ScriptedVoiceRoom::Current);  // it is left
    EXPECT_EQ(voice.JoinedRoom(), "");
}

TEST_F(VoiceChat, WhatIsDecidedIsNotAskedAgain) {
    const struct {
        int status;
        const char *body, *error;
    } refusals[] = {
        {403, R"({"messageKey":"voice.no_clan"})", "voice.error.no_clan"},
        {503, R"({"messageKey":"voice.unavailable"})", "voice.error.unavailable"},
        {404, "<html>", "voice.error.unavailable"},
        {401, R"({"message":"who?"})", "voice.error.connect"},
        {200, R"({"url":"wss://voices","token":"x"})", "voice.error.unavailable"},  // here is no library for it
    };
    // Matters for the last case alone. The others are refused a token and never get as far as a
    // room.
    ScriptedVoiceRoom::entry = VoiceRoom::Entry::Unavailable;
    // A refusal is final: the error is told once, the switch goes back off, and no new token is
    // asked for.
    for (const auto& [status, body, error] : refusals) {
        Answer(status, body);
        errors.clear();
        Listen();
        EXPECT_EQ(errors, std::vector<std::string>{error});
        EXPECT_FALSE(voice.SpeakerOn());
        const int tokens = CountTokens();
        // Longer than the 2 s after which a passing fault would be tried again.
        app.TurnFor(3);
        EXPECT_EQ(CountTokens(), tokens);

        errors.clear();
        // The same refusal stays silent when the login opens the speaker by itself, since the
        // player did nothing.
        voice.ApplyLoginDefaults(true);  // nobody asked for that
        EXPECT_TRUE(errors.empty());
        EXPECT_FALSE(voice.SpeakerOn());
    }
}

TEST_F(VoiceChat, TriesAgainEverMoreSeldomAndSaysSoOnce) {
    // A fault of the server may pass, unlike the refusals above, so the manager keeps trying.
    Answer(500);
    Listen();
    std::vector<int> delays;
    double askedAt = Clock::RealTime();
    while (delays.size() < 6) {
        const int tokens = CountTokens();
        app.Turn(0.1);
        if (CountTokens() == tokens) continue;
        // The exchange gives the time of the last request and stores the new one in the same step.
        // Rounding removes the tenths that the steps of the loop add.
        delays.push_back(Rounded(Clock::RealTime() - std::exchange(askedAt, Clock::RealTime())));
        EXPECT_EQ(voice.CurrentState(), State::Connecting);
    }
    // The pauses double up to 8 s, then go to 15 s and stay at 30 s.
    EXPECT_EQ(delays, (std::vector<int>{2, 4, 8, 15, 30, 30}));
    // Seven requests have failed by now, and the player was told of the first.
    EXPECT_EQ(errors.size(), 1u);

    Answer(200, R"({"url":"ws://voices","token":"secret"})");
    // Now there is a token but the room is closed. That is tried again as well, at the slowest
    // pace, so 31 s hold one attempt.
    ScriptedVoiceRoom::entry = VoiceRoom::Entry::Closed;
    app.TurnFor(31);
    EXPECT_EQ(ScriptedVoiceRoom::joins, 1);
    ScriptedVoiceRoom::entry = VoiceRoom::Entry::Open;
    app.TurnFor(31);
    EXPECT_EQ(voice.CurrentState(), State::InRoom);
    std::vector<State> states;
    const auto listener = voice.StateChanged.Subscribe([&](State state) { states.push_back(state); });
    Room().OnDisconnected(VoiceEnding::ConnectionLost, "SignalClose");
    // After a success the next loss is news again and is told once more.
    EXPECT_EQ(errors.size(), 2u);
    EXPECT_EQ(states, (std::vector{State::Idle, State::Connecting}));
    listener->End();

    // Switching off also ends the waiting: the 5 s that follow would have held another attempt.
    voice.SetSpeakerOn(false);
    EXPECT_EQ(voice.CurrentState(), State::Idle);
    const int tokens = CountTokens();
    app.TurnFor(5);
    EXPECT_EQ(CountTokens(), tokens);
}

TEST_F(VoiceChat, WhoIsRemovedStaysOut) {
    // In both cases somebody decided that the player should go. Coming back by itself would undo
    // that, so the switch is turned off.
    for (const auto& [ending, error] : {std::pair{VoiceEnding::DuplicateIdentity, "voice.error.duplicate"},
                                        std::pair{VoiceEnding::ParticipantRemoved, "voice.toast.kicked"}}) {
        Listen();
        Room().OnDisconnected(ending, "");
        EXPECT_EQ(errors.back(), error);
        EXPECT_EQ(voice.CurrentState(), State::Idle);
        EXPECT_FALSE(voice.SpeakerOn());
    }
    Listen();
    // An ending from the game's own side is neither an error nor a reason to try again. The switch
    // stays as the player left it.
    Room().OnDisconnected(VoiceEnding::ClientInitiated, "");
    app.TurnFor(3);
    EXPECT_EQ(voice.CurrentState(), State::Idle);
    EXPECT_TRUE(voice.SpeakerOn());
    EXPECT_EQ(errors.size(), 2u);
}

TEST_F(VoiceChat, KnowsWhoIsThereAndWhoSpeaks) {
    // Names are muted without regard to spaces or case, and before anybody of that name is there.
    VoiceChatManager::SetNameMuted(" bob ", true);
    Listen();
    const auto output = std::make_shared<VoiceOutput>();
    int changes = 0;
    const auto listener = voice.PeersChanged.Subscribe([&] { ++changes; });
    // The second person comes without a name and without a word on his microphone.
    Room().OnPeople({{"b1", "Bob", false, output}, {"c1", ""}});
    EXPECT_EQ(changes, 1);
    listener->End();
    Room().OnActiveSpeakersChanged({"b1", "c1", "ann"});
    EXPECT_TRUE(PeerOf("b1").LocallyMuted);
    // Bob is muted for this player alone. He is still shown as speaking, he is just not heard.
    EXPECT_TRUE(VoiceChatManager::IsPeerSpeaking(PeerOf("b1")));
    // Without a name, the identity has to serve.
    EXPECT_EQ(PeerOf("c1").Name, "c1");
    EXPECT_FALSE(VoiceChatManager::IsPeerSpeaking(PeerOf("c1")));
    EXPECT_FALSE(voice.IsSpeaking());  // with the microphone off

    VoiceChatManager::SetNameMuted("BOB", false);
    EXPECT_FALSE(PeerOf("b1").LocallyMuted);
    VoiceChatManager::SetNameMuted("Rob", true);
    // The mute belongs to the name, not the person: under his new name he is muted again, and his
    // output goes to volume 0.
    Room().OnPeople({{"b1", "Rob", false, output}, {"c1", ""}});  // he has a new name
    EXPECT_TRUE(PeerOf("b1").LocallyMuted);
    EXPECT_EQ(output->Volume(), 0);
    // Each list replaces the one before, so whoever is missing from it has left.
    Room().OnPeople({{"c1", "", false}});
    EXPECT_EQ(voice.Peers().size(), 1u);
    EXPECT_FALSE(PeerOf("c1").RemoteMuted);
}

TEST_F(VoiceChat, EachAccountMutesForItself) {
    VoiceChatManager::SetNameMuted("Bob", true);
    VoiceChatManager::SetNameMuted("Cem", true);
    VoiceChatManager::SetNameMuted("Bob", false);
    // Stored under the account's name. Bob was muted and released again, which leaves only Cem.
    EXPECT_EQ(Preferences::GetText("voice.mutedNames.ann"), "Cem");
    AuthSession::End();
    AuthSession::ConfirmIdentity("eve");
    EXPECT_FALSE(VoiceChatManager::IsNameMuted("Cem"));
    // A blank name matches nobody.
    EXPECT_FALSE(VoiceChatManager::IsNameMuted(" "));
}

TEST_F(VoiceChat, VolumeStaysWithinItsRange) {
    EXPECT_EQ(VoiceChatManager::VoiceVolume(), 1);
    // The range is kept on both sides: a value is limited before it is stored, and a stored one is
    // limited again when it is read.
    VoiceChatManager::SetVoiceVolume(-0.2f);
    EXPECT_EQ(Preferences::GetFloat("voice.volume"), 0);
    Preferences::SetFloat("voice.volume", 7);
    EXPECT_EQ(VoiceChatManager::VoiceVolume(), 1);
}

// ---- the microphone

struct OwnMicrophone : VoiceChat {
    // The device's own end of it.
    class Spoken final : public Microphone {
    public:
        // Counts the microphones that exist at the moment, so tests can tell a closed one from one
        // left open, and one from two.
        explicit Spoken(OwnMicrophone& test) : _test(test) { ++_test.open; }
        ~Spoken() override {
            --_test.open;
            // Nothing can be spoken into a microphone that is closed.
            _test.take = nullptr;
        }
        void Start(Take take) override { _test.take = std::move(take); }

    private:
        OwnMicrophone& _test;
    };

    OwnMicrophone() {
        // The opener refers to this test, so the destructor has to take it back.
        Microphone::SetOpenerForTest([this] { return Open(); });
        Listen();
    }
    ~OwnMicrophone() override {
        voice.SetMicOn(false);  // while there still is a test to speak to
        // One more frame, for a microphone that may still be opening.
        app.Turn();
        Microphone::SetOpenerForTest(nullptr);
    }

    Task<std::unique_ptr<Microphone>> Open() {
        // A real device takes a while too. This frame lets tests change their mind while the
        // microphone is opening.
        co_await NextFrame();
        if (fault) throw *fault;
        co_return std::make_unique<Spoken>(*this);
    }
    // For so many blocks, and counts those in which the others hear something.
    int Speak(int blocks, int loudness = 8000) {
        Room().blocks = Room().loudBlocks = 0;
        for (int i = 0; i < blocks; ++i) {
            std::array<int16_t, Microphone::BlockSamples> block;
            // A square wave of 96 samples, half above and half below zero, so each sample of the
            // block is as loud as asked.
            for (size_t k = 0; k < block.size(); ++k) block[k] = int16_t((k % 96 < 48 ? 1 : -1) * loudness);
            take(block);
            // One block for each 0.01 s of game time, so 20 blocks are 0.2 s of speech.
            app.Turn(0.01);
        }
        EXPECT_EQ(Room().blocks, blocks);  // silence is sent, too
        return Room().loudBlocks;
    }

    std::optional<NoMicrophone> fault;
    int open = 0;
    Microphone::Take take;
};

TEST_F(OwnMicrophone, SendsWhileThePlayerSpeaks) {
    voice.SetMicOn(true);
    // The frame in which the microphone opens.
    app.Turn();
    EXPECT_TRUE(Room().hasMic);
    EXPECT_EQ(Speak(100, 0), 0);
    // After a second of silence, speech comes through from its very first block. No beginning is
    // cut off.
    EXPECT_EQ(Speak(20), 20);
    EXPECT_TRUE(voice.IsSpeaking());
    EXPECT_FALSE(Room().isMuted);

    Device::OnPause();
    EXPECT_TRUE(Room().isMuted);
    // In the background the blocks still go out, but empty.
    EXPECT_EQ(Speak(20), 0);
    Device::OnResume();
    EXPECT_FALSE(Room().isMuted);
    EXPECT_EQ(Speak(20), 20);

    // The speaker is still on, so the room stays while the microphone is taken out of it and
    // closed, both at once.
    voice.SetMicOn(false);
    EXPECT_FALSE(Room().hasMic);
    EXPECT_EQ(open, 0);
    EXPECT_FALSE(voice.IsSpeaking());
}

TEST_F(OwnMicrophone, StopsWhileItOpens) {
    voice.SetMicOn(true);
    voice.SetMicOn(false);
    // The microphone arrives after it was switched off again and must not be kept.
    app.TurnFor(0.1);
    EXPECT_EQ(open, 0);
    voice.SetMicOn(true);
    voice.SetMicOn(false);
    // The first opening is still under way when the second is wanted. Between them they may leave
    // one microphone open, not two.
    voice.SetMicOn(true);
    app.TurnFor(0.1);
    EXPECT_EQ(open, 1);

    voice.SetMicOn(false);
    voice.SetMicOn(true);
    Device::OnPause();  // nobody looks when it opens
    app.Turn();
    // The pause came before there was anything to mute, so it has to be applied when the
    // microphone arrives.
    EXPECT_TRUE(Room().isMuted);
    EXPECT_EQ(Speak(20), 0);
    Device::OnResume();
    EXPECT_FALSE(Room().isMuted);
    EXPECT_EQ(Speak(20), 20);
}

TEST_F(OwnMicrophone, AMissingOneLeavesThePlayerListening) {
    for (const auto& [why, error] : {std::pair{NoMicrophone::Why::NotAllowed, "voice.error.mic_permission"},
                                     std::pair{NoMicrophone::Why::NotThere, "voice.error.no_mic"},
                                     std::pair{NoMicrophone::Why::Failed, "voice.error.mic_permission"}}) {
        // Each reason turns the microphone off again and names an error, but the speaker is on and
        // keeps the player in the room.
        fault = NoMicrophone(why);
        voice.SetMicOn(true);
        app.TurnFor(0.1);
        EXPECT_EQ(errors.back(), error);
        EXPECT_FALSE(voice.MicOn());
        EXPECT_EQ(voice.CurrentState(), State::InRoom);
    }
}

TEST_F(OwnMicrophone, ComesAlongIntoTheNextRoom) {
    voice.SetMicOn(true);
    app.TurnFor(0.1);
    Room().OnDisconnected(VoiceEnding::ConnectionLost, "");
    // The microphone closes with the room it was speaking to, although its switch stays on.
    EXPECT_EQ(open, 0);
    // Covers the 2 s before the first new attempt and the frame in which the microphone opens
    // again.
    app.TurnFor(2.5);
    EXPECT_EQ(open, 1);
    EXPECT_TRUE(Room().hasMic);
}

// A microphone that somebody left open must not open for the next player.
TEST_F(VoiceChat, EachLoginBeginsWithAClosedMicrophone) {
    // Plays one login: the state of the former login is cleared, a scene with a voice session is
    // made, and the player's data arrives.
    const auto enter = [this](const char* clan) {
        loginState.ClearAll();
        Node& scene = Loop::Root().AddChild("Game");
        scene.Add<VoiceSession>();
        MapSession::SetCurrentMap("meadow");
        NetworkEvents::OnPlayerDataLoaded();  // it says nothing of the player yet
        // Without the player's data his clan is unknown, so nothing may be joined yet.
        EXPECT_EQ(voice.CurrentState(), State::Idle);
        PlayerObject player;
        player.clanName = clan;
        GameManager::SetPlayerData(player);
        NetworkEvents::OnPlayerDataLoaded();
        return Ref<Node>(scene);
    };
    const auto first = enter("Oak");
    // A clan member starts out listening, with the microphone closed.
    EXPECT_EQ(voice.CurrentState(), State::InRoom);
    EXPECT_FALSE(voice.MicOn());
    voice.SetMicOn(true);
    voice.SetSpeakerOn(false);
    NetworkEvents::OnPlayerDataLoaded();  // after a cut, say
    // Loading the data again within the same login must not bring back the defaults over what the
    // player has chosen.
    EXPECT_TRUE(voice.MicOn());
    Destroy(*first);
    EXPECT_EQ(voice.CurrentState(), State::Idle);

    enter("");
    // Without a clan there is nothing to listen to, and the microphone left open before is closed
    // as well.
    EXPECT_FALSE(voice.MicOn() || voice.SpeakerOn());
    EXPECT_EQ(voice.CurrentState(), State::Idle);

    ReadsNotices player;
    Answer(403, R"({"messageKey":"voice.no_clan"})");
    voice.MarkUserAction();
    voice.SetMicOn(true);
    // The player switched it on himself, so the refusal reaches him as a notice in his language.
    EXPECT_EQ(player.notice, L10n::Get("voice.error.no_clan"));
}

}  // namespace
