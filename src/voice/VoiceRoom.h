#pragma once
// A room in which people talk, whatever service it belongs to. Voices travel as packets; what they hold is the matter
// of VoiceCodec.h. All that a room tells arrives on the main loop.

#include <functional>
#include <set>
#include <string>
#include <string_view>

#include "engine/Node.h"

// What a room can hear of somebody.
enum class VoiceMic : uint8_t { None, Muted, Live };

struct VoicePerson {
    std::string identity, name;
    VoiceMic mic = VoiceMic::None;
};

// Why a room ended by itself.
enum class VoiceEnding : uint8_t { ConnectionLost, DuplicateIdentity, ParticipantRemoved };

class VoiceRoom : public Component {
public:
    // A room at this address, on a node of its own below another; destroying that leaves it. Null when the address
    // belongs to a service that nobody here speaks to.
    static VoiceRoom* At(const std::string& url, Node& parent);

    // Whether it let the player in. Who was there before is told by then.
    virtual Task<bool> Join(std::string token) = 0;
    // What the others are told of the player's own microphone. False while the connection is cut.
    virtual bool Publish(VoiceMic mic) = 0;
    virtual void Send(std::string_view packet) = 0;

    Event<const std::vector<VoicePerson>&> OnPeople;              // everybody else who is here now, after each change
    Event<const std::set<std::string>&> OnActiveSpeakersChanged;  // all who speak now, the player among them
    Event<const std::string&, std::string_view> OnPacket;         // whose, and what he says
    Event<> OnReconnecting, OnReconnected;                        // it finds its way back by itself
    Event<VoiceEnding> OnDisconnected;                            // the last that it says

    // Tests put rooms of their own in the services' place; an empty function gives it back.
    using Opener = std::function<VoiceRoom*(const std::string& url, Node& parent)>;
    static void SetOpenerForTest(Opener opener);
};
