/*
 * Turns signs into one-bit drawings and these into sprites. Find reads, composes or borrows a
 * sign's drawing once and keeps it; Fill and Outline make its pictures later, when somebody asks.
 * Making them draws on a time budget that BeginFrame renews, so a picture can be null in one frame
 * and there in a later one. Drawings last until Unload, but pictures are dropped whenever their
 * cells are full. Load has to run before Find, which also remembers signs it got nothing for.
 */
#include "engine/Fonts.h"

#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <unordered_map>

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Pages.h"
#include "engine/Picture.h"

namespace {

constexpr double SecondsForPictures = 0.02;  // in a frame, spent on making alone; a full page takes a quarter of it

struct OpenFonts {
    TTF_Font *text = nullptr, *heading = nullptr;
    TTF_Font *fallback = nullptr, *emoji = nullptr;
    std::unordered_map<uint32_t, std::unique_ptr<Glyph>> glyphs;
} fonts;

TTF_Font* Open(const std::string& file, int size) {
    TTF_Font* font = TTF_OpenFont(file.c_str(), size);
    if (!font) {
        Log::Error("[Fonts] cannot read " + file);
        return nullptr;
    }
    TTF_SetFontHinting(font, TTF_HINTING_MONO);
    TTF_SetFontKerning(font, 0);
    return font;
}

struct Letter {
    GlyphBits bits;
    int advance = 0;
};

// A part of the drawing, or more than all of it: beyond its edges nothing is set.
GlyphBits Part(const GlyphBits& glyph, int left, int top, int width, int height) {
    // The offsets move with the cut, so the drawing stays where it was relative to the pen. Two
    // columns and rows added on each side give `left` - 2 and `top` + 2.
    GlyphBits part{width, height, glyph.left + left, glyph.top - top, {}};
    for (int y = top; y < top + height; ++y)
        for (int x = left; x < left + width; ++x) part.bits.push_back(glyph.At(x, y));
    return part;
}

// The bounding box of what is set.
void Trim(GlyphBits& glyph) {
    // The edges start the wrong way round, so a drawing with nothing set ends with width and
    // height 0.
    int left = glyph.width, top = glyph.height, right = 0, bottom = 0;
    for (int y = 0; y < glyph.height; ++y)
        for (int x = 0; x < glyph.width; ++x)
            if (glyph.At(x, y)) {
                left = std::min(left, x), right = std::max(right, x + 1);
                top = std::min(top, y), bottom = y + 1;
            }
    glyph = Part(glyph, left, top, std::max(0, right - left), std::max(0, bottom - top));
}

Letter Read(TTF_Font* font, char32_t sign) {
    Letter letter;
    int left = 0, right = 0, bottom = 0, top = 0;
    // A sign without metrics comes back empty and without advance; if only the drawing fails, the
    // advance still holds.
    if (TTF_GlyphMetrics32(font, sign, &left, &right, &bottom, &top, &letter.advance) != 0) return letter;
    SDL_Surface* drawn = TTF_RenderGlyph32_Solid(font, sign, {255, 255, 255, 255});
    if (!drawn) return letter;
    GlyphBits& bits = letter.bits;
    bits.width = drawn->w, bits.height = drawn->h;
    for (int y = 0; y < drawn->h; ++y) {
        // Rows lie `pitch` bytes apart, which may be more than the width.
        const auto* row = static_cast<const uint8_t*>(drawn->pixels) + y * drawn->pitch;
        for (int x = 0; x < drawn->w; ++x) bits.bits.push_back(row[x] != 0);
    }
    SDL_FreeSurface(drawn);
    // Trimming shifts `left` and `top`, so the font's own values, which are those of the bare
    // shape, are set after it.
    Trim(bits);
    bits.left = left;
    bits.top = top;
    return letter;
}

// ---- signs that the faces lack, made of their own letters

void Set(GlyphBits& glyph, int x, int y) { glyph.bits[size_t(y * glyph.width + x)] = 1; }

// 0 also tells Has and Find that the sign cannot be composed.
char32_t LetterWithin(char32_t sign) {
    switch (sign) {
        case U'₫': return U'đ';
        case U'฿': return U'B';
        case U'₱': return U'P';
        default: return 0;
    }
}

Letter Compose(TTF_Font* font, char32_t sign) {
    constexpr int Room = 2;
    Letter letter = Read(font, LetterWithin(sign));
    GlyphBits& bits = letter.bits;
    const int width = bits.width, height = bits.height, middle = width / 2;
    // The strokes below lie outside the letter, and Set checks no bounds, so there must be room
    // first. What stays empty is trimmed at the end.
    bits = Part(bits, -Room, -Room, width + 2 * Room, height + 2 * Room);
    if (sign == U'₫') {
        // The letter's last row is Room + height - 1, so one row stays free above the bar.
        for (int x = 0; x < width; ++x) Set(bits, Room + x, Room + height + 1);
    } else if (sign == U'฿') {
        Set(bits, Room + middle, Room - 1);
        Set(bits, Room + middle, Room + height);
    } else {
        for (const int row : {1, 3}) {
            Set(bits, Room - 1, Room + row);
            Set(bits, Room + width, Room + row);
        }
        // The bars stick out one pixel on each side. The added room took 2 from `left` and
        // trimming gives back 1, so this restores the letter's own value, and the advance grows by
        // both pixels.
        ++bits.left;
        letter.advance += 2;
    }
    Trim(bits);
    return letter;
}

// Three dots that stand on the line. Struck twice, they would run together.
Letter Ellipsis(bool isBold) {
    if (!isBold) return {{5, 1, 0, 1, {1, 0, 1, 0, 1}}, 6};
    return {{8, 2, 0, 2, {1, 1, 0, 1, 1, 0, 1, 1, 1, 1, 0, 1, 1, 0, 1, 1}}, 9};
}

// ---- bold

constexpr int BodyHeight = 7;  // of a letter without its marks, which may run together

int StrokesIn(const GlyphBits& bits) {
    int strokes = 0;
    // Counts where a run begins in each row: 1 0 1 has two strokes, and struck twice, as 1 1 1 1,
    // only one. A fall in the count thus shows strokes that ran together. With a top of 9 the
    // first two rows are skipped.
    for (int y = std::max(0, bits.top - BodyHeight); y < bits.height; ++y)
        for (int x = 0; x < bits.width; ++x) strokes += bits.At(x, y) && !bits.At(x - 1, y);
    return strokes;
}

// Each column of the letter fills one to three of a letter that is `more` columns wider.
template <class ColumnsOf>
GlyphBits Thickened(const GlyphBits& bits, int more, ColumnsOf columnsOf) {
    // Both columns named by `columnsOf` are filled, and the last must stay below the new width, as
    // Set would write past the row. `left` stays, so the letter grows to the right.
    GlyphBits bold{bits.width + more, bits.height, bits.left, bits.top, {}};
    bold.bits.resize(size_t(bold.width * bold.height));
    for (int x = 0; x < bits.width; ++x) {
        const auto [first, last] = columnsOf(x);
        for (int y = 0; y < bits.height; ++y)
            for (int column = first; bits.At(x, y) && column <= last; ++column) Set(bold, column, y);
    }
    return bold;
}

GlyphBits StruckTwice(const GlyphBits& bits) {
    return Thickened(bits, 1, [](int x) { return std::pair(x, x + 1); });
}

// Both halves move a pixel apart, so that what is narrow between them stays open: A, V, Y.
GlyphBits StruckApart(const GlyphBits& bits) {
    const int middle = bits.width / 2;
    const bool hasMiddle = bits.width % 2 == 1;
    // Of five columns, 0 and 1 fill 0 to 2, the middle one fills 2 to 4, and 3 and 4 fill 4 to 6.
    return Thickened(bits, 2, [=](int x) {
        if (x == middle && hasMiddle) return std::pair(x, x + 2);
        return x < middle ? std::pair(x, x + 1) : std::pair(x + 1, x + 2);
    });
}

// The same, but what stands in the middle stays thin: M, N, W.
GlyphBits StruckAroundTheMiddle(const GlyphBits& bits) {
    const int middle = bits.width / 2;
    return Thickened(bits, 2, [=](int x) {
        // In a letter of five columns the middle one fills only column 3 of seven, which leaves
        // more space beside it.
        if (x == middle) return std::pair(x + 1, x + 1);
        return x < middle ? std::pair(x, x + 1) : std::pair(x + 1, x + 2);
    });
}

// Only the upright stems grow: @.
GlyphBits WithThickStems(const GlyphBits& bits) {
    constexpr int LongestSerif = 3;
    std::vector<std::pair<int, int>> columns;
    int more = 0;
    for (int x = 0; x < bits.width; ++x) {
        int run = 0, longest = 0;
        for (int y = std::max(0, bits.top - BodyHeight); y < bits.height; ++y) {
            run = bits.At(x, y) ? run + 1 : 0;
            longest = std::max(longest, run);
        }
        const int first = x + more;
        // A run of more than three pixels makes the column a stem, and all columns after it move
        // along. If only the second of three is a stem, they fill 0, 1 to 2, and 3.
        more += longest > LongestSerif;
        columns.emplace_back(first, x + more);
    }
    return Thickened(bits, more, [&](int x) { return columns[size_t(x)]; });
}

// The first way that leaves the letter's strokes apart. A few may meet, but not in a G: it would read as a 6.
GlyphBits Bold(const GlyphBits& bits, char32_t sign) {
    const int few = sign == U'G' ? 0 : 3;
    const int strokes = StrokesIn(bits);
    GlyphBits twice = StruckTwice(bits);
    // An equal count means that nothing ran together, so the narrowest form is tried first.
    if (StrokesIn(twice) == strokes) return twice;
    GlyphBits apart = StruckApart(bits);
    if (StrokesIn(apart) == strokes) return apart;
    // Only when moving the halves apart has failed, too, are up to three lost strokes accepted.
    if (strokes - StrokesIn(twice) <= few) return twice;
    GlyphBits around = StruckAroundTheMiddle(bits);
    return StrokesIn(around) == strokes ? around : WithThickStems(bits);
}

void Embolden(Letter& letter, char32_t sign) {
    GlyphBits bold = Bold(letter.bits, sign);
    // The advance grows by as many columns as the letter, which keeps the gap to the next one.
    letter.advance += bold.width - letter.bits.width;
    letter.bits = std::move(bold);
}

bool Provides(TTF_Font* font, char32_t sign) { return font && TTF_GlyphIsProvided32(font, sign); }

}  // namespace

