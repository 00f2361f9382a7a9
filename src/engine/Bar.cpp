/*
 * Draws a box with a fill whose width follows `value`, and makes its label's text only once there
 * is something to write.
 */
#include "engine/Bar.h"

#include <cmath>

#include "engine/Painter.h"
#include "engine/Palette.h"
#include "engine/Text.h"

Bar::Bar(const BarOptions& options)
    : Box(Flow::Layers, {.frame = options.frame, .padding = Insets{}, .align = Align::Centre}),
      value(options.value),
      _fill(&Sprites::Get(options.fill)),
      _label(options.label) {
    _widthInRow = Fill;
}

void Bar::OnCreate() { SetLabel(_label); }

void Bar::SetLabel(Label label) {
    // An empty label makes no text, but one that already exists is still set, so that it can be
    // cleared.
    if (!_text && label.IsEmpty()) return;
    if (!_text) _text = Text({.align = Align::Centre, .lines = 1, .outline = Palette::Ink});
    _text->Set(std::move(label));
}

void Bar::Draw(Painter& painter, const Rect& pixels) {
    Box::Draw(painter, pixels);
    const Rect inside = pixels.Grown(-1);
    // Something that is left always shows.
    const float width = value > 0 ? std::max(1.0f, std::round(inside.width * Clamp01(value))) : 0;
    if (width > 0) painter.DrawNineSlice(*_fill, {inside.x, inside.y, width, inside.height});
}
