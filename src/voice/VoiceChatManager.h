#pragma once
// Talking with the own clan. Whether the game is in a voice room follows from the player's two switches, microphone and
// speaker; which room it is, the server decides: it gives a token for the player's clan, and removes who leaves that.
//
//     VoiceChatManager::SetNameMuted(member.displayName, true);   // on this device only
//     VoiceChatManager::SetVoiceVolume(0.5f);
//
// A room that can't be had is tried again, ever more seldom, until the player switches both off.

#include <map>
#include <memory>
#include <string>

#include "engine/Singleton.h"
#include "engine/Task.h"
#include "session/GatewayClient.h"
#include "voice/VoiceMicrophone.h"
#include "voice/VoiceOutput.h"
#include "voice/VoiceRoom.h"

class VoiceChatManager : public PersistentSingleton<VoiceChatManager> {
public:
    enum class State : uint8_t { Idle, Connecting, InRoom };

    // Somebody else in the room.
    struct Peer {
        std::string Name;
        bool RemoteMuted = true;  // nobody can hear him
        bool LocallyMuted = false;
        bool IsSpeaking = false;              // as the room says
        float OutputLevel = 0;                // how loud he is heard just now
        std::shared_ptr<VoiceOutput> Output;  // while he has a microphone
    };

    State CurrentState() const { return _state; }
    const std::map<std::string, Peer>& Peers() const { return _peers; }  // by identity
    bool IsSpeaking() const;                                             // the player himself
    static bool IsPeerSpeaking(const Peer& peer);

    // ---- the switches

    bool MicOn() const { return _micOn; }
    bool SpeakerOn() const { return _speakerOn; }
    void SetMicOn(bool on);
    void SetSpeakerOn(bool on);
    void MarkUserAction() { _quietErrors = false; }  // the player asked for it, so he is told what fails
    // The microphone is always off at first; and what the player did not ask for fails quietly.
    void ApplyLoginDefaults(bool speakerOn);

    Event<State> StateChanged;
    Event<> ControlsChanged;
    Event<const char*> UserError;  // the key of what the player should know

    // Where the player is, such as a server's id, and what he is called. Blank: nowhere, and so in no room; a blank
    // name leaves him the one before.
    void SetRoom(std::string_view context, std::string_view displayName);
    const std::string& DisplayName() const { return _displayName; }

    bool testToneInsteadOfMic = false;

    // ---- kept on this device

    static float VoiceVolume();  // from 0 to 1
    static void SetVoiceVolume(float volume);

    // Whose voice the player does not want to hear, by the names that are shown. Each account has its own list.
    static bool IsNameMuted(std::string_view name);
    static void SetNameMuted(std::string_view name, bool muted);

    void OnFrame() override;
    void OnDestroy() override;

    // ---- used nowhere else

    // As the service has named them; empty outside a room.
    const std::string& JoinedRoom() const { return _joined.room; }
    const std::string& ClanName() const { return _joined.clanName; }
    const std::string& MyPeerId() const { return _joined.identity; }
    const std::string& Room() const { return _context; }  // as SetRoom was told
    static std::vector<std::string> MutedNames();

    void Reconcile();   // joins, leaves, or lets go on what is under way
    void Disconnect();  // until it is reconciled again

    Event<> PeersChanged;           // who is there, or how he is
    Event<const std::string&> Log;  // each line for the log

private:
    void OnSingletonAwake() override;

    using Routine = std::shared_ptr<TaskRun>;
    static void Start(Routine& routine, Task<> task);
    static void Stop(Routine& routine);

    void Info(const std::string& line);
    void SetState(State state);
    bool WantConnected() const { return !_context.empty() && (_micOn || _speakerOn); }
    Task<> JoinRoutine();
    void HandleRefusal(const GatewayError& error);
    void ScheduleRetry();
    Task<> RetryRoutine();
    void CleanupRoom();
    void TurnEverythingOff(const char* errorKey);

    void ListenTo(VoiceRoom& room);
    void HandlePeople(const std::vector<VoicePerson>& people);
    void HandlePerson(const VoicePerson& person);
    void ApplyPeerVolume(Peer& peer);
    void PlayPeers();
    void OnActiveSpeakersChanged(const std::set<std::string>& speakers);
    void OnRoomDisconnected(VoiceEnding ending, const std::string& reason);

    void EnsureMicPublished();
    Task<> MicRoutine();
    void FailMic(const char* errorKey);
    void StopMic();
    void SetPaused(bool paused);
    void LogEcho();

    std::string _context, _displayName;
    bool _micOn = false, _speakerOn = false;
    bool _quietErrors = false;

    State _state = State::Idle;
    Ref<VoiceRoom> _room;  // joined, or about to be
    std::map<std::string, Peer> _peers;
    struct {
        std::string room, clanName, identity;
    } _joined;
    bool _localSpeaking = false;  // as the room says

    std::unique_ptr<VoiceMicrophone> _microphone;  // while the room hears it
    bool _isPaused = false;                        // the player looks at something else than the game
    double _nextEchoLog = 0;
    int _loggedEchoLag = 0;

    Routine _joinRoutine, _retryRoutine, _micRoutine;
    int _retryCount = 0;  // since the last room that was joined
};