Face Face::Of(float size, bool bold) {
    const float nearest = *std::min_element(std::begin(TextSize::All), std::end(TextSize::All),
                                            [&](float a, float b) { return std::abs(a - size) < std::abs(b - size); });
    const bool isHeading = int(nearest) % int(TextSize::Heading) == 0;
    // 10 and 8 are the sizes at which Load opens the two faces, so the result is the scale from
    // drawn pixels to the wanted size.
    return {isHeading, bold, nearest / (isHeading ? 10 : 8)};
}

// ---- fonts

void Fonts::Load(const std::string& folder) {
    // Loading again closes the earlier fonts first. A font that cannot be opened stays null, which
    // Provides treats as having no signs.
    Unload();
    if (TTF_Init() != 0) {
        Log::Error("[Fonts] cannot start");
        return;
    }
    // At these sizes one pixel of the drawing is one pixel of the picture.
    fonts.text = Open(folder + "/Galmuri7.ttf", 8);
    fonts.heading = Open(folder + "/Galmuri9.ttf", 10);
    fonts.fallback = Open(folder + "/unifont.otf", 16);
    fonts.emoji = Open(folder + "/unifont_upper.otf", 16);
    BeginFrame();
}

void Fonts::Unload() {
    // References that Find has given out end here. Fonts are closed before the library shuts down,
    // and the emptied record keeps a second call from closing them twice.
    fonts.glyphs.clear();
    for (TTF_Font* font : {fonts.text, fonts.heading, fonts.fallback, fonts.emoji})
        if (font) TTF_CloseFont(font);
    if (TTF_WasInit()) TTF_Quit();
    fonts = {};
}

