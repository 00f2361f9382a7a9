/*
 * Runs timed changes from one component that is kept in the loop. Animate hands a function to
 * TweenRunner, which calls it in each frame with the eased way until the time is up, the owner is
 * gone or something stops it. Each tween ends with true when it got to its end and with false when
 * it was stopped. Ended tweens stay in the list until OnFrame erases them, so the other methods
 * can walk it by index while callbacks add to it.
 */
#include "engine/Tween.h"

#include <cmath>
#include <numbers>

#include "engine/Clock.h"
#include "engine/Loop.h"

// The curves lead from 0 to 1, but not all stay between: OutBack reaches about 1.1 near t = 0.58,
// so `show` has to bear values above 1. OutQuad is at 0.75 halfway.
float Eased(Ease ease, float t) {
    constexpr float Pi = std::numbers::pi_v<float>, Swing = 1.70158f;
    const float left = 1 - t;
    switch (ease) {
        case Ease::Linear: return t;
        case Ease::InQuad: return t * t;
        case Ease::OutQuad: return 1 - left * left;
        case Ease::InCubic: return t * t * t;
        case Ease::OutCubic: return 1 - left * left * left;
        case Ease::OutSine: return std::sin(t * Pi / 2);
        case Ease::InOutSine: return (1 - std::cos(t * Pi)) / 2;
        case Ease::OutBack: return 1 - left * left * ((Swing + 1) * left - Swing);
    }
    return t;
}

// Moves all tweens on; lives as long as the program.
class TweenRunner final : public Component {
public:
    static TweenRunner& Get() {
        TweenRunner* there = Loop::Kept().Get<TweenRunner>();
        return there ? *there : Loop::Kept().Add<TweenRunner>();
    }

    Tween Start(Component& owner, float seconds, std::function<void(float)> show, const Pace& pace, const void* what) {
        // A null key would match all tweens that were started without one, so those replace
        // nothing.
        if (what) Stop(what);
        Tween tween;
        // Counts from 1, since an id of 0 marks a tween that was never started.
        tween._id = ++_lastId;
        // Without a duration the end is shown before this returns, and the tween never enters the
        // list. This also keeps MoveOn from dividing by zero.
        if (seconds <= 0) {
            show(1);
            tween._ended.Set(true);
            return tween;
        }
        _running.push_back(std::make_unique<Running>(Running{tween, owner, std::move(show), pace, what, seconds, 0}));
        return tween;
    }

    // Whoever waits for an end may begin others at once; those are not meant.
    void Stop(const void* what) {
        for (size_t i = 0, present = _running.size(); i < present; ++i)
            if (_running[i]->what == what) _running[i]->tween._ended.Set(false);
    }

    void Complete(const Tween& tween) {
        for (size_t i = 0; i < _running.size() && tween.IsRunning(); ++i) {
            // The reference outlasts a `show` that starts another tween: the list may move its
            // pointers, but not what they point to.
            Running& one = *_running[i];
            if (one.tween._id != tween._id) continue;
            const bool isThere(one.owner);
            // No easing is needed here, as the curves end at 1. Without its owner, `show` might
            // write to something that is gone, so the tween counts as stopped.
            if (isThere) one.show(1);
            tween._ended.Set(isThere);
        }
    }

    void OnFrame() override {
        const size_t present = _running.size();  // one that begins meanwhile waits for the next frame
        for (size_t i = 0; i < present; ++i)
            if (_running[i]->tween.IsRunning()) _running[i]->MoveOn();
        std::erase_if(_running, [](auto& one) { return !one->tween.IsRunning(); });
    }

private:
    struct Running {
        Tween tween;
        Ref<Component> owner;
        std::function<void(float)> show;
        Pace pace;
        const void* what;
        float seconds, passed;

        void MoveOn() {
            // Comes before `show`, which may hold a reference into the owner.
            if (!owner || !owner->IsWorking()) return tween._ended.Set(false);
            passed += pace.realTime ? Clock::RealDelta() : Clock::Delta();
            // The cap makes the last step exactly 1, which the comparison below relies on. At
            // 0.016 a frame, 0.2 seconds end in the 13th: 0.208 / 0.2 is cut to 1.
            const float way = std::min(1.0f, passed / seconds);
            const bool isShown = Loop::Guard(owner->node.name, [&] { show(Eased(pace.ease, way)); });
            // A `show` that did not get through Guard ends its tween, instead of being called
            // again in every frame.
            if (way == 1 || !isShown) tween._ended.Set(isShown);
        }
    };

    std::vector<std::unique_ptr<Running>> _running;  // those that ended leave it in the next frame
    uint64_t _lastId = 0;
};

void Tween::Complete() const {
    if (IsRunning()) TweenRunner::Get().Complete(*this);
}

Tween Animate(Component& owner, float seconds, std::function<void(float)> show, const Pace& pace, const void* what) {
    return TweenRunner::Get().Start(owner, seconds, std::move(show), pace, what);
}
void StopTweens(const void* what) { TweenRunner::Get().Stop(what); }

// ---- what is usually moved

template <class T>
static Tween Change(Element& element, T& member, T to, float seconds, const Pace& pace) {
    // Starts from the present value, so a tween that replaces another goes on from where that one
    // was. The member's address is the key, which lets opacity and offset of one element move at
    // the same time.
    return Animate(
        element, seconds, [&member, from = member, to](float way) { member = Lerp(from, to, way); }, pace, &member);
}

Tween FadeTo(Element& element, float opacity, float seconds, const Pace& pace) {
    return Change(element, element.opacity, opacity, seconds, pace);
}
Tween MoveTo(Element& element, Vec2 offset, float seconds, const Pace& pace) {
    return Change(element, element.offset, offset, seconds, pace);
}
Tween ScaleTo(Element& element, Vec2 scale, float seconds, const Pace& pace) {
    return Change(element, element.scale, scale, seconds, pace);
}
Tween MoveTo(Component& owner, Node& node, Vec2 position, float seconds, const Pace& pace) {
    // The node is not the owner and may go sooner, hence the Ref and the test in each call.
    auto show = [node = Ref<Node>(node), from = node.LocalPosition(), position](float way) {
        if (node) node->SetLocalPosition(Lerp(from, position, way));
    };
    return Animate(owner, seconds, std::move(show), pace, &node);
}
