#pragma once
// Breaks a text into lines of glyphs and draws them. Knows nothing of elements, so that fields, numbers over the world
// and tests can use it as well. Sizes are canvas units.

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Fonts.h"

class Painter;

enum class Align : uint8_t { Left, Centre, Right };

struct TextStyle {
    float size = TextSize::Normal;
    float minSize = 0;  // more than 0: shrinks down to this before anything is cut off
    bool bold = false, markup = false, wraps = true;
    Align align = Align::Left;
    int lines = 0;  // at most so many; 0: as many as it takes
    float letterSpacing = 0;
    bool operator==(const TextStyle&) const = default;
};

// What it is written with.
struct TextInk {
    Colour colour = White;
    Colour lower = Clear;  // visible: the letters' lower half has this colour
    Colour outline = Clear;
    Colour shadow = Clear;  // one pixel below
};

// For a text with markup: a piece of it that has its own colour.
std::string Coloured(std::string_view text, Colour colour);

class TextLayout {
public:
    static constexpr char LiteralBracket = '\x01';  // shown as "<", begins no tag
    static constexpr size_t LongestText = 8000;     // bytes; what a server sends beyond that is not shown

    // True when that is another text or style than before.
    bool Set(std::string_view text, const TextStyle& style);
    const std::string& Plain() const { return _plain; }  // as it reads, without markup

    // What it takes on one line, and within a width.
    float NaturalWidth();
    float NaturalHeight(float width);

    // Breaks the lines for this room, shrinks and cuts off what does not fit. The same room again costs nothing.
    void Break(Vec2 room);
    int LineCount() const { return int(_lines.size()); }
    bool IsCutOff() const { return std::ranges::any_of(_lines, &Line::isCut); }
    float Height() const { return _lines.empty() ? 0 : _lines.back().top + _lines.back().height; }

    // With the room's upper left corner at `corner`, which is in art pixels.
    void Draw(Painter& painter, Vec2 corner, const TextInk& ink) const;

    // In a text of one line: where the nth sign begins, and the sign that begins nearest to a place.
    float WidthBefore(int sign) const;
    int SignAt(float x) const;

private:
    struct Sign {
        char32_t code = 0;
        bool bold = false, coloured = false, tinted = true;
        float relativeSize = 1;
        Colour colour;
        const Sprite* picture = nullptr;  // an inline icon instead of a glyph
        const Glyph* glyph = nullptr;
        Face face;
        float advance = 0;
    };
    struct Line {
        size_t first = 0, end = 0;
        float width = 0, top = 0, height = 0, baseline = 0;
        bool isCut = false;  // ends in "…"
    };

    void Read();
    bool ReadTag(size_t& at, std::vector<Sign>& styles);
    void Add(char32_t code, const Sign& style);
    void Measure(float size);
    void BreakLines(float width, std::vector<Line>& lines) const;
    const std::vector<Line>& LinesWithin(float width);
    void Close(Line& line, size_t end, float top) const;
    bool Fits(Vec2 room) const;
    size_t EndBefore(const Line& line, float width) const;
    void CutOff(Vec2 room);
    float Dots(const Line& line) const;

    TextStyle _style;
    std::string _source, _plain;
    std::vector<Sign> _signs;
    std::vector<Line> _lines;
    Vec2 _room{-1, -1};
    float _size = 0;  // as measured, which is smaller than asked for in a text that shrank
};
