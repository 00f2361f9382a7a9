#pragma once
// Effects are painted on another thread. After this, all that was asked for so far is there; no time passes.

#include <chrono>
#include <thread>

#include "engine/App.h"
#include "engine/Worker.h"

inline void AwaitPainting(App& app) {
    bool done = false;
    PostToWorker([&done] { return [&done] { done = true; }; });
    while (!done) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        app.Turn(0);
    }
}
