#pragma once
// What the connection does about requests and their answers, for tests that play a server without one.

#include "engine/Node.h"
#include "protocol/NetworkEvents.h"
#include "session/LostAnswers.h"

class AnswerWatch : public Component {
public:
    void OnCreate() override { Listen(NetworkEvents::OnRoomReconnected, LostAnswers::HandleReconnected); }
    void OnFrame() override { LostAnswers::Watch(); }
};

// The message of this type comes, and tells this.
template <class... Told>
void AnswerWith(const char* type, Event<Told...>& event, std::type_identity_t<Told>... told) {
    LostAnswers::HandleMessage(type);
    event(told...);
}
