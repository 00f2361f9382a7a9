#pragma once
// Passes things from one thread to another without a lock. One writes, one reads; neither ever waits.

#include <algorithm>
#include <array>
#include <atomic>
#include <span>

template <class T, size_t Capacity>  // a power of two
class VoiceRing {
public:
    size_t Size() const { return _written.load(std::memory_order_acquire) - _read.load(std::memory_order_acquire); }

    // All or nothing: false when there is no room.
    bool Write(std::span<const T> items) {
        const size_t at = _written.load(std::memory_order_relaxed);
        if (Capacity - Size() < items.size()) return false;
        for (size_t i = 0; i < items.size(); ++i) _items[(at + i) % Capacity] = items[i];
        _written.store(at + items.size(), std::memory_order_release);
        return true;
    }

    // The oldest, as many as there are and fit. Returns how many.
    size_t Read(std::span<T> items) {
        const size_t at = _read.load(std::memory_order_relaxed);
        const size_t count = std::min(Size(), items.size());
        for (size_t i = 0; i < count; ++i) items[i] = _items[(at + i) % Capacity];
        _read.store(at + count, std::memory_order_release);
        return count;
    }
    void Skip(size_t count) { _read.store(_read.load(std::memory_order_relaxed) + count, std::memory_order_release); }

private:
    std::array<T, Capacity> _items{};
    std::atomic<size_t> _written = 0, _read = 0;
};
