/*
 * Puts a label on a canvas by handing its text and style to a TextLayout, which reads, measures
 * and breaks it. Changes of text, weight or size go through Refresh, while colours are read when
 * drawing and need no new layout. Arrange has to break the lines before Draw can use them.
 */
#include "engine/Text.h"

#include <cmath>

Text::Text(Label label, const TextOptions& options) : _label(std::move(label)), _colour(options.colour) {
    _style = {.size = options.size,
              .minSize = options.minSize,
              .bold = options.bold,
              .markup = options.markup,
              .wraps = options.wraps,
              .align = options.align,
              .lines = options.lines,
              .letterSpacing = options.letterSpacing};
    _ink = {.lower = options.lowerColour.value_or(Clear), .outline = options.outline, .shadow = options.shadow};
    _widthInColumn = Fill;
    _shrinksInRow = true;
    Refresh();
}

void Text::Set(Label label) {
    if (label == _label) return;
    _label = std::move(label);
    Refresh();
}

void Text::SetBold(bool bold) {
    _style.bold = bold;
    Refresh();
}

void Text::SetSize(float size) {
    _style.size = size;
    Refresh();
}

void Text::Refresh() {
    // Set returns false for the same text and style, and then nothing has to be arranged again.
    if (_layout.Set(_label.Resolved(), _style)) MarkPending();
}

Colour Text::GetColour() const { return _colour ? *_colour : TextColour(); }

Vec2 Text::PreferredSize(float width) const {
    // Works on a copy, since measuring puts a shrunk layout back to its full size and forgets its
    // room.
    TextLayout layout = _layout;
    return {layout.NaturalWidth(), layout.NaturalHeight(width)};
}

int Text::LineCount() const {
    Size();
    return _layout.LineCount();
}

bool Text::IsCutOff() const {
    Size();
    return _layout.IsCutOff();
}

float Text::NaturalWidth() { return _layout.NaturalWidth(); }
float Text::NaturalHeight(float width) { return _layout.NaturalHeight(width); }
void Text::Arrange(Vec2 size) { _layout.Break(size); }

void Text::Draw(Painter& painter, const Rect& pixels) {
    // Centres the lines: 30 pixels for 21 of text leave 4 above, floored from 4.5 to stay on whole
    // pixels.
    const float above = std::floor((pixels.height - _layout.Height() / UnitsPerPixel) / 2);
    _ink.colour = GetColour();
    _layout.Draw(painter, {pixels.x, pixels.y + above}, _ink);
}
