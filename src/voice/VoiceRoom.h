#pragma once
// A room in which people talk, whatever brings their voices. All that it tells arrives on the main loop; the voices
// themselves don't wait for that.

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "engine/Microphone.h"
#include "engine/Node.h"
#include "voice/VoiceOutput.h"

struct VoicePerson {
    std::string identity, name;
    bool isMuted = true;                  // no microphone of his is open
    std::shared_ptr<VoiceOutput> output;  // takes what he says, while the room passes that on
};

// Why a room ended by itself.
enum class VoiceEnding : uint8_t { ConnectionLost, ClientInitiated, DuplicateIdentity, ParticipantRemoved };

class VoiceRoom : public Component {
public:
    // A room at this address, on a node of its own below another. Destroying that leaves it.
    static VoiceRoom& At(const std::string& url, Node& parent);

    enum class Entry : uint8_t { Open, Closed, Unavailable };  // the last: this device can't talk at all
    // Who was there before is told by then.
    virtual Task<Entry> Join(std::string token) = 0;

    // Gives the player a microphone in the room. False when that failed.
    virtual Task<bool> Publish() = 0;
    virtual void Speak(Microphone::Block block) = 0;  // on the device's own thread
    virtual void Unpublish() = 0;           // nobody speaks any more; it may still be on its way into the room
    virtual void SetMuted(bool muted) = 0;  // the others see that, of a later one, too

    Event<const std::vector<VoicePerson>&> OnPeople;              // everybody else who is here now, after each change
    Event<const std::set<std::string>&> OnActiveSpeakersChanged;  // the player may be among them
    Event<> OnReconnecting, OnReconnected;                        // it finds its way back by itself
    Event<VoiceEnding, const std::string&> OnDisconnected;        // the last that it says, and the reason's name

    // Tests put rooms of their own in the service's place; an empty function gives it back.
    using Opener = std::function<VoiceRoom&(const std::string& url, Node& parent)>;
    static void SetOpenerForTest(Opener opener);
};
