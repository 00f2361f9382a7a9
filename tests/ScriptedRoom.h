#pragma once
// A game server without a network: it lets everybody in, records what the game sends and plays what a test wants to
// arrive. The room at the other end is the real one, bytes and all.
//
//     ScriptedRoom server;
//     const auto room = server.Join();               // or let the session join by itself, and turn a frame
//     server.Play("clan_info", Value::Map({{"hasClan", false}}));
//     EXPECT_EQ(server.Sent("move")["positionX"], Value(1.5f));

#include <gtest/gtest.h>

#include <optional>

#include "PrintValue.h"
#include "ScriptedHttp.h"
#include "engine/Loop.h"
#include "engine/Socket.h"
#include "session/Room.h"

class ScriptedRoom {
public:
    struct Message {
        std::string type;
        std::optional<Value> payload;  // none when the type was sent alone
    };

    ScriptedHttp http;          // for everything beside the room
    std::vector<Message> sent;  // by the game, oldest first; tests may clear it
    std::string refusal;        // when set, nobody is let in, with these words
    bool isSilent = false;      // new connections stand, but nobody says a word
    int entries = 0;            // how often a seat was taken, returns included
    bool isLeft = false;        // the game said goodbye

    ScriptedRoom() {
        http.answers["/matchmake/joinOrCreate/my_room"] = {
            200, R"({"name":"my_room","sessionId":"seat","roomId":"room","processId":"server"})"};
        Socket::SetOpenerForTest([this](const std::string&, Socket::Reports reports) {
            _reports = std::make_shared<Socket::Reports>(std::move(reports));
            // The answer comes in the inbox, as the network's would.
            Loop::Post([server = std::weak_ptr(_self), reports = _reports] {
                if (const auto self = server.lock(); self && self->_reports == reports) self->Welcome();
            });
            return std::make_unique<Line>(_self, _reports);
        });
    }
    ~ScriptedRoom() { Socket::SetOpenerForTest(nullptr); }

    // A room that the game has just joined.
    std::shared_ptr<Room> Join() {
        std::shared_ptr<Room> joined;
        const auto run = std::make_shared<TaskRun>(JoinInto(joined));
        run->Start();
        Welcome();
        if (!joined) ADD_FAILURE() << "nobody was let in";
        return joined;
    }

    // Arrives at once, as if from the inbox.
    void Play(std::string_view type) { PlayFrame(type, nullptr); }
    void Play(std::string_view type, const Value& payload) { PlayFrame(type, &payload); }
    void AnswerPing() { PlayBytes("\x12"); }

    // The connection ends: 1006 is the network's fault, anything else the server's wish.
    void Close(int code) {
        const auto reports = std::exchange(_reports, nullptr);
        if (reports) reports->closed(code, "");
    }
    bool IsConnected() const { return _reports != nullptr; }

    // The payload of the last message of a type; fails the test when there was none.
    Value Sent(std::string_view type) const {
        for (auto message = sent.rbegin(); message != sent.rend(); ++message)
            if (message->type == type) return message->payload.value_or(nullptr);
        ADD_FAILURE() << "\"" << type << "\" was not sent";
        return nullptr;
    }
    int CountSent(std::string_view type) const { return int(std::ranges::count(sent, type, &Message::type)); }

private:
    // The game's end of the connection.
    class Line final : public Socket {
    public:
        Line(std::weak_ptr<ScriptedRoom> server, std::shared_ptr<Reports> reports)
            : _server(std::move(server)), _reports(std::move(reports)) {}
        ~Line() override { Cut(); }

        void Send(std::string frame) override {
            if (const auto server = _server.lock()) server->Take(frame);
        }
        void SendLast(std::string frame) override {
            Send(frame);
            EndWith(Room::LeftByWish);
        }
        void Close() override { EndWith(1000); }

    private:
        void Cut() {
            const auto server = _server.lock();
            if (server && server->_reports == _reports) server->_reports = nullptr;
        }
        void EndWith(int code) {
            Cut();
            Loop::Post([line = std::weak_ptr(_reports), code] {
                if (const auto reports = line.lock()) reports->closed(code, "");
            });
        }

        std::weak_ptr<ScriptedRoom> _server;
        std::shared_ptr<Reports> _reports;
    };

    Task<> JoinInto(std::shared_ptr<Room>& joined) {
        joined = co_await RoomClient("ws://scripted").JoinOrCreate("my_room", Value::Map());
    }

    void Welcome() {
        if (!_reports || _welcomed == _reports || isSilent) return;
        _welcomed = _reports;
        if (!refusal.empty()) {
            PlayBytes("\x0b\x01" + std::string(1, char(0xa0 | refusal.size())) + refusal);
            return Close(4002);
        }
        ++entries;
        PlayBytes("\x0a\x05token\x04none");
    }

    void PlayFrame(std::string_view type, const Value* payload) {
        std::string frame = "\x0d";
        MessagePack::Write(type, frame);
        if (payload) MessagePack::Write(*payload, frame);
        PlayBytes(frame);
    }
    void PlayBytes(const std::string& frame) {
        const auto reports = _reports;
        if (!reports) {
            ADD_FAILURE() << "the game is not connected";
            return;
        }
        reports->received(frame);
    }

    void Take(std::string_view frame) {
        const char kind = frame[0];
        frame.remove_prefix(1);
        if (kind == 0x0c) isLeft = true;
        if (kind != 0x0d) return;
        Message message{MessagePack::Read(frame).ToText(), {}};
        if (!frame.empty()) message.payload = MessagePack::Read(frame);
        sent.push_back(std::move(message));
    }

    // For connections that outlive the server.
    const std::shared_ptr<ScriptedRoom> _self{this, [](ScriptedRoom*) {}};
    std::shared_ptr<Socket::Reports> _reports;  // to the game, while it is connected
    std::shared_ptr<Socket::Reports> _welcomed;
};
