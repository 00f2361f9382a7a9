/*
 * Turns a text into signs (glyphs or inline icons), breaks them into lines for a room and draws
 * them. Set reads the source into _signs, Measure gives them faces and advances at one size, and
 * BreakLines groups them into lines that hold indices into _signs. Break keeps its lines in
 * _lines, shrinking and cutting what does not fit, while the natural sizes use a separate list.
 * Set leaves the former lines in place, so Break has to come between Set and Draw.
 */
#include "engine/TextLayout.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/Painter.h"
#include "engine/Utf8.h"

constexpr float Overhang = 8;  // marks and tails may stand out of the room a little

static bool IsVisible(Colour colour) { return colour.a > 0; }

std::string Coloured(std::string_view text, Colour colour) {
    // The tag has 15 characters, so 16 hold it with its closing zero. Alpha is left out.
    std::array<char, 16> tag;
    std::snprintf(tag.data(), tag.size(), "<color=#%02X%02X%02X>", colour.r, colour.g, colour.b);
    return std::string(tag.data()).append(text) + "</color>";
}

bool TextLayout::Set(std::string_view text, const TextStyle& style) {
    text = text.substr(0, LongestText);
    if (text == _source && style == _style) return false;
    _source = Utf8::Composed(text);
    _style = style;
    Read();
    // The signs are new and have no faces yet; without this, Measure would return early for an
    // unchanged size.
    _size = 0;
    Measure(style.size);
    return true;
}

// ---- reading

void TextLayout::Read() {
    _signs.clear();
    _plain.clear();
    // A stack of styles. The first is the text's own and is never popped, so back() is valid
    // throughout.
    std::vector<Sign> styles{{.bold = _style.bold}};
    bool plain = !_style.markup;
    for (size_t at = 0; at < _source.size();) {
        constexpr std::string_view NoParse = "<noparse>", NoParseEnd = "</noparse>";
        const std::string_view rest = std::string_view(_source).substr(at);
        // While plain, just the end tag counts. Without markup neither does, and plain stays true
        // to the end.
        if (_style.markup && rest.starts_with(plain ? NoParseEnd : NoParse)) {
            at += (plain ? NoParseEnd : NoParse).size();
            plain = !plain;
            continue;
        }
        // ReadTag moves `at` on when it takes the tag. Otherwise the bracket goes on to Add as a
        // letter.
        if (!plain && rest.front() == '<' && ReadTag(at, styles)) continue;
        Add(Utf8::Next(_source, at), styles.back());
    }
}

// Joiners, directions, and what only gives an emoji its skin or its kind.
static bool IsUnseen(char32_t code) {
    const auto isWithin = [=](char32_t first, char32_t last) { return code >= first && code <= last; };
    return (code < ' ' && code != '\n') || code == 0xfeff || isWithin(0x200b, 0x200f) || isWithin(0x2060, 0x206f) ||
           isWithin(0xfe00, 0xfe0f) || isWithin(0x1f3fb, 0x1f3ff);
}

void TextLayout::Add(char32_t code, const Sign& style) {
    // This and the tab come before IsUnseen, which would drop both as control characters. Tags are
    // read from the source, so a bracket made here can begin none.
    if (code == char32_t(LiteralBracket)) code = '<';
    if (code == '\t') code = ' ';
    if (IsUnseen(code)) return;
    Sign sign = style;
    sign.code = code;
    _signs.push_back(sign);
    Utf8::Append(_plain, code);
}

// The value of `name=value` or `name="value"` in a tag; empty when it has none.
static std::string_view Attribute(std::string_view tag, std::string_view name) {
    const size_t found = tag.find(name);
    if (found == std::string_view::npos) return {};
    std::string_view value = tag.substr(found + name.size());
    // Without a closing quote, find gives npos and substr takes the rest of the tag.
    if (value.starts_with('"')) return value.substr(1, value.find('"', 1) - 1);
    return value.substr(0, value.find(' '));
}

