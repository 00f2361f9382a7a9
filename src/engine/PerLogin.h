#pragma once
// State that outlives panels and scenes, but not its reason to be.
//
//     static inline PerLogin<std::map<std::string, PlayerObject>> _players;   // cleared with each login
//     static inline PerRun<std::vector<Sprite*>> _cache;                      // cleared before the renderer goes
//
// Used like a pointer; the content is made on first use.

#include <functional>
#include <optional>
#include <utility>
#include <vector>

// The list of what has been made, so that all of it can be cleared at once.
class ClearedTogether {
public:
    void Add(std::function<void()> clear) { _clears.push_back(std::move(clear)); }
    void ClearAll() {
        for (auto& clear : std::exchange(_clears, {})) clear();
    }

private:
    std::vector<std::function<void()>> _clears;
};

template <class T, ClearedTogether& Group>
class Held {
public:
    constexpr Held() = default;
    Held(const Held&) = delete;
    Held& operator=(const Held&) = delete;

    T& operator*() {
        if (!_value) {
            _value.emplace();
            Group.Add([this] { _value.reset(); });
        }
        return *_value;
    }
    T* operator->() { return &**this; }

private:
    std::optional<T> _value;
};

inline ClearedTogether loginState;  // cleared whenever a login begins or ends
inline ClearedTogether runState;    // cleared when the program ends, before pictures and the window go

template <class T>
using PerLogin = Held<T, loginState>;
template <class T>
using PerRun = Held<T, runState>;
