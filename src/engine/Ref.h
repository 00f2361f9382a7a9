#pragma once
// Ref<T>: a reference that reads as null once its object is gone, and never keeps it alive.

#include <cstdint>
#include <vector>

// Whatever a Ref can point at. Each living object holds a numbered place; when it goes, the place's
// generation moves on and every Ref that remembers the old one reads as null.
class Tracked {
public:
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;

protected:
    Tracked() {
        if (_free.empty()) {
            _place = uint32_t(_generations.size());
            _generations.push_back(1);
        } else {
            _place = _free.back();
            _free.pop_back();
        }
    }
    ~Tracked() {
        Forget();
        _free.push_back(_place);
    }
    // From here on every Ref to this object reads as null, though its memory still stands.
    void Forget() {
        if (!_forgotten) ++_generations[_place];
        _forgotten = true;
    }

private:
    template <class T>
    friend class Ref;

    uint32_t _place = 0;
    bool _forgotten = false;
    static inline std::vector<uint32_t> _generations;
    static inline std::vector<uint32_t> _free;
};

template <class T>
class Ref {
public:
    constexpr Ref() = default;
    constexpr Ref(std::nullptr_t) {}
    Ref(T* object) : _object(object) {
        if (!object) return;
        const Tracked& tracked = *object;
        _place = tracked._place;
        _generation = tracked._forgotten ? 0 : Tracked::_generations[_place];
    }
    Ref(T& object) : Ref(&object) {}
    template <class U>
    requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return _object && Tracked::_generations[_place] == _generation ? _object : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    bool operator==(const T* other) const { return Get() == other; }

private:
    T* _object = nullptr;
    uint32_t _place = 0;
    uint32_t _generation = 0;
};
