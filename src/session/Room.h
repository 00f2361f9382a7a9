#pragma once
// The live connection to the game's server: messages by type in both directions, and the way back to the same seat
// when the network fails.
//
//     const auto room = co_await RoomClient(address).JoinOrCreate("my_room", options);   // throws JoinError
//     room->On("info", Bound(*this, [this](const Value& message) { … }));
//     room->Send("move", Value::Map({{"positionX", x}}));
//
// Everything here runs on the main loop. Whoever waits for a join goes on before the room's next message arrives, so
// handlers registered right then miss nothing.

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/Event.h"
#include "engine/Socket.h"
#include "engine/Task.h"
#include "engine/Value.h"
#include "protocol/Fields.h"

// Why there is no room: in the server's own words when it refused.
struct JoinError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Room : public std::enable_shared_from_this<Room> {
public:
    // Close codes of the room protocol; the server may choose others.
    static constexpr int LeftByWish = 4000;
    static constexpr int SeatRefused = 4003;

    ~Room();  // a room that nobody holds any more is left

    // ---- messages

    // One handler for each type: a later one takes the earlier one's place. The payload is a Value, a std::string or
    // any record with a `Read`. Types without a handler are ignored.
    template <class Payload = Value>
    void On(std::string type, std::type_identity_t<std::function<void(const Payload&)>> handler) {
        _handlers[std::move(type)] = std::make_shared<Handler>([handler = std::move(handler)](const Value& value) {
            if constexpr (std::is_same_v<Payload, Value>) {
                handler(value);
            } else if constexpr (std::is_same_v<Payload, std::string>) {
                handler(value.ToText());
            } else {
                handler(Fields(value).As<Payload>());
            }
        });
    }

    // A type alone, with nil and with a map are three different messages. Without an open connection nothing is sent,
    // now or later, and the answer is false.
    bool Send(std::string_view type);
    bool Send(std::string_view type, const Value& payload);

    // Calls back when the server has answered; never, when the connection breaks before.
    void Ping(std::function<void()> answered);

    // ---- life

    Event<int> OnLeft;        // the seat is gone, with the close code: the last this room says
    Event<int> OnDropped;     // the connection broke, with the close code; the room tries to come back
    Event<> OnReestablished;  // it is back on its seat and open
    Event<> OnFrame;          // any sign of the server

    bool IsOpen() const { return _state == State::Open; }

    // Leaves for good, in bounded time, and can be awaited. `consented` tells the server to clear the seat now.
    // Harmless when repeated, or when the room is closed or on its way back.
    Completion<int> Leave(bool consented = true);
    // Breaks the connection as the network would: OnDropped(1006), then the way back.
    void Drop();

    // It never comes back, whatever it still reports.
    void Retire() {
        SetRetryLimit(0);
        _reconnectionToken = "retired";
        Leave();
    }

    const std::string& SessionId() const { return _sessionId; }

    // ---- used nowhere else

    bool IsReconnecting() const { return _state == State::Reconnecting && _retryLimit > 0; }
    // How often it tries to come back; 0 means never again, a waiting attempt included.
    void SetRetryLimit(int limit) { _retryLimit = limit; }

private:
    friend class RoomClient;
    using Handler = std::function<void(const Value&)>;

    enum class State { Connecting, Open, Leaving, Reconnecting, Closed };

    // How an attempt to take the seat ended: code 0 when it is taken.
    struct Entry {
        int code = 0;
        std::string text;
    };

    Room(std::string address, std::string sessionId) : _address(std::move(address)), _sessionId(std::move(sessionId)) {}

    Completion<Entry> Enter(const std::string& address, double seconds);
    Task<> Reconnect();
    void EndWith(int code);

    void Receive(std::string_view frame);
    void TakeSeat(std::string_view frame);
    void Dispatch(const std::string& type, const Value& payload);
    void HandleClosed(int code, const std::string& reason);
    bool SendFrame(std::string_view type, const Value* payload);

    std::string _address;
    std::string _sessionId;
    std::string _reconnectionToken;  // opens the seat again; the server gives a new one with each connection
    int _retryLimit = 15;
    State _state = State::Connecting;
    double _joinedAt = 0;
    bool _saidNotSent = false;

    std::unique_ptr<Socket> _socket;
    Completion<Entry> _entry;  // of the attempt in progress
    std::string _refusal;      // what the server said before it closed
    std::shared_ptr<TaskRun> _reconnecting;
    Completion<int> _left;

    std::map<std::string, std::shared_ptr<Handler>, std::less<>> _handlers;
    std::deque<std::function<void()>> _pings;  // answered in the order in which they went out
};

class RoomClient {
public:
    // "ws://", "wss://" or the same server's "http://", "https://".
    explicit RoomClient(std::string address) : _address(std::move(address)) {}

    // Ends within 20 seconds, with a room or a JoinError.
    Task<std::shared_ptr<Room>> JoinOrCreate(std::string name, Value options) { return Join(_address, name, options); }

private:
    static Task<std::shared_ptr<Room>> Join(std::string address, std::string name, Value options);

    std::string _address;
};
