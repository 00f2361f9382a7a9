#pragma once
// Heavy work beside the main loop:
//
//     const auto pixels = co_await OnWorker([size] { return PaintAura(size); });
//
// The work runs on another thread, so it touches nothing but what it captured by value. The task goes on in the main
// loop's inbox, with its result or its error; when the task ends before, that is dropped.

#include "engine/Task.h"

// What the work returns runs on the main loop.
void PostToWorker(std::function<std::function<void()>()> work);
// Waits for what is being worked on and drops the rest: before anything closes that work may use.
void EndWork();

template <class Work>
Task<std::invoke_result_t<Work>> OnWorker(Work work) {
    struct Outcome {
        std::optional<std::invoke_result_t<Work>> result;
        std::exception_ptr error;
    };
    const Completion<std::shared_ptr<Outcome>> done;
    PostToWorker([work = std::move(work), done]() -> std::function<void()> {
        const auto outcome = std::make_shared<Outcome>();
        try {
            outcome->result = work();
        } catch (...) {
            outcome->error = std::current_exception();
        }
        return [outcome, done] { done.Set(outcome); };
    });
    const std::shared_ptr<Outcome> outcome = co_await done;
    if (outcome->error) std::rethrow_exception(outcome->error);
    co_return std::move(*outcome->result);
}
