#pragma once
// A room of the LiveKit service, or of the practice server, which speaks its language.

#include <map>

#include "voice/LiveKitLibrary.h"
#include "voice/VoiceRoom.h"

class LiveKitRoom : public VoiceRoom {
public:
    explicit LiveKitRoom(std::string url) : _url(std::move(url)) {}

    Task<Entry> Join(std::string token) override;
    Task<bool> Publish() override;
    void Speak(Microphone::Block block) override;
    void Unpublish() override;
    void SetMuted(bool muted) override;
    void OnCreate() override;
    void OnDestroy() override;

private:
    struct Person {
        std::string name;
        std::map<std::string, bool> mics;  // by their ids in the room: whether each is muted
        struct {
            std::string track;
            LiveKitHandle trackHandle, stream;
            std::shared_ptr<VoiceOutput> output;
        } heard;

        void SetMuted(const std::string& mic, bool muted) {
            if (mics.contains(mic)) mics[mic] = muted;
        }
    };

    Task<bool> Connect(std::string token);
    void Enter(const livekit::JoinedRoom& joined);
    static void Leave(const livekit::Handle& room);

    void Handle(const livekit::RoomEvent& event);
    Task<> GiveUpLater();
    void End(livekit::Disconnected::Reason reason);

    void HandlePeople(const livekit::RoomEvent& event);
    Person* Add(const livekit::OwnedParticipant& participant);
    static void AddMic(Person* person, const livekit::OwnedPublication& publication);
    static void Hear(Person& person, const livekit::OwnedTrack& track);
    void TellPeople();

    void Withdraw(const std::string& publication) const;
    void HandleRepublished(const livekit::LocalTrackRepublished& again);

    const std::string _url;
    livekit::Handle _room;
    LiveKitHandle _player;
    std::map<std::string, Person> _people;  // by identity, without the player

    LiveKitHandle _source, _track;  // the player's microphone
    std::string _publication;       // its id in the room
    bool _isMuted = false;
};
