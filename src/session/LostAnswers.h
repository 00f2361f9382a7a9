#pragma once
// Requests that change what the player owns, until they are answered. An answer may get lost although the line holds,
// or come when nobody knows any more what it is to. The server tells everything anew then; after a return to the
// room once more, for it may have done only later what was asked before.
//
// Each request has a number. Answers of one kind come in the order of the requests, which tells whose each one is;
// nobody knows that once an earlier one was given up, for its answer may come all the same.

#include <functional>
#include <string>
#include <string_view>

#include "engine/Event.h"

class LostAnswers {
public:
    static constexpr double PatienceSeconds = 12;
    // Something that was asked before is never answered: it has taken too long, or the line was cut meanwhile.
    static constinit inline Event<> OnGivenUp;

    static int NumberOf(const std::function<void()>& send);  // of the request that it sends; 0 when none goes out
    static bool IsAwaited(int number);
    static bool Answers(int number);  // what the server says right now is the answer to that request
    static int Answered();            // its number; 0 when nobody asked, or nobody knows

    static void HandleRequest(std::string_view type);    // it has gone out
    static void HandleMessage(const std::string& type);  // the server has said something
    static void HandleReconnected();                     // the room is back, or joined afresh
    static void Watch();                                 // a few times a second, while the line holds

    // Where no answer says what something has cost or brought: unless the server tells the player's
    // record just before or soon after, it is asked for everything.
    static void ExpectInfo();
    // The same after a request that takes things from the bag and has no answer: their list is due soon.
    static void ExpectItems();

    static void AskForEverything();    // soon, and once for many who want it
    static void HandleLoadComplete();  // everything is told
};
