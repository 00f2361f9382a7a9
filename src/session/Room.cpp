#include "session/Room.h"

#include <algorithm>
#include <cmath>

#include "engine/Clock.h"
#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/Loop.h"

namespace {
// The first byte of a frame says what it is.
enum Frame : char {
    JoinFrame = 0x0a,
    ErrorFrame = 0x0b,
    LeaveFrame = 0x0c,
    Message = 0x0d,
    Bytes = 0x11,
    PingFrame = 0x12
};

// Servers cut off whoever sends more. Requests are short, unless they hold an id that the server itself made endless.
constexpr size_t LargestFrame = 0xffff;

constexpr double LongestJoin = 20, LongestSeatRequest = 15;

// The way back: these losses are worth trying, after 0.2, 0.4, 0.8 … 5 seconds.
bool IsWorthReconnecting(int code) { return code == 1001 || code == 1005 || code == 1006 || code == 4010; }
constexpr double ShortestStay = 5;  // a room that breaks sooner would only break again
constexpr double LongestAttempt = 5;
double SecondsBefore(int attempt) { return std::min(0.1 * std::exp2(attempt), 5.0); }

// The text of an error frame. It stands behind a number; both begin with a byte that tells their size, or, when they
// are small, is the number itself or holds the text's length.
std::string ErrorText(std::string_view frame) {
    const auto skip = [&frame](std::initializer_list<std::pair<uint8_t, size_t>> sizes) {
        const auto first = frame.empty() ? 0 : uint8_t(frame[0]);
        size_t size = 1;
        for (auto [kind, more] : sizes)
            if (first == kind) size += more;
        frame.remove_prefix(std::min(size, frame.size()));
    };
    skip({{0xcc, 1}, {0xd0, 1}, {0xcd, 2}, {0xd1, 2}, {0xce, 4}, {0xd2, 4}, {0xca, 4}, {0xcb, 8}});
    skip({{0xd9, 1}, {0xda, 2}, {0xdb, 4}});
    return std::string(frame);
}
}  // namespace

Room::~Room() {
    if (_reconnecting) _reconnecting->Cancel();
    if (_state == State::Open) _socket->SendLast({LeaveFrame});
}

// ---- taking the seat, the first time and again

Completion<Room::Entry> Room::Enter(const std::string& address, double seconds) {
    _entry = {};
    _refusal.clear();
    _socket = Socket::Open(address, seconds,
                           {.received =
                                [room = weak_from_this()](std::string_view frame) {
                                    if (const auto self = room.lock()) self->Receive(frame);
                                },
                            .closed =
                                [room = weak_from_this()](int code, const std::string& reason) {
                                    if (const auto self = room.lock()) self->HandleClosed(code, reason);
                                }});
    return _entry;
}

// The server holds back everything else until its join frame is acknowledged.
void Room::TakeSeat(std::string_view frame) {
    if (_entry.IsSet() || frame.size() < 2) return;
    _reconnectionToken = frame.substr(2, uint8_t(frame[1]));
    _socket->Send({JoinFrame});
    _state = State::Open;
    _saidNotSent = false;
    _entry.Set({});
}

Task<> Room::Reconnect() {
    for (int attempt = 1; attempt <= _retryLimit; ++attempt) {
        co_await WaitReal(SecondsBefore(attempt));
        if (_retryLimit == 0) break;
        const Entry entry =
            co_await Enter(_address + "&reconnectionToken=" + _reconnectionToken + "&skipHandshake=1", LongestAttempt);
        if (entry.code == 0) {
            const auto keep = shared_from_this();
            if (_retryLimit == 0) {
                Leave();
            } else {
                OnReestablished();
            }
            co_return;
        }
        if (!IsWorthReconnecting(entry.code)) co_return EndWith(entry.code);
    }
    EndWith(SeatRefused);
}

// ---- endings

void Room::HandleClosed(int code, const std::string& reason) {
    _pings.clear();
    // Of a broken connection the network tells, which has no words for players.
    if (!_entry.IsSet()) return _entry.Set({code, _refusal.empty() && code != Socket::Broken ? reason : _refusal});
    if (_state != State::Open || !IsWorthReconnecting(code) || _retryLimit == 0 ||
        Clock::RealTime() - _joinedAt < ShortestStay)
        return EndWith(code);
    _state = State::Reconnecting;
    _reconnecting = std::make_shared<TaskRun>(Reconnect());
    _reconnecting->Start();
    OnDropped(code);
}

void Room::EndWith(int code) {
    if (_state == State::Closed) return;
    const auto keep = shared_from_this();
    _state = State::Closed;
    OnLeft(code);
    _left.Set(code);
}

Completion<int> Room::Leave(bool consented) {
    if (_state == State::Open) {
        _state = State::Leaving;
        if (consented) {
            _socket->SendLast({LeaveFrame});
        } else {
            _socket->Close();
        }
    } else if (_state == State::Reconnecting) {
        _state = State::Leaving;
        _reconnecting->Cancel();
        _socket.reset();
        Loop::Post([room = weak_from_this()] {
            if (const auto self = room.lock()) self->EndWith(LeftByWish);
        });
    }
    return _left;
}

