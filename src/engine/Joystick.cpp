/*
 * Turns the drag of one finger into a direction. The first touch claims _finger, Follow computes
 * _value from its place, and Draw puts the knob where _value says. Releasing or disabling frees
 * the finger and centres the knob.
 */
#include "engine/Joystick.h"

#include <cmath>

#include "engine/Painter.h"

constexpr float Reach = 18;  // of the knob's middle, in art pixels

void Joystick::Follow(const Touch& touch) {
    if (!_finger) _finger = touch.id;
    if (touch.id != _finger || _isLetGo || !Reacts()) return;
    const Vec2 way = (FromScreen(touch.position) - Size() / 2) / (Reach * UnitsPerPixel);
    const float length = way.Length();
    // A finger at twice the reach gives length 2 and is divided back to 1; nearer ones keep their
    // strength.
    const Vec2 value = length > 1 ? way / length : way;
    _value = {value.x, -value.y};
}

void Joystick::LetGo() {
    // Set only while a finger is down, so its further moves are ignored until OnRelease.
    _isLetGo = _finger.has_value();
    Reset();
}

void Joystick::OnPress(const Touch& touch) { Follow(touch); }
void Joystick::OnDrag(const Touch& touch) { Follow(touch); }

void Joystick::OnRelease(const Touch& touch) {
    if (touch.id != _finger) return;
    _finger.reset();
    _isLetGo = false;
    Reset();
}

void Joystick::OnDisable() {
    _finger.reset();
    _isLetGo = false;
    Reset();
    Element::OnDisable();
}

void Joystick::Draw(Painter& painter, const Rect& pixels) {
    const Sprite &base = Sprites::Get("ui/joystick/base"), &knob = Sprites::Get("ui/joystick/knob");
    constexpr float BaseOpacity = 0.45f;
    const Vec2 middle = pixels.Centre();
    painter.Draw(base, middle - base.Size() / 2 + base.pivot, White.WithAlpha(BaseOpacity));
    const Vec2 at = middle + Vec2{_value.x, -_value.y} * Reach - knob.Size() / 2;
    painter.Draw(knob, Vec2{std::round(at.x), std::round(at.y)} + knob.pivot);
}
