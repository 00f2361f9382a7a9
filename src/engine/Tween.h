#pragma once
// Values that change over some time.
//
//     FadeTo(panel, 0, 0.2f);                           // goes on by itself
//
//     co_await MoveTo(toast, {0, 96}, 0.4f);            // one after the other, in a task
//     co_await Wait(3.5);
//     co_await FadeTo(toast, 0, 1);
//
// A tween belongs to a component and ends when that is switched off. A new one for the same thing (the opacity of the
// same element) takes the place of the old one.

#include "engine/Element.h"

enum class Ease : uint8_t {
    Linear,
    InQuad,
    OutQuad,
    InCubic,
    OutCubic,
    OutSine,
    InOutSine,
    OutBack  // swings beyond its end
};
float Eased(Ease ease, float t);

struct Pace {
    Ease ease = Ease::OutQuad;
    bool realTime = false;  // goes on while the game stands still
};

class Tween {
public:
    bool IsRunning() const { return _id != 0 && !_ended.IsSet(); }
    void Complete() const;  // at once

    // Waits for its end; false when it was stopped before.
    auto operator co_await() const { return _ended.operator co_await(); }

private:
    friend class TweenRunner;
    Completion<bool> _ended;
    uint64_t _id = 0;
};

// Calls `show` in every frame with the way from 0 to 1. `what` is the thing that changes.
Tween Animate(Component& owner, float seconds, std::function<void(float)> show, const Pace& pace = {},
              const void* what = nullptr);
void StopTweens(const void* what);

Tween FadeTo(Element& element, float opacity, float seconds, const Pace& pace = {});
Tween MoveTo(Element& element, Vec2 offset, float seconds, const Pace& pace = {});
Tween ScaleTo(Element& element, Vec2 scale, float seconds, const Pace& pace = {});
// A thing in the world; the position counts in its parent.
Tween MoveTo(Component& owner, Node& node, Vec2 position, float seconds, const Pace& pace = {});
