#pragma once
// Heavy work beside the main loop:
//
//     const auto pixels = co_await OnWorker([size] { return PaintAura(size); });
//
// The work runs on another thread, so it touches nothing but what it captured by value. The task goes on in the main
// loop's inbox; when the task ends before, the result is dropped.

#include "engine/Task.h"

// What the work returns runs on the main loop.
void PostToWorker(std::function<std::function<void()>()> work);

template <class Work>
auto OnWorker(Work work) {
    Completion<decltype(work())> done;
    PostToWorker([work = std::move(work), done]() -> std::function<void()> {
        auto value = std::make_shared<decltype(work())>(work());
        return [value, done] { done.Set(std::move(*value)); };
    });
    return done;
}
