/*
 * Drives the components and tasks of the program. RunSteps turns passed time into steps of fixed
 * length, RunFrame calls the frame methods once, and both run pending OnStart calls first. Calls
 * handed to Post wait in an inbox under a lock until DeliverInbox runs them, and what has ended is
 * kept in lists until FreeMemory lets it go.
 */
#include "engine/Loop.h"

#include <algorithm>

#include "engine/Log.h"

Loop::Loop() {
    _current = this;
    EmptyInbox();  // of what was meant for an earlier loop
    Clock::Reset();
    _root.reset(new Node(nullptr, "Root"));
    _root->_active = true;
    _kept = &_root->AddChild("Kept");
}

Loop::~Loop() {
    for (auto& run : std::exchange(_appRuns, {})) run->Cancel();
    Destroy(*_root);
    FreeMemory();
    _root.reset();
    EmptyInbox();
    _current = nullptr;
}

void Loop::Report(std::string_view who, std::string_view error) {
    Log::Error("[Loop] " + std::string(who) + " failed: " + std::string(error));
}

// ---- the inbox

void Loop::Post(std::function<void()> call) {
    const std::lock_guard guard(_inboxLock);
    _inbox.push_back(std::move(call));
}

std::function<void()> Loop::TakeFromInbox() {
    const std::lock_guard guard(_inboxLock);
    std::function<void()> call = std::move(_inbox.front());
    _inbox.pop_front();
    return call;
}

// What goes with the calls may post others.
void Loop::EmptyInbox() {
    std::deque<std::function<void()>> dropped;
    // Declared after dropped, the guard is released first, so destructors of the dropped calls can
    // Post without meeting a held lock.
    const std::lock_guard guard(_inboxLock);
    dropped.swap(_inbox);
}

// What is posted meanwhile belongs to the next frame.
void Loop::DeliverInbox() {
    size_t present = 0;
    {
        const std::lock_guard guard(_inboxLock);
        present = _inbox.size();
    }
    const double end = Clock::NowSeconds() + LongestDelivery;
    for (; present > 0 && Clock::NowSeconds() <= end; --present) {
        const std::function<void()> call = TakeFromInbox();
        if (call) Guard("a delivered call", call);
    }
}

void Loop::RunForApp(Task<> task) {
    auto& runs = _current->_appRuns;
    std::erase_if(runs, [](auto& run) { return run->HasEnded(); });
    runs.push_back(std::make_shared<TaskRun>(std::move(task)));
    // A copy of the pointer keeps the run alive if Start leads to another RunForApp that changes
    // the list.
    const auto run = runs.back();
    run->Start();
}

// ---- steps and frames

void Loop::Roster::Remove(Component& component) {
    // A gap instead of an erase keeps the indices of a Call in progress valid; a later Call closes
    // it.
    std::replace(_members.begin(), _members.end(), &component, static_cast<Component*>(nullptr));
    _hasGaps = true;
}

void Loop::Roster::Call(void (Component::*method)()) {
    if (_hasGaps) std::erase(_members, nullptr);
    _hasGaps = false;
    // Members that join during the calls wait for the next round.
    const size_t present = _members.size();
    for (size_t i = 0; i < present; ++i) {
        Component* member = _members[i];
        if (member) Guard(member->node.name, [&] { (member->*method)(); });
    }
}

void Loop::RunStarts() {
    // The size is read anew each time, as OnStart may add components that then start in the same
    // run.
    for (size_t i = 0; i < _toStart.size(); ++i) {
        const Ref<Component> component = _toStart[i];
        if (!component || component->_started || !component->_working) continue;
        component->_started = true;
        Guard(component->node.name, [&] { component->OnStart(); });
    }
    _toStart.clear();
}

void Loop::RunSteps(const std::function<void()>& afterStep) {
    // What is left over carries into the next frame: a debt of 2.5 steps runs two and keeps half a
    // step.
    _stepDebt += Clock::Delta();
    while (_stepDebt >= Clock::StepSeconds) {
        _stepDebt -= Clock::StepSeconds;
        RunStarts();
        _steps.Call(&Component::OnStep);
        if (afterStep) Guard("a step", afterStep);
    }
}

void Loop::RunFrame() {
    RunStarts();
    _frames.Call(&Component::OnFrame);
    TimedWait::ResumeDue(false);
    RunStarts();
    _lateFrames.Call(&Component::OnLateFrame);
}

void Loop::FreeMemory() {
    TimedWait::ResumeDue(true);
    // A destructor may let go of something that is itself at its end, so the lists are emptied until they stay so.
    while (!_deadNodes.empty() || !_deadComponents.empty()) {
        const auto nodes = std::exchange(_deadNodes, {});
        const auto components = std::exchange(_deadComponents, {});
    }
}
