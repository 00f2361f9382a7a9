#pragma once
// Plays messages to the real tables without a room, and writes down what the game is told.
//
//     MessageScript script;
//     script.Hear(NetworkEvents::OnPlayerLeave, [](const std::string& username) { return username + " left"; });
//     script.Play("onRemovePlayer", "\"ann\"");
//     EXPECT_EQ(script.Heard(), "ann left");

#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Clock.h"
#include "engine/PerLogin.h"
#include "protocol/Messages.h"
#include "protocol/Players.h"
#include "session/AuthSession.h"
#include "session/LostAnswers.h"
#include "session/ServerClock.h"
#include "session/StateMessages.h"

class MessageScript {
public:
    MessageScript() {
        Clock::HoldForTest();
        ServerClock::Seed(Clock::WallMs());
        AuthSession::End();
        loginState.ClearAll();
        const MessageTable table([this](std::string type, MessageHandler handler) {
            EXPECT_TRUE(_handlers.emplace(type, std::move(handler)).second) << type << " is registered twice";
        });
        RegisterMessages(table);
        RegisterStateMessages(table);
    }
    ~MessageScript() {
        for (const auto& listener : _listeners) listener->End();
        loginState.ClearAll();
    }

    void Play(const std::string& type, const char* json) { Play(type, Json::Read(json)); }
    void Play(const std::string& type, const Value& payload) {
        const auto handler = _handlers.find(type);
        ASSERT_NE(handler, _handlers.end()) << "nobody handles " << type;
        LostAnswers::HandleMessage(type);
        handler->second(payload);
    }
    bool Handles(const std::string& type) const { return _handlers.contains(type); }

    // `tell` turns a raise into the words that are written down.
    template <class... Arguments, class Tell>
    void Hear(Event<Arguments...>& event, Tell tell) {
        _listeners.push_back(event.Subscribe([this, tell](Arguments... arguments) {
            if (!_heard.empty()) _heard += ", ";
            _heard += tell(arguments...);
        }));
    }
    // All since the last question.
    std::string Heard() { return std::exchange(_heard, {}); }

private:
    std::map<std::string, MessageHandler> _handlers;
    std::vector<std::shared_ptr<Listener>> _listeners;
    std::string _heard;
};