// Signs that only the fallback fonts have do not count, although Find can draw them.
bool Fonts::Has(char32_t sign) { return LetterWithin(sign) || Provides(fonts.text, sign); }

const Glyph& Fonts::Find(const Face& face, char32_t sign) {
    // The two lowest bits tell the faces apart: A, which is 65, has the keys 260, 261 for bold,
    // 262 for heading and 263 for both. Scale is no part of it, so all sizes share one drawing.
    const uint32_t key = uint32_t(sign) << 2 | uint32_t(face.isHeading) << 1 | uint32_t(face.bold);
    auto& place = fonts.glyphs[key];
    if (place) return *place;

    place = std::make_unique<Glyph>();
    TTF_Font* font = face.isHeading ? fonts.heading : fonts.text;
    Letter letter;
    if (sign == U'…') {
        letter = Ellipsis(face.bold);
    } else if (Provides(font, sign)) {
        letter = Read(font, sign);
    } else if (font && LetterWithin(sign)) {
        letter = Compose(font, sign);
    } else if (TTF_Font* fallback = Provides(fonts.emoji, sign) ? fonts.emoji : fonts.fallback) {
        // A sign that neither fallback has is shown as the replacement sign, U+FFFD.
        letter = Read(fallback, Provides(fallback, sign) ? sign : 0xfffd);
        // The fallbacks are opened at 16 where the text face has 8, so their pixels count half.
        place->_grain = 0.5f;
    }
    // Signs without pixels, such as a space, keep their advance, and the ellipsis has a bold form
    // already.
    if (face.bold && letter.bits.width > 0 && sign != U'…') Embolden(letter, sign);
    place->_bits = std::move(letter.bits);
    place->_advance = letter.advance;
    return *place;
}

