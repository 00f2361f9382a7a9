#pragma once
// A knob under the thumb that says where to go.

#include "engine/Options.h"
#include "engine/Pointer.h"

class Joystick : public Element, public PressHandler, public DragHandler {
public:
    Joystick() { solid = true; }

    Vec2 Value() const { return _value; }  // to the right and up, never longer than 1
    void Reset() { _value = {}; }          // until the finger moves again
    void LetGo();                          // until the finger comes anew

    void OnDisable() override;
    void OnPress(const Touch& touch) override;
    void OnRelease(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
    void OnDragEnd(const Touch& touch) override { OnRelease(touch); }  // a refused press drags all the same
    bool TakesDrag(const Touch& touch) override { return !_finger || touch.id == _finger; }
    float DragThreshold() const override { return 0; }

protected:
    float NaturalWidth() override { return 256; }
    float NaturalHeight(float) override { return 256; }
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    void Follow(const Touch& touch);

    Vec2 _value;
    std::optional<int64_t> _finger;  // the first on it: others only rest there
    bool _isLetGo = false;
};