// Takes a tag that it knows; everything else is text.
bool TextLayout::ReadTag(size_t& at, std::vector<Sign>& styles) {
    const size_t end = _source.find('>', at);
    if (end == std::string::npos) return false;
    const std::string_view tag = std::string_view(_source).substr(at + 1, end - at - 1);
    Sign style = styles.back();
    if (tag == "/b" || tag == "/color" || tag == "/size") {
        // An end tag closes the latest open one, whatever its name: with b and then color open, /b
        // ends the colour and leaves the bold. With nothing open it is swallowed.
        if (styles.size() > 1) styles.pop_back();
    } else if (tag == "b") {
        style.bold = true;
        styles.push_back(style);
    } else if (const std::string_view colour = Attribute(tag, "color=#"); tag.starts_with("color=#")) {
        uint32_t rgb = 0;
        // Six digits are read and more are ignored, so ff8800cc gives ff8800. Fewer digits, or one
        // that is not hexadecimal, leave the tag as text.
        const auto digits = colour.substr(0, 6);
        const auto [stop, error] = std::from_chars(digits.data(), digits.data() + digits.size(), rgb, 16);
        if (error != std::errc() || digits.size() != 6 || stop != digits.data() + 6) return false;
        style.colour = Colour::Hex(rgb);
        style.coloured = true;
        styles.push_back(style);
    } else if (tag.starts_with("size=")) {
        int percent = 0;
        const std::string_view value = Attribute(tag, "size=");
        const auto [stop, error] = std::from_chars(value.data(), value.data() + value.size(), percent);
        if (error != std::errc() || std::string_view(stop, size_t(value.end() - stop)) != "%") return false;
        // Relative to the text's own size, not to an enclosing tag: 50% within 200% gives 0.5. A
        // value of 10% is raised to 0.25.
        style.relativeSize = std::clamp(float(percent) / 100, 0.25f, 4.0f);
        styles.push_back(style);
    } else if (tag.starts_with("sprite ")) {
        style.picture = Sprites::Find("Icons/Inline/" + std::string(Attribute(tag, "name=")));
        style.tinted = Attribute(tag, "tint=") == "1";
        // An unknown sprite shows nothing, yet its tag is taken. A known one goes straight into
        // _signs and so does not appear in _plain.
        if (style.picture) {
            // The object replacement character. It lies above FirstIdeograph, which lets a line
            // break after an icon.
            style.code = 0xfffc;
            _signs.push_back(style);
        }
    } else {
        return false;
    }
    at = end + 1;
    return true;
}

// ---- measuring and breaking

void TextLayout::Measure(float size) {
    if (size == _size) return;
    _size = size;
    // Lines broken so far rest on other advances, so Break must not take the same room for done.
    _room = {-1, -1};
    for (Sign& sign : _signs) {
        sign.face = Face::Of(size * sign.relativeSize, sign.bold);
        if (sign.picture) {
            sign.advance = float(sign.picture->width + 2) * sign.face.unit;
        } else {
            sign.glyph = &Fonts::Find(sign.face, sign.code);
            sign.advance = sign.code == '\n' ? 0 : sign.glyph->Advance(sign.face) + _style.letterSpacing;
        }
    }
}

void TextLayout::Close(Line& line, size_t end, float top) const {
    // The line keeps its trailing spaces, but they add nothing to its width.
    line.end = end;
    while (end > line.first && _signs[end - 1].code == ' ') --end;
    float width = 0;
    const Face plain = Face::Of(_size, _style.bold);
    // An empty line has no sign to take its height from and gets that of the text's own face.
    line.height = line.first == line.end ? plain.LineHeight() : 0;
    for (size_t i = line.first; i < line.end; ++i) {
        if (i < end) width += _signs[i].advance;
        line.height = std::max(line.height, _signs[i].face.LineHeight());
        line.baseline = std::max(line.baseline, _signs[i].face.Baseline());
    }
    // Every letter ends with a free column, the last one's does not count.
    line.width = std::max(0.0f, width - plain.unit);
    line.top = top;
}

static bool MayBreakAfter(char32_t code) {
    constexpr char32_t FirstIdeograph = 0x2e80;
    return code == ' ' || code == '-' || code >= FirstIdeograph;
}

// No line begins with a comma, which would otherwise part from the icon before it.
static bool MayBegin(char32_t code) { return std::u32string_view(U",.;:!?)…").find(code) == std::u32string_view::npos; }

