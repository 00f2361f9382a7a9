/*
 * Keeps the voice connection in step with what the player wants: the switches and the room's
 * context are stored, and Reconcile joins or leaves to match. JoinRoutine gets a token from the
 * gateway, enters a VoiceRoom and has MicRoutine publish the microphone if it is on. Failures lead
 * to RetryRoutine or, where another try is pointless, to TurnEverythingOff. The people whom the
 * room reports become _peers, and PlayPeers mixes their outputs into the finished sound. A routine
 * clears its own member before it calls anything that might stop it, or it would cancel itself.
 */
#include "voice/VoiceChatManager.h"

#include <algorithm>

#include "engine/Device.h"
#include "engine/Geometry.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Preferences.h"
#include "engine/Sound.h"
#include "engine/Utf8.h"
#include "protocol/Fields.h"
#include "session/AuthSession.h"
#include "voice/VoiceTone.h"

static constexpr const char* PrefsVoiceVolume = "voice.volume";
static constexpr const char* PrefsMutedNamesPrefix = "voice.mutedNames.";

void VoiceChatManager::Info(const std::string& line) {
    ::Log::Info("[Voice] " + line);
    Log(line);
}

void VoiceChatManager::SetState(State state) {
    if (std::exchange(_state, state) != state) StateChanged(state);
}

void VoiceChatManager::Start(Routine& routine, Task<> task) {
    // Stored before it starts: a task empties this member when it is done, and if that happened
    // within Start, a later assignment would put the finished one back and block the next.
    routine = std::make_shared<TaskRun>(std::move(task));
    routine->Start();
}

void VoiceChatManager::Stop(Routine& routine) {
    if (const Routine stopped = std::exchange(routine, nullptr)) stopped->Cancel();
}

// ---- what the player wants

void VoiceChatManager::ApplyLoginDefaults(bool speakerOn) {
    // Spares the player one error message from TurnEverythingOff, which uses this up; entering a
    // room clears it too. It is set first because SetSpeakerOn may start a join at once.
    _quietErrors = speakerOn;
    SetMicOn(false);
    SetSpeakerOn(speakerOn);
}

void VoiceChatManager::SetMicOn(bool on) {
    // The early return also ends the circle when FailMic switches off what is already off.
    if (std::exchange(_micOn, on) == on) return;
    ControlsChanged();
    if (on) {
        // Does something only in a room. Otherwise Reconcile below sees to the joining, and
        // JoinRoutine calls this again at its end.
        EnsureMicPublished();
    } else {
        StopMic();
    }
    Reconcile();
}

void VoiceChatManager::SetSpeakerOn(bool on) {
    if (std::exchange(_speakerOn, on) == on) return;
    for (auto& [identity, peer] : _peers) ApplyPeerVolume(peer);
    ControlsChanged();
    Reconcile();
}

void VoiceChatManager::SetRoom(std::string_view context, std::string_view displayName) {
    const std::string wanted(Utf8::Trimmed(context));
    // A blank name leaves the former one in place.
    if (!Utf8::Trimmed(displayName).empty()) _displayName = displayName;
    const bool isOther = std::exchange(_context, wanted) != wanted;
    // The old room is left first, so that Reconcile finds Idle and can join anew; in any other
    // state it would let the present connection stand.
    if (isOther && _state != State::Idle) Disconnect();
    Reconcile();
}

void VoiceChatManager::Reconcile() {
    if (WantConnected()) {
        // Joins only from Idle and with no retry pending, so this may be called after any change
        // without starting a second join.
        if (_state == State::Idle && !_retryRoutine) Start(_joinRoutine, JoinRoutine());
        return;
    }
    // While a retry waits there is no room to leave, so stopping the wait is enough.
    if (_retryRoutine) {
        Stop(_retryRoutine);
        return SetState(State::Idle);
    }
    if (_state == State::Idle) return;
    Disconnect();
    Info("đã ngắt voice");
}

void VoiceChatManager::TurnEverythingOff(const char* errorKey) {
    // Set directly and not through SetMicOn and SetSpeakerOn, so that listeners hear of one change
    // and Reconcile doesn't run halfway.
    _micOn = _speakerOn = false;
    ControlsChanged();
    Disconnect();
    if (!std::exchange(_quietErrors, false)) UserError(errorKey);
}

