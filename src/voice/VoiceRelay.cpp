/*
 * Carries a voice room over an ordinary room connection: microphone state and packets go out as
 * messages, and incoming messages become the events of VoiceRoom. Join connects, attaches the
 * handlers and waits on _isIn, which the first list of people sets to true and a loss before that
 * to false. From then on the end of the room is told through OnDisconnected. Meanwhile WatchLine
 * drops a line that has gone silent, and _mic is kept to be published again once the line is back.
 */
#include "voice/VoiceRelay.h"

#include <algorithm>

#include "engine/Log.h"

// In the order of VoiceMic.
static constexpr const char* Mics[] = {"none", "muted", "live"};

Task<bool> VoiceRelay::Join(std::string token) {
    try {
        _room = co_await RoomClient(_address).JoinOrCreate("voice", Value::Map({{"token", token}}));
    } catch (const JoinError& error) {
        Log::Warning(std::string("[VoiceRelay] not joined: ") + error.what());
        co_return false;
    }
    const auto on = [this](const char* type, void (VoiceRelay::*handle)(const Value&)) {
        _room->On(type, Bound(*this, [this, handle](const Value& message) { (this->*handle)(message); }));
    };
    on("people", &VoiceRelay::HandlePeople);
    on("speakers", &VoiceRelay::HandleSpeakers);
    on("voice", &VoiceRelay::HandleVoice);
    Listen(_room->OnDropped, [this](int) { OnReconnecting(); });
    Listen(_room->OnReestablished, &VoiceRelay::HandleReestablished);
    Listen(_room->OnLeft, &VoiceRelay::HandleLeft);
    Listen(_room->OnFrame, [this] { _isAlive = true; });
    Run(WatchLine());
    co_return co_await _isIn;
}

void VoiceRelay::HandlePeople(const Value& message) {
    constexpr size_t MostPeople = 200;  // each of them costs a decoder
    const std::span<const Value> sent = message.Items();
    std::vector<VoicePerson> people;
    for (const Value& person : sent.first(std::min(sent.size(), MostPeople))) {
        const std::string mic = person["mic"].ToText();
        // An unknown word counts as no microphone.
        people.push_back({.identity = person["identity"].ToText(),
                          .name = person["name"].ToText(),
                          .mic = mic == Mics[2]   ? VoiceMic::Live
                                 : mic == Mics[1] ? VoiceMic::Muted
                                                  : VoiceMic::None});
    }
    // Comes before _isIn is set, so listeners know the people before Join reports success.
    OnPeople(people);
    _isIn.Set(true);
}

void VoiceRelay::HandleSpeakers(const Value& message) {
    std::set<std::string> speakers;
    for (const Value& identity : message.Items()) speakers.insert(identity.ToText());
    OnActiveSpeakersChanged(speakers);
}

void VoiceRelay::HandleVoice(const Value& message) { OnPacket(message["identity"].ToText(), message["packet"].Text()); }

// What was said into the cut line is lost.
void VoiceRelay::HandleReestablished() {
    Publish(_mic);
    OnReconnected();
}

// Who only listens would never notice that the line has died without a word.
Task<> VoiceRelay::WatchLine() {
    constexpr double Patience = 4;
    while (true) {
        // Cleared before the ping, so that only a frame from now on counts. Any frame will do,
        // which is why the ping's own answer does nothing; without one in 4 seconds the line is
        // dropped.
        _isAlive = false;
        _room->Ping([] {});
        co_await WaitReal(Patience);
        if (!_isAlive) _room->Drop();
    }
}

void VoiceRelay::HandleLeft(int code) {
    // Before the first list of people, the failure is told by Join's result and not by an event.
    if (!_isIn.IsSet()) return _isIn.Set(false);
    OnDisconnected(code == AnotherDevice ? VoiceEnding::DuplicateIdentity
                   : code == Removed     ? VoiceEnding::ParticipantRemoved
                                         : VoiceEnding::ConnectionLost);
}

bool VoiceRelay::Publish(VoiceMic mic) {
    // Kept even if sending fails, as HandleReestablished sends it again.
    _mic = mic;
    return _room->Send("mic", Mics[size_t(mic)]);
}

void VoiceRelay::Send(std::string_view packet) {
    if (_room->IsOpen()) _room->Send("voice", Value::Bytes(packet));
}

void VoiceRelay::OnDestroy() {
    // There is no room if Join failed or was never called.
    if (_room) _room->Leave();
}
