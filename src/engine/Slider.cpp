/*
 * Turns a finger's place on the track into a value, and the value back into the knob's place.
 * Touches go through Follow to Set, which tells onChange only if the allowed value differs from
 * the last. Follow and Draw both keep half a knob free at each end, so the knob's middle meets the
 * finger.
 */
#include "engine/Slider.h"

#include <cmath>

#include "engine/Numbers.h"
#include "engine/Painter.h"

constexpr float HalfKnob = 7;  // in art pixels

Slider::Slider(const SliderOptions& options)
    : onChange(options.onChange), _from(options.from), _to(options.to), _whole(options.whole) {
    _value = Allowed(options.value);
    solid = true;
    _widthInColumn = _widthInRow = Fill;
}

float Slider::Allowed(float value) const {
    // The range may run backwards, such as 10 to 0, but std::clamp needs the smaller end first.
    value = std::clamp(FiniteOr0(value), std::min(_from, _to), std::max(_from, _to));
    return _whole ? float(RoundHalfEven(value)) : value;
}

void Slider::SetSilently(float value) { _value = Allowed(value); }

void Slider::Set(float value) {
    value = Allowed(value);
    if (value == _value) return;
    _value = value;
    Tell(onChange, value);
}

void Slider::SetRange(float from, float to) {
    _from = from;
    _to = to;
    // onChange hears nothing, even when the new range moves the value.
    _value = Allowed(_value);
}

// ---- sliding

void Slider::Follow(const Touch& touch) {
    if (!Reacts()) return;
    const float x = FromScreen(touch.position).x / UnitsPerPixel, length = Size().x / UnitsPerPixel - 2 * HalfKnob;
    // With a length of 100, x = 57 is halfway, so a range of 0 to 10 gives 5.
    Set(Lerp(_from, _to, Clamp01((x - HalfKnob) / std::max(1.0f, length))));
}

void Slider::OnClick(const Touch& touch) { Follow(touch); }
void Slider::OnDrag(const Touch& touch) { Follow(touch); }

// A list that it stands in still scrolls when the finger moves up or down.
bool Slider::TakesDrag(const Touch& touch) {
    const Vec2 way = touch.position - touch.start;
    return std::abs(way.x) >= std::abs(way.y);
}

void Slider::Draw(Painter& painter, const Rect& pixels) {
    const Sprite &track = Sprites::Get("ui/slider/track"), &fill = Sprites::Get("ui/slider/fill"),
                 &knob = Sprites::Get("ui/slider/knob");
    const float middle = std::floor(pixels.y + pixels.height / 2), length = pixels.width - 2 * HalfKnob;
    // Equal ends would divide by zero; the knob then stands at the left.
    const float part = _to == _from ? 0 : (_value - _from) / (_to - _from);
    const float at = pixels.x + HalfKnob + std::round(length * part);
    const Colour tint = IsDrawnReacting() ? White : Colour{170, 170, 170};
    const Rect whole{pixels.x, middle - 4, pixels.width, 8};
    painter.DrawNineSlice(track, whole, tint);
    if (part > 0) painter.DrawNineSlice(fill, {whole.x, whole.y, at - whole.x, 8}, tint);
    painter.Draw(knob, Vec2{at, middle} - knob.Size() / 2 + knob.pivot, tint);
}
