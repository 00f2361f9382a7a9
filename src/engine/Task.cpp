/*
 * Runs coroutine tasks and wakes those waiting for a time, a frame or a condition. A wait enters
 * the shared list through Enlist, and ResumeDue continues it through TaskRun::Resume, which
 * destroys the task once it is done or cancelled.
 */
#include "engine/Task.h"

#include <algorithm>
#include <vector>

#include "engine/Clock.h"
#include "engine/Log.h"

// ---- running

void TaskRun::Start() {
    _task._handle.promise().run = this;
    Resume(_task._handle);
}

void TaskRun::Resume(std::coroutine_handle<> handle) {
    const auto keep = shared_from_this();  // the task may end the component that holds it
    ++_depth;
    handle.resume();
    --_depth;
    EndIfDone();
}

void TaskRun::EndIfDone() {
    // A coroutine must not be destroyed while it runs, so the outermost Resume does it.
    if (_depth > 0 || !_task._handle) return;
    const bool done = _task._handle.done();
    if (!done && !_cancelled) return;
    const std::exception_ptr error = done ? _task._handle.promise().error : nullptr;
    {
        // Moving the task out first empties `_handle`, so a call back into this run during the
        // cleanup finds it ended.
        const Task<> ended = std::move(_task);
    }
    if (!error) return;
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        Log::Error(std::string("[Task] ended by an error: ") + e.what());
    } catch (...) {
        Log::Error("[Task] ended by an unknown error");
    }
}

void TaskRun::Cancel() {
    _cancelled = true;
    const auto keep = weak_from_this().lock();
    EndIfDone();
}

// ---- timed waits

namespace {
std::vector<TimedWait*> waits;
}

void TimedWait::Enlist() {
    _frame = Clock::Frame();
    _due = (_kind == Kind::RealTime ? Clock::RealTime() : Clock::Time()) + _seconds;
    _enlisted = true;
    waits.push_back(this);
}

TimedWait::~TimedWait() {
    // Blanked, not erased, because ResumeDue may be walking the list by index.
    if (_enlisted) std::replace(waits.begin(), waits.end(), this, static_cast<TimedWait*>(nullptr));
}

bool TimedWait::IsDue() {
    switch (_kind) {
        case Kind::GameTime: return Clock::Time() >= _due;
        case Kind::RealTime: return Clock::RealTime() >= _due;
        case Kind::NextFrame: return Clock::Frame() > _frame;
        case Kind::EndOfFrame: return true;
        case Kind::Condition: break;
    }
    try {
        return _condition();
    } catch (...) {
        _error = std::current_exception();
        return true;
    }
}

void TimedWait::ResumeDue(bool endOfFrame) {
    // Waits added by resumed tasks are left for the next call: with 3 present, a fourth is not
    // looked at.
    const size_t present = waits.size();
    for (size_t i = 0; i < present; ++i) {
        TimedWait* wait = waits[i];
        if (!wait || (wait->_kind == Kind::EndOfFrame) != endOfFrame || !wait->IsDue()) continue;
        // Cleared before resuming, since the wait may be destroyed by it.
        waits[i] = nullptr;
        wait->_enlisted = false;
        wait->_waiting.Resume();
    }
    std::erase(waits, nullptr);
}
