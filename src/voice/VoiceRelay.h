#pragma once
// A voice room of the practice server: it passes packets on and knows nothing of what they hold. Its address is that of
// a room server with "voice+" before it: "voice+ws://127.0.0.1:2567".

#include <memory>

#include "session/Room.h"
#include "voice/VoiceRoom.h"

class VoiceRelay : public VoiceRoom {
public:
    static constexpr std::string_view Scheme = "voice+";

    explicit VoiceRelay(std::string address) : _address(std::move(address)) {}

    Task<bool> Join(std::string token) override;
    bool Publish(VoiceMic mic) override;
    void Send(std::string_view packet) override;
    void OnDestroy() override;

private:
    // Close codes of the server's own, beside those of the room protocol.
    static constexpr int AnotherDevice = 4011, Removed = 4403;

    void HandlePeople(const Value& message);
    void HandleSpeakers(const Value& message);
    void HandleVoice(const Value& message);
    void HandleReestablished();
    void HandleLeft(int code);
    Task<> WatchLine();

    std::string _address;
    std::shared_ptr<Room> _room;
    Completion<bool> _isIn;  // told who is there, or gone before that
    VoiceMic _mic = VoiceMic::None;
    bool _isAlive = false;  // the server has given a sign
};
