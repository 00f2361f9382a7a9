#pragma once
// Requests that change what the player owns, until they are answered. An answer may get lost although the line holds,
// or come when nobody knows any more what it is to. The server tells everything anew then; after a return to the
// room once more, for it may have done only later what was asked before.
//
//     LostAnswers::Listen(*this, [this] { AskAnew(); });

#include <functional>
#include <string>
#include <string_view>

#include "engine/Event.h"

class Component;

class LostAnswers {
public:
    static constexpr double PatienceSeconds = 12;
    static constinit inline Event<> OnGivenUp;

    // Calls back when what was asked before is never answered: it has taken too long, or the line was cut meanwhile.
    static void Listen(Component& who, const std::function<void()>& call);

    static void HandleRequest(std::string_view type);    // it has gone out
    static void HandleMessage(const std::string& type);  // the server has said something
    static void HandleReconnected();                     // the room is back, or joined afresh
    static void Watch();                                 // a few times a second, while the line holds

    // Where no answer says what something has cost or brought: unless the server tells the player's
    // record just before or soon after, it is asked for everything.
    static void ExpectInfo();

    static void AskForEverything();
    static void HandleLoadComplete();  // everything is told
};
