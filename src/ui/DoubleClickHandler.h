#pragma once
// Tells one press from two on whatever it is added to. The first press counts at once, for waiting to see whether a
// second one follows would feel slow.
//
//     cell.node.Add<DoubleClickHandler>().SetCallbacks([this] { Choose(); }, [this] { ChooseAndClose(); });

#include <functional>

#include "engine/Node.h"
#include "engine/Pointer.h"

class DoubleClickHandler : public Component, public PressHandler {
public:
    void SetCallbacks(std::function<void()> onSingleClick, std::function<void()> onDoubleClick) {
        _onSingleClick = std::move(onSingleClick);
        _onDoubleClick = std::move(onDoubleClick);
    }

    void OnClick(const Touch& touch) override {
        const auto call = touch.clicks % 2 == 0 ? _onDoubleClick : _onSingleClick;
        if (call) call();
    }

private:
    std::function<void()> _onSingleClick, _onDoubleClick;
};