// ---- joining

namespace {
struct TokenResponse {
    std::string url, token, room, clanName, identity;

    void Read(const Fields& in) {
        in("url", url)("token", token)("room", room)("clanName", clanName)("identity", identity);
    }
};

constexpr GatewayClient Gateway("VoiceChatManager", 15, GatewayClient::Answers::Secret);
}  // namespace

Task<> VoiceChatManager::JoinRoutine() {
    SetState(State::Connecting);
    const GatewayAnswer<TokenResponse> answer = co_await Gateway.Post<TokenResponse>("/voice/token", Value::Map());
    // No record and a record without url or token end the same way: empty strings, and so
    // HandleRefusal.
    const TokenResponse reply = answer.record.value_or(TokenResponse());
    if (reply.url.empty() || reply.token.empty()) {
        // HandleRefusal may come to Disconnect, which stops _joinRoutine, and that is this very
        // task.
        _joinRoutine = nullptr;
        co_return HandleRefusal(answer.error);
    }
    _room = VoiceRoom::At(reply.url, node);
    _room->SetMuted(_isPaused);
    // Before Join, since the room reports who is present while it is still being entered.
    ListenTo(*_room);
    Info("vào kênh voice clan " + reply.clanName + " @ " + reply.url);
    const VoiceRoom::Entry entry = co_await _room->Join(reply.token);
    _joinRoutine = nullptr;
    if (entry == VoiceRoom::Entry::Unavailable) co_return TurnEverythingOff("voice.error.unavailable");
    if (entry == VoiceRoom::Entry::Closed) {
        Info("kết nối LiveKit thất bại");
        CleanupRoom();
        co_return ScheduleRetry();
    }
    _joined = {reply.room, reply.clanName, reply.identity};
    // The next loss begins again with the shortest delay and is shown to the player again.
    _retryCount = 0;
    _quietErrors = false;
    SetState(State::InRoom);
    Info(Filled("đã vào phòng {0} ({1} người khác)", reply.room, int(_peers.size())));
    PlayPeers();
    // Needs the state InRoom set above. It catches up on a microphone that was switched on before
    // there was a room.
    EnsureMicPublished();
}

// What the server has decided is not asked again.
void VoiceChatManager::HandleRefusal(const GatewayError& error) {
    const auto status = error.statusCode;
    if (!error.parseError.empty()) {
        Info("token JSON lỗi: " + error.parseError);
    } else if (status < 200 || status > 299) {
        Info(Filled("xin token lỗi {0}: {1}", status,
                    error.serverMessage.empty() ? error.rawError : error.serverMessage));
    }
    if (error.messageKey == "voice.no_clan") return TurnEverythingOff("voice.error.no_clan");
    if (error.messageKey == "voice.unavailable" || status == 404) return TurnEverythingOff("voice.error.unavailable");
    if (status == 401) return TurnEverythingOff("voice.error.connect");
    // Whatever is not decided above is tried again, for example a status of 500, or a 200 whose
    // answer has no token.
    ScheduleRetry();
}

void VoiceChatManager::ScheduleRetry() {
    if (!WantConnected()) return SetState(State::Idle);
    // RetryRoutine raises the count, so in a row of failures only the first is shown to the
    // player.
    if (_retryCount == 0) UserError("voice.error.connect");
    Start(_retryRoutine, RetryRoutine());
}

Task<> VoiceChatManager::RetryRoutine() {
    constexpr double RetryDelays[] = {2, 4, 8, 15, 30};
    // The count is raised after it is read: 0 gives 2 s, 1 gives 4 s, and from 4 on the index
    // stays at 4, which gives 30 s. The log line below already shows the raised number, so the
    // first try is called 1.
    const double delay = RetryDelays[std::min<size_t>(size_t(_retryCount++), std::size(RetryDelays) - 1)];
    SetState(State::Connecting);
    Info(Filled("thử kết nối lại sau {0}s (lần {1})", int(delay), _retryCount));
    co_await WaitReal(delay);
    // Both this and the state must be reset before Reconcile, which joins only from Idle with no
    // retry pending.
    _retryRoutine = nullptr;
    SetState(State::Idle);
    Reconcile();
}

