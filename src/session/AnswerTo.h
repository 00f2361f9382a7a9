#pragma once
// Sends a request and waits for its answer. It is nothing when the answer is lost.
//
//     const auto result = co_await AnswerTo(NetworkEvents::OnGiftcodeResult,
//                                           [&] { NetworkSender::SendRedeemGiftcode(code); });
//
// Each answer finds who asked for it: whatever the server says to an earlier request, or unasked, ends no wait. Only
// requests with a row in LostAnswers.cpp can be waited for.

#include <functional>
#include <optional>

#include "engine/Event.h"
#include "engine/Task.h"
#include "session/LostAnswers.h"

template <class Result>
Task<std::optional<Result>> AnswerTo(Event<const Result&>& event, std::function<void()> send) {
    struct Hearing {
        const std::shared_ptr<Listener> listener;
        ~Hearing() { listener->End(); }
    };
    std::optional<Result> answer;
    const int request = LostAnswers::NumberOf(send);
    const Hearing hearing{event.Subscribe([&answer, request](const Result& result) {
        if (LostAnswers::Answers(request)) answer = result;
    })};
    co_await Until([&answer, request] { return answer || !LostAnswers::IsAwaited(request); });
    co_return answer;
}
