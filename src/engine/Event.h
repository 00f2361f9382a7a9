#pragma once
// Events: one raises, many listen. A raise calls the subscribers present at its start, in order, and skips
// any that ended meanwhile. An error in one stands in the log, the others hear all the same. Components listen with
// Component::Listen, which also ends the listening.

#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/Log.h"

// One subscriber, whatever its event's arguments are.
class Listener {
public:
    Listener() { ++_living; }
    virtual ~Listener() { End(); }
    Listener(const Listener&) = delete;

    void End() {
        if (!_ended) --_living;
        _ended = true;
    }
    bool HasEnded() const { return _ended; }

    // Listeners that nobody has ended: none may be left when the program closes.
    static int Living() { return _living; }

private:
    bool _ended = false;
    static inline int _living = 0;
};

template <class... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;

    constexpr Event() = default;
    ~Event() {
        for (auto& entry : _entries) entry->End();
    }
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    std::shared_ptr<Listener> Subscribe(Handler handler) {
        RemoveEnded();
        _entries.push_back(std::make_shared<Entry>(std::move(handler)));
        return _entries.back();
    }

    void operator()(Args... args) {
        if (_entries.empty()) return;
        const size_t present = _entries.size();
        ++_raising;
        const Lowering lowered{_raising};
        for (size_t i = 0; i < present; ++i) {
            const std::shared_ptr<Entry> entry = _entries[i];
            if (entry->HasEnded()) continue;
            try {
                entry->handler(args...);
            } catch (const std::exception& error) {
                Log::Error(std::string("[Event] a listener failed: ") + error.what());
            }
        }
    }

    bool HasListeners() const {
        for (auto& entry : _entries)
            if (!entry->HasEnded()) return true;
        return false;
    }

    // ---- used nowhere else

    // In place of all who listen so far.
    std::shared_ptr<Listener> Replace(Handler handler) {
        for (auto& entry : _entries) entry->End();
        return Subscribe(std::move(handler));
    }

private:
    struct Entry final : Listener {
        explicit Entry(Handler h) : handler(std::move(h)) {}
        Handler handler;
    };
    struct Lowering {
        int& depth;
        ~Lowering() { --depth; }
    };

    void RemoveEnded() {
        if (_raising == 0) std::erase_if(_entries, [](auto& entry) { return entry->HasEnded(); });
    }

    std::vector<std::shared_ptr<Entry>> _entries;
    int _raising = 0;
};