// ---- leaving, and being left

void VoiceChatManager::OnDestroy() {
    // Disconnect doesn't touch a pending retry, so it is stopped here.
    Stop(_retryRoutine);
    Disconnect();
}

void VoiceChatManager::Disconnect() {
    // Stopped before the room goes, as the task may be waiting in its Join and would go on to use
    // it.
    Stop(_joinRoutine);
    CleanupRoom();
    SetState(State::Idle);
}

void VoiceChatManager::CleanupRoom() {
    // Comes first, while the room is still there: the microphone was given a reference to it, and
    // Unpublish is called on it.
    StopMic();
    _peers.clear();
    _joined = {};
    _localSpeaking = false;
    if (_room) Destroy(_room->node);
    // With _peers empty this takes the old outputs off the sound, which otherwise would keep them
    // alive and play them.
    PlayPeers();
    PeersChanged();
}

void VoiceChatManager::OnRoomDisconnected(VoiceEnding ending, const std::string& reason) {
    Info("bị ngắt khỏi phòng: " + reason);
    CleanupRoom();
    // These two endings are final. Joining again under the same identity would throw out the other
    // session in its turn, and somebody removed would walk straight back in.
    if (ending == VoiceEnding::DuplicateIdentity) return TurnEverythingOff("voice.error.duplicate");
    if (ending == VoiceEnding::ParticipantRemoved) return TurnEverythingOff("voice.toast.kicked");
    SetState(State::Idle);
    if (ending != VoiceEnding::ClientInitiated) ScheduleRetry();
}

// ---- who else is there

void VoiceChatManager::ListenTo(VoiceRoom& room) {
    Listen(room.OnPeople, &VoiceChatManager::HandlePeople);
    Listen(room.OnActiveSpeakersChanged, &VoiceChatManager::OnActiveSpeakersChanged);
    Listen(room.OnReconnecting, [this] { Info("mất mạng — LiveKit đang tự nối lại"); });
    Listen(room.OnReconnected, [this] { Info("đã nối lại"); });
    Listen(room.OnDisconnected, &VoiceChatManager::OnRoomDisconnected);
}

void VoiceChatManager::HandlePeople(const std::vector<VoicePerson>& people) {
    // The list is complete each time, so whoever is missing from it has left.
    std::erase_if(_peers, [&](auto& entry) {
        const bool isGone = std::ranges::find(people, entry.first, &VoicePerson::identity) == people.end();
        if (isGone) Info(entry.second.Name + " rời kênh");
        return isGone;
    });
    for (const VoicePerson& person : people) HandlePerson(person);
    PlayPeers();
    PeersChanged();
}

void VoiceChatManager::HandlePerson(const VoicePerson& person) {
    // A known peer keeps his levels and speaking state; only a new identity gets an empty entry.
    const auto [entry, isNew] = _peers.try_emplace(person.identity);
    Peer& peer = entry->second;
    peer.Name = person.name.empty() ? person.identity : person.name;  // he may have a new one
    // Muting goes by name and not by identity, so it is looked up again with each report in case
    // the name has changed.
    peer.LocallyMuted = IsNameMuted(peer.Name);
    if (isNew) Info(peer.Name + " vào kênh");
    peer.RemoteMuted = person.isMuted;
    if (std::exchange(peer.Output, person.output) != person.output && person.output) Info("nghe " + peer.Name);
    // Needed each time, because a newly subscribed track brings a new output that knows nothing of
    // the volume.
    ApplyPeerVolume(peer);
}

// Whoever is not heard is played all the same, or he would be late afterwards.
void VoiceChatManager::ApplyPeerVolume(Peer& peer) {
    if (peer.Output) peer.Output->SetVolume(_speakerOn && !peer.LocallyMuted ? VoiceVolume() : 0);
}