// Only the pictures are forgotten. The drawings stay, so making them again needs no font.
void Fonts::BeginFrame(bool allowAll) {
    // Strangers may write with more signs than there is room for: what is still seen is made again.
    if (ClearCellsIfFull())
        for (auto& [key, glyph] : fonts.glyphs) glyph->_fill = glyph->_outline = nullptr, glyph->_shaded.clear();
    _secondsLeft = allowAll ? std::numeric_limits<double>::infinity() : SecondsForPictures;
}

// The last picture begun may overdraw the budget; after it none is made until the next BeginFrame.
bool Fonts::MayMakePicture() { return _secondsLeft > 0; }

// ---- pictures

const Sprite* Glyph::Make(const GlyphBits& bits, Colour upper, Colour lower) const {
    if (bits.width == 0 || !Fonts::MayMakePicture()) return nullptr;
    const double begun = Clock::NowSeconds();
    // Red is the lowest byte, and every set pixel is opaque whatever the colour's alpha.
    auto packed = [](Colour c) { return uint32_t(c.r) | uint32_t(c.g) << 8 | uint32_t(c.b) << 16 | 0xff000000u; };
    // Capitals of both faces meet in the same row, so that a word's two colours do, too.
    const int middle = 4;
    // With a top of 7, rows 0 to 2 lie above the middle and take the upper colour, the rest the
    // lower one.
    std::vector<uint32_t> pixels;
    for (int y = 0; y < bits.height; ++y)
        for (int x = 0; x < bits.width; ++x)
            pixels.push_back(bits.At(x, y) ? packed(bits.top - y > middle ? upper : lower) : 0);
    const Sprite* picture =
        Sprites::AddCell("glyph", bits.width, bits.height, pixels.data(), {float(-bits.left), float(bits.top)});
    Fonts::_secondsLeft -= Clock::NowSeconds() - begun;
    return picture;
}

const Sprite* Glyph::Fill() const {
    if (!_fill) _fill = Make(_bits, White, White);
    return _fill;
}

const Sprite* Glyph::Fill(Colour upper, Colour lower) const {
    for (const Shaded& made : _shaded)
        if (made.upper == upper && made.lower == lower) return made.picture;
    const Sprite* picture = Make(_bits, upper, lower);
    // Null is not kept, so a picture refused for lack of time is asked for again.
    if (picture) _shaded.push_back({upper, lower, picture});
    return picture;
}

const Sprite* Glyph::Outline() const {
    // The time is checked before the outline is worked out, not only in Make, which spares that
    // work when it would be refused.
    if (_outline || _bits.width == 0 || !Fonts::MayMakePicture()) return _outline;
    // Two half-size pixels make an outline as thick as one pixel of the main faces.
    const int by = _grain < 1 ? 2 : 1;
    GlyphBits grown{_bits.width + 2 * by, _bits.height + 2 * by, _bits.left - by, _bits.top + by, {}};
    for (int y = 0; y < grown.height; ++y)
        for (int x = 0; x < grown.width; ++x) {
            bool isNear = false;
            // A pixel here lies `by` further in than in the letter, so its neighbours run from -2
            // * by to 0. The letter itself is filled as well, which makes this a shape to lie
            // behind it.
            for (int dy = -2 * by; dy <= 0 && !isNear; ++dy)
                for (int dx = -2 * by; dx <= 0 && !isNear; ++dx) isNear = _bits.At(x + dx, y + dy);
            grown.bits.push_back(isNear);
        }
    return _outline = Make(grown, White, White);
}
