#pragma once
// The heart of the program: the tree's root, what is called in every step and frame, and memory that goes at
// a frame's end. App turns it; tests turn it by hand.

#include <deque>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/Clock.h"
#include "engine/Node.h"

class Loop {
public:
    Loop();
    ~Loop();

    // The parent of all roots. Nodes under `Kept` survive scene changes.
    static Node& Root() { return *_current->_root; }
    static Node& Kept() { return *_current->_kept; }
    static bool IsRunning() { return _current != nullptr; }

    // Time, steps and frames, from the inbox to the late frame. `afterStep` follows each step.
    void BeginFrame() { Clock::BeginFrame(); }
    void DeliverInbox();
    void RunSteps(const std::function<void()>& afterStep);
    void RunFrame();
    void FreeMemory();

    // Calls from other threads into the main loop, in order. Anything that comes over the network uses it. A frame
    // takes as many as it has time for; the others wait for the next one.
    static void Post(std::function<void()> call);
    // Work of services without a component of their own; ends with the program.
    static void RunForApp(Task<> task);

    // An error in one thing stands in the log and does not end the game. False when there was one.
    template <class Call>
    static bool Guard(std::string_view who, Call call) {
        try {
            call();
            return true;
        } catch (const std::exception& error) {
            Report(who, error.what());
            return false;
        }
    }

private:
    friend class Component;
    friend class Node;
    friend void Destroy(Node& node);
    friend void Destroy(Component& component);

    // Components called in every step or frame, in the order in which they began to work.
    class Roster {
    public:
        void Add(Component& component) { _members.push_back(&component); }
        void Remove(Component& component);
        void Call(void (Component::*method)());

    private:
        std::vector<Component*> _members;
        bool _hasGaps = false;
    };

    static constexpr double LongestDelivery = 0.02;  // seconds

    static void Report(std::string_view who, std::string_view error);
    static std::function<void()> TakeFromInbox();
    static void EmptyInbox();
    void RunStarts();

    std::unique_ptr<Node> _root;
    Node* _kept = nullptr;
    Roster _steps, _frames, _lateFrames;
    std::vector<Ref<Component>> _toStart;
    std::vector<std::unique_ptr<Node>> _deadNodes;
    std::vector<std::unique_ptr<Component>> _deadComponents;
    double _stepDebt = 0;
    std::vector<std::shared_ptr<TaskRun>> _appRuns;

    static inline Loop* _current = nullptr;
    static inline std::mutex _inboxLock;
    static inline std::deque<std::function<void()>> _inbox;
};