// The last to touch what is heard: on the mixer's channels voices would end with the effects.
void VoiceChatManager::PlayPeers() {
    if (!_room) return Sound::SetFinish({});
    std::vector<std::shared_ptr<VoiceOutput>> outputs;
    for (auto& [identity, peer] : _peers)
        if (peer.Output) outputs.push_back(peer.Output);
    // The function owns its own list of shared outputs, so a peer erased meanwhile can't take one
    // away during playback. For the same reason PlayPeers has to run after each change to the
    // peers or their outputs.
    Sound::SetFinish([outputs = std::move(outputs)](std::span<int16_t> stereo) {
        for (auto& output : outputs) output->AddTo(stereo);
        // Measured after all voices are added, so that it covers everything in the finished sound.
        VoicePlayoutTap::Measure(stereo);
    });
}

void VoiceChatManager::OnActiveSpeakersChanged(const std::set<std::string>& speakers) {
    _localSpeaking = speakers.contains(_joined.identity);
    for (auto& [identity, peer] : _peers) peer.IsSpeaking = speakers.contains(identity);
    PeersChanged();
}

// Louder than that counts as speaking.
static constexpr float SpeakingThreshold = 0.03f;

bool VoiceChatManager::IsSpeaking() const {
    // The microphone's own level shows speech without waiting for the room to report it.
    return _micOn && (_localSpeaking || (_microphone && _microphone->Level() > SpeakingThreshold));
}
bool VoiceChatManager::IsPeerSpeaking(const Peer& peer) {
    return !peer.RemoteMuted && (peer.IsSpeaking || peer.OutputLevel > SpeakingThreshold);
}

void VoiceChatManager::OnFrame() {
    for (auto& [identity, peer] : _peers) {
        const bool isHeard = peer.Output && peer.Output->Volume() > 0;
        // Averaged with the last value to calm the display. From 0, a peak of 0.08 gives 0.04,
        // which is above the threshold at once; a silent frame then gives 0.02, which is below.
        // Whoever is turned down to 0 shows no level.
        peer.OutputLevel = isHeard ? (peer.OutputLevel + peer.Output->Peak()) / 2 : 0;
    }
    if (_microphone && !testToneInsteadOfMic && Clock::RealTime() >= _nextEchoLog) LogEcho();
}

// ---- the microphone

void VoiceChatManager::EnsureMicPublished() {
    // _micRoutine is set while a device is being opened or published, and _microphone after that,
    // so repeated calls don't open a second one.
    if (_micOn && _state == State::InRoom && !_microphone && !_micRoutine) Start(_micRoutine, MicRoutine());
}

// Until it is live it belongs to this task, and ends with it.
Task<> VoiceChatManager::MicRoutine() {
    std::unique_ptr<Microphone> device;
    const char* errorKey = "voice.error.mic_permission";
    try {
        if (testToneInsteadOfMic)
            device = std::make_unique<VoiceTone>();
        else
            device = co_await Microphone::Open();
    } catch (const NoMicrophone& fault) {
        if (fault.why == NoMicrophone::Why::NotAllowed) Info("không có quyền micro");
        if (fault.why == NoMicrophone::Why::Failed) Info(std::string("không mở được micro: ") + fault.what());
        if (fault.why == NoMicrophone::Why::NotThere) {
            Info("máy không có micro");
            errorKey = "voice.error.no_mic";
        }
    }
    // Without a device nothing is published. The device waits in this task meanwhile, so
    // cancelling the task closes it.
    const bool isPublished = device && co_await _room->Publish();
    _micRoutine = nullptr;
    if (!device) co_return FailMic(errorKey);
    if (!isPublished) {
        Info("publish micro thất bại");
        co_return FailMic("voice.error.connect");
    }
    const auto kind = testToneInsteadOfMic ? VoiceMicrophone::Kind::Tone : VoiceMicrophone::Kind::Voice;
    _microphone = std::make_unique<VoiceMicrophone>(std::move(device), kind, *_room, _isPaused);
    _nextEchoLog = 0;
    // No lag has this value, so the first LogEcho always writes a line, even when the lag is not
    // yet known.
    _loggedEchoLag = std::numeric_limits<int>::min();
    Info(testToneInsteadOfMic ? "đang phát TONE 440Hz thay micro" : "micro BẬT");
}

