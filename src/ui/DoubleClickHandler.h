#pragma once
// Tells one press from two on whatever it is added to. The first press counts at once, for waiting to see whether a
// second one follows would feel slow.
//
//     cell.node.Add<DoubleClickHandler>().SetCallbacks([this] { Choose(); }, [this] { ChooseAndClose(); });

#include <functional>

#include "engine/Clock.h"
#include "engine/Node.h"
#include "engine/Pointer.h"

class DoubleClickHandler : public Component, public PressHandler {
public:
    static constexpr double Threshold = 0.35;  // seconds from one press to the next

    void SetCallbacks(std::function<void()> onSingleClick, std::function<void()> onDoubleClick,
                      double threshold = Threshold) {
        _onSingleClick = std::move(onSingleClick);
        _onDoubleClick = std::move(onDoubleClick);
        _threshold = threshold;
        _lastClickTime = Never;
    }
    void SetCallback(std::function<void()> onDoubleClick, double threshold = Threshold) {
        SetCallbacks({}, std::move(onDoubleClick), threshold);
    }

    void OnClick(const Touch&) override {
        const double now = Clock::RealTime();
        const bool isDouble = now - _lastClickTime <= _threshold;
        _lastClickTime = isDouble ? Never : now;
        if (const auto call = isDouble ? _onDoubleClick : _onSingleClick) call();
    }

    // ---- used nowhere else

    void ClearCallback() { SetCallbacks({}, {}, _threshold); }

private:
    static constexpr double Never = -1e9;

    std::function<void()> _onSingleClick, _onDoubleClick;
    double _threshold = Threshold, _lastClickTime = Never;
};