void TextLayout::BreakLines(float width, std::vector<Line>& lines) const {
    lines.clear();
    Line line;
    float x = 0, top = 0;
    size_t lastBreak = 0;
    // Ends the line and starts the next. While lastBreak equals line.first, the new line has no
    // place to break yet.
    auto close = [&](size_t end, size_t next) {
        Close(line, end, top);
        top += line.height;
        lines.push_back(line);
        line = {.first = next, .end = next};
        lastBreak = next;
        x = 0;
    };
    for (size_t i = 0; i < _signs.size(); ++i) {
        const Sign& sign = _signs[i];
        if (sign.code == '\n') {
            close(i, i + 1);
            continue;
        }
        // The free column after the last letter may stand out, and a space forces no break. With
        // advances of 6 and a unit of 1, a width of 17 holds three letters: 18 - 1 = 17.
        const bool isTooLong = x + sign.advance - sign.face.unit > width && sign.code != ' ';
        // A width of 0 sets no limit. The last condition leaves a sign that is too wide alone on
        // its line, where breaking before it would add an empty one.
        if (_style.wraps && width > 0 && isTooLong && i > line.first) {
            // Without a place to break in this line, the word is split before the present sign.
            const size_t end = lastBreak > line.first ? lastBreak : i;
            close(end, end);
            // The signs between the break and this one have moved to the new line, so their
            // advances count there.
            for (size_t j = end; j < i; ++j) x += _signs[j].advance;
        }
        x += sign.advance;
        const bool endsText = i + 1 == _signs.size();
        if (MayBreakAfter(sign.code) && (endsText || MayBegin(_signs[i + 1].code))) lastBreak = i + 1;
    }
    // A newline at the very end adds no empty line, but an empty text gets one. So `lines` is
    // never empty, and NaturalHeight can index it.
    if (line.first < _signs.size() || lines.empty()) close(_signs.size(), _signs.size());
}

// As it would be broken if there were room for all of it.
const std::vector<TextLayout::Line>& TextLayout::LinesWithin(float width) {
    // Shared by all layouts: a result holds until the next call, whichever layout makes it.
    static std::vector<Line> lines;  // used again, so that measuring takes no memory
    Measure(_style.size);
    BreakLines(width, lines);
    return lines;
}

float TextLayout::NaturalWidth() {
    float widest = 0;
    for (const Line& line : LinesWithin(0)) widest = std::max(widest, line.width);
    return widest;
}

float TextLayout::NaturalHeight(float width) {
    const std::vector<Line>& lines = LinesWithin(width);
    const size_t count = _style.lines > 0 ? std::min(lines.size(), size_t(_style.lines)) : lines.size();
    return lines[count - 1].top + lines[count - 1].height;
}

bool TextLayout::Fits(Vec2 room) const {
    if (_style.lines > 0 && LineCount() > _style.lines) return false;
    if (room.y > 0 && Height() > room.y + Overhang) return false;
    // The width is checked too, since a single wide sign or a text that does not wrap can stand
    // out.
    return room.x <= 0 || std::all_of(_lines.begin(), _lines.end(), [&](auto& l) { return l.width <= room.x; });
}

void TextLayout::Break(Vec2 room) {
    if (room == _room && _size > 0) return;
    Measure(_style.size);
    BreakLines(room.x, _lines);
    // Walks the list from its end, so it has to rise for the largest fitting size to win. If it
    // were 16, 24, 32, a text of 32 with a minSize of 16 would try 24, then 16. When none fits,
    // the last one tried stays and is cut off.
    for (size_t i = std::size(TextSize::All); i-- > 0 && _style.minSize > 0 && !Fits(room);) {
        const float size = TextSize::All[i];
        if (size >= _style.size || size < _style.minSize) continue;
        Measure(size);
        BreakLines(room.x, _lines);
    }
    if (!Fits(room)) CutOff(room);
    // Set last, because Measure resets it.
    _room = room;
}

float TextLayout::Dots(const Line& line) const {
    const Face face = line.first < _signs.size() ? _signs[line.first].face : Face::Of(_size, _style.bold);
    return Fonts::Find(face, U'…').Advance(face);
}

// Where to cut a line so that it is no wider than that. One sign always stays.
size_t TextLayout::EndBefore(const Line& line, float width) const {
    // Starts a unit below zero, as Close leaves the last free column out of the width as well.
    float x = -Face::Of(_size, _style.bold).unit;
    for (size_t i = line.first; i < line.end; ++i) {
        x += _signs[i].advance;
        if (x > width && _signs[i].code != ' ') return std::max(i, line.first + 1);
    }
    return line.end;
}