void VoiceChatManager::FailMic(const char* errorKey) {
    UserError(errorKey);
    // Cleans up too: it runs StopMic, which drops a source and track left from a failed Publish,
    // and then Reconcile.
    SetMicOn(false);
}

void VoiceChatManager::StopMic() {
    Stop(_micRoutine);
    const bool wasLive = _microphone != nullptr;
    _microphone = nullptr;
    // Called even if the microphone never went live: MicRoutine may have been stopped in the
    // middle of Publish, and clearing the track makes the late answer withdraw itself. The
    // microphone goes first, as it feeds the room.
    if (_room) _room->Unpublish();
    if (wasLive) Info("micro TẮT");
}

// Nobody is overheard while the game is in the background.
void VoiceChatManager::SetPaused(bool paused) {
    // Remembered for a room or microphone made during the pause; both take it over when they are
    // created.
    _isPaused = paused;
    if (_microphone) _microphone->SetMuted(paused);
    if (_room) _room->SetMuted(paused);
}

void VoiceChatManager::OnSingletonAwake() {
    Listen(Device::OnPause, [this] { SetPaused(true); });
    Listen(Device::OnResume, [this] { SetPaused(false); });
}

// Once a second, when what the gate knows of the loudspeaker is another than before.
void VoiceChatManager::LogEcho() {
    _nextEchoLog = Clock::RealTime() + 1;
    const VoiceNoiseGate& gate = _microphone->Gate();
    const int lag = gate.EchoLagBlocks();
    if (std::exchange(_loggedEchoLag, lag) == lag) return;
    if (lag < 0) return Info("cổng mic: chưa dò ra trễ loa → mic");
    // Blocks become samples and then milliseconds, multiplied before dividing so that whole
    // numbers lose little. With blocks of 480 samples at 48000 a second, a lag of 5 would give
    // 2400 * 1000 / 48000 = 50 ms.
    Info(Filled("cổng mic: trễ loa → mic ≈ {0} ms, lọt {1} dB",
                lag * VoicePlayoutTap::BlockSamples() * 1000 / Microphone::Rate, Rounded(gate.CouplingDb())));
}

// ---- kept on this device

float VoiceChatManager::VoiceVolume() { return Clamp01(FiniteOr0(Preferences::GetFloat(PrefsVoiceVolume, 1))); }

void VoiceChatManager::SetVoiceVolume(float volume) {
    Preferences::SetFloat(PrefsVoiceVolume, Clamp01(FiniteOr0(volume)));
    Preferences::Save();
    // The setting is stored even without an instance; peers that come later read it in
    // ApplyPeerVolume.
    if (!Instance) return;
    for (auto& [identity, peer] : Instance->_peers) Instance->ApplyPeerVolume(peer);
}

// With the username in the key, each account on this device has its own list.
static std::string KeyOfMutedNames() { return PrefsMutedNamesPrefix + AuthSession::Username(); }

std::vector<std::string> VoiceChatManager::MutedNames() { return Preferences::GetLines(KeyOfMutedNames()); }

bool VoiceChatManager::IsNameMuted(std::string_view name) {
    return std::ranges::any_of(
        MutedNames(), [name = Utf8::Trimmed(name)](auto& muted) { return Utf8::EqualsIgnoringCase(muted, name); });
}

void VoiceChatManager::SetNameMuted(std::string_view name, bool muted) {
    name = Utf8::Trimmed(name);
    if (name.empty() || IsNameMuted(name) == muted) return;
    std::vector<std::string> names = MutedNames();
    // Removes each spelling that differs only in case, so one call is enough to unmute.
    std::erase_if(names, [&](auto& other) { return Utf8::EqualsIgnoringCase(other, name); });
    if (muted) names.emplace_back(name);
    Preferences::SetLines(KeyOfMutedNames(), names);
    Preferences::Save();
    if (!Instance) return;
    // Goes through all peers, as several may bear the same name.
    for (auto& [identity, peer] : Instance->_peers) {
        if (!Utf8::EqualsIgnoringCase(peer.Name, name)) continue;
        peer.LocallyMuted = muted;
        Instance->ApplyPeerVolume(peer);
    }
    Instance->PeersChanged();
}