void Room::Drop() {
    if (_state != State::Open) return;
    const auto keep = shared_from_this();
    _socket.reset();
    HandleClosed(Socket::Broken, "");
}

// ---- frames in

void Room::Receive(std::string_view frame) {
    if (frame.empty()) return;
    OnFrame();
    const char kind = frame[0];
    std::string_view rest = frame.substr(1);
    try {
        switch (kind) {
            case JoinFrame: return TakeSeat(frame);
            case ErrorFrame:
                _refusal = ErrorText(rest);
                if (_entry.IsSet()) Log::Warning("[Room] the server reports: " + _refusal);
                return;
            case Message: {
                const Value type = MessagePack::Read(rest);
                return Dispatch(type.ToText(), rest.empty() ? Value() : MessagePack::Read(rest));
            }
            case Bytes: {
                const Value type = MessagePack::Read(rest);
                return Dispatch(type.ToText(), Value::Bytes(rest));
            }
            case PingFrame: {
                if (_pings.empty()) return;
                const auto answered = std::move(_pings.front());
                _pings.pop_front();
                return answered();
            }
        }
    } catch (const BadValue& error) {
        Log::Error(std::string("[Room] an unreadable message: ") + error.what());
    }
}

// A handler that fails loses its own message and nothing else.
void Room::Dispatch(const std::string& type, const Value& payload) {
    const auto found = _handlers.find(type);
    if (found == _handlers.end()) return;
    const std::shared_ptr<Handler> handler = found->second;  // it may put another in its own place
    try {
        (*handler)(payload);
    } catch (const SkippedRecord&) {
    } catch (const std::exception& error) {
        Log::Error("[Room] \"" + type + "\" failed: " + error.what());
    }
}

// ---- frames out

bool Room::Send(std::string_view type) { return SendFrame(type, nullptr); }
bool Room::Send(std::string_view type, const Value& payload) { return SendFrame(type, &payload); }

bool Room::SendFrame(std::string_view type, const Value* payload) {
    if (!IsOpen()) {
        // Once for each outage: a moving player sends twenty times a second.
        if (!_saidNotSent) Log::Warning("[Room] not connected, so not sent: " + std::string(type));
        _saidNotSent = true;
        return false;
    }
    std::string frame{Message};
    MessagePack::Write(type, frame);
    if (payload) MessagePack::Write(*payload, frame);
    if (frame.size() > LargestFrame) {
        Log::Warning("[Room] too long, so not sent: " + std::string(type));
        return false;
    }
    _socket->Send(std::move(frame));
    return true;
}

void Room::Ping(std::function<void()> answered) {
    if (!IsOpen()) return;
    _pings.push_back(std::move(answered));
    _socket->Send({PingFrame});
}

// ---- joining

namespace {
// No refusal, which has words of its own: the log tells the rest.
JoinError NoAnswer(const std::string& why) {
    Log::Warning("[Room] not joined: " + why);
    return JoinError("The server does not answer");
}

// Names from the answer go into the next address, where they must stay names. A page from something on the way has
// none.
std::string Name(const Value& answer, std::string_view key, std::string_view alsoAllowed = "") {
    const std::string_view name = answer[key].Text();
    const bool isPlain = std::ranges::all_of(name, [&](char sign) {
        return std::isalnum(uint8_t(sign)) || sign == '-' || sign == '_' || alsoAllowed.find(sign) != alsoAllowed.npos;
    });
    if (name.empty() || !isPlain) throw NoAnswer("the answer names no usable room");
    return std::string(name);
}
}  // namespace

Task<std::shared_ptr<Room>> RoomClient::Join(std::string address, std::string name, Value options) {
    const double started = Clock::NowSeconds();
    while (address.ends_with('/')) address.pop_back();  // as directories list some
    const HttpResponse response = co_await Http::Post(
        Http::WithScheme(address, "ws", "http") + "/matchmake/joinOrCreate/" + name, Json::Write(options),
        {{"Content-Type", "application/json"}, {"Accept", "application/json"}}, LongestSeatRequest);
    const Value answer = response.ReadJson();
    if (!answer["error"].Text().empty()) throw JoinError(answer["error"].ToText());
    if (!response.IsSuccess()) throw NoAnswer(response.error);

    std::string server = Http::WithScheme(address, "http", "ws");
    if (!answer["publicAddress"].Text().empty())
        server = server.substr(0, server.find("://") + 3) + Name(answer, "publicAddress", ".:/[]");
    const std::string sessionId = Name(answer, "sessionId");
    const std::string seat = server + "/" + Name(answer, "processId") + "/" + Name(answer, "roomId");

    const std::shared_ptr<Room> room(new Room(seat + "?sessionId=" + sessionId, sessionId));
    const double secondsLeft = std::max(LongestJoin - (Clock::NowSeconds() - started), 1.0);
    const Room::Entry entry = co_await room->Enter(room->_address, secondsLeft);
    if (entry.code != 0 && entry.text.empty()) throw NoAnswer("closed with " + std::to_string(entry.code));
    if (entry.code != 0) throw JoinError(entry.text);
    room->_joinedAt = Clock::RealTime();
    co_return room;
}