void TextLayout::CutOff(Vec2 room) {
    size_t most = _style.lines > 0 ? size_t(_style.lines) : _lines.size();
    while (most > 1 && most <= _lines.size() && room.y > 0 &&
           _lines[most - 1].top + _lines[most - 1].height > room.y + Overhang)
        --most;
    // When lines were dropped, the last one left gets dots even if it is narrow enough.
    const bool hasMore = most < _lines.size();
    if (hasMore) _lines.resize(most);
    for (Line& line : _lines) {
        const bool isLast = &line == &_lines.back();
        if (room.x <= 0 || (line.width <= room.x && !(isLast && hasMore))) continue;
        // Leaves space for the dots: a room of 100 with dots of 12 cuts at 88. Close counts the
        // width anew, and the dots are added to it below so that Draw aligns the line with them.
        Close(line, EndBefore(line, room.x - Dots(line)), line.top);
        while (line.end > line.first && _signs[line.end - 1].code == ' ') --line.end;
        line.width += Dots(line);
        line.isCut = true;
    }
}

// ---- drawing

void TextLayout::Draw(Painter& painter, Vec2 corner, const TextInk& ink) const {
    // Calls back with each glyph's pen position in art pixels. Lines begin on whole pixels, or letters would blur.
    auto each = [&](auto&& draw) {
        for (const Line& line : _lines) {
            // A line wider than the room has 0 and begins at the left edge, whatever its
            // alignment.
            const float free = std::max(0.0f, _room.x - line.width);
            float x = _style.align == Align::Left ? 0 : _style.align == Align::Centre ? free / 2 : free;
            x = std::floor(x / UnitsPerPixel) * UnitsPerPixel;
            const float y = line.top + line.baseline;
            for (size_t i = line.first; i < line.end; ++i) {
                draw(_signs[i], corner + Vec2{x, y} / UnitsPerPixel);
                x += _signs[i].advance;
            }
            if (!line.isCut) continue;
            // The dots take face and colour from the last sign. If that is an icon, its picture
            // has to go, or it would be drawn a second time.
            Sign dots = line.end > line.first ? _signs[line.end - 1] : Sign{.face = Face::Of(_size, _style.bold)};
            dots.picture = nullptr;
            dots.glyph = &Fonts::Find(dots.face, U'…');
            draw(dots, corner + Vec2{x, y} / UnitsPerPixel);
        }
    };
    auto put = [&](const Sprite* picture, const Sign& sign, Vec2 at, Colour tint) {
        if (!picture) return;
        const float size = sign.face.unit / UnitsPerPixel * (sign.glyph ? sign.glyph->Grain() : 1);
        if (size == 1)
            painter.Draw(*picture, at, tint);
        else
            painter.Draw(*picture, Transform{size, 0, at.x, 0, size, at.y}, tint);
    };
    // Outline, shadow and fill are separate passes over the whole text, so that no letter's
    // outline covers its neighbour's fill. Icons have no glyph and are left out of the first two.
    if (IsVisible(ink.outline))
        each([&](const Sign& sign, Vec2 at) {
            if (sign.glyph) put(sign.glyph->Outline(), sign, at, ink.outline);
        });
    if (IsVisible(ink.shadow))
        each([&](const Sign& sign, Vec2 at) {
            const float below = sign.face.unit / UnitsPerPixel;
            if (sign.glyph) put(sign.glyph->Fill(), sign, at + Vec2{0, below}, ink.shadow);
        });
    each([&](const Sign& sign, Vec2 at) {
        const Colour own = sign.coloured ? sign.colour : ink.colour;
        if (sign.picture) {
            // Inline icons stand on the line.
            const float size = sign.face.unit / UnitsPerPixel;
            // At size 1, a sprite 16 high with its pivot at {8, 8} is drawn at {8, -8} from the
            // pen.
            const Vec2 pivot = Vec2{0, float(sign.picture->height)} - sign.picture->pivot;
            put(sign.picture, sign, at - pivot * size, sign.tinted ? own : White);
        } else if (IsVisible(ink.lower) && !sign.coloured) {
            // Both colours go into Fill, hence White as the tint. Signs with a colour of their own
            // keep it undivided.
            put(sign.glyph->Fill(ink.colour, ink.lower), sign, at, White);
        } else {
            put(sign.glyph->Fill(), sign, at, own);
        }
    });
}

// ---- one line, for fields

float TextLayout::WidthBefore(int sign) const {
    float x = 0;
    for (size_t i = 0; i < _signs.size() && int(i) < sign; ++i) x += _signs[i].advance;
    return x;
}

int TextLayout::SignAt(float x) const {
    float left = 0;
    for (size_t i = 0; i < _signs.size(); ++i) {
        // The middle of a sign decides: with two advances of 10, a place at 4 gives 0, 6 and 14
        // give 1, and 16 gives 2.
        if (x < left + _signs[i].advance / 2) return int(i);
        left += _signs[i].advance;
    }
    return int(_signs.size());
}
