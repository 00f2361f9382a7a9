/*
 * Declares an element that holds one number between two ends and changes it by clicks, drags or
 * calls.
 */
#pragma once
// A value that is set by sliding a knob.

#include "engine/Options.h"
#include "engine/Pointer.h"

class Slider : public Element, public PressHandler, public DragHandler {
public:
    explicit Slider(const SliderOptions& options = {});

    float Value() const { return _value; }
    void Set(float value);  // tells onChange when it is another
    void SetSilently(float value);
    void SetRange(float from, float to);
    std::function<void(float)> onChange;

    void OnClick(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
    bool TakesDrag(const Touch& touch) override;

protected:
    float NaturalWidth() override { return 320; }
    float NaturalHeight(float) override { return Pointer::SmallestTarget; }
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    void Follow(const Touch& touch);
    float Allowed(float value) const;

    // After construction _value is written only with what Allowed returned, so a new setter must
    // go through it too. _from may be the larger end.
    float _from, _to, _value = 0;
    bool _whole;
};
