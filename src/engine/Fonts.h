#pragma once
// The pixel faces: which glyph shows a sign, how far it moves on, and its picture on the sprites' page.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Geometry.h"

struct Sprite;

// Sizes at which a pixel of the letters is a whole number of units. Others become the nearest of these.
namespace TextSize {
constexpr float Small = 24;  // dense lists only
constexpr float Normal = 32;
constexpr float Heading = 40;  // bold: titles, buttons, damage
constexpr float Large = 64;
constexpr float Huge = 80;
constexpr float All[] = {Small, Normal, Heading, Large, Huge, 120};
}  // namespace TextSize

// The letters at one size.
struct Face {
    bool isHeading = false;  // the larger drawing of the two
    bool bold = false;
    float unit = 4;  // canvas units to a pixel of the drawing
    bool operator==(const Face&) const = default;

    static Face Of(float size, bool bold);
    float LineHeight() const { return float(isHeading ? 15 : 12) * unit; }
    float Baseline() const { return float(isHeading ? 12 : 9) * unit; }  // below the line's top
};

// What a letter looks like, a bit for each pixel.
struct GlyphBits {
    int width = 0, height = 0;
    int left = 0, top = 0;  // of its first pixel: right of the pen, above the baseline
    std::vector<uint8_t> bits;

    bool At(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height && bits[size_t(y * width + x)]; }
};

class Glyph {
public:
    float Advance(const Face& face) const { return float(_advance) * _grain * face.unit; }
    float Grain() const { return _grain; }  // its pixels against the face's: 0.5 for the fallback face

    // The pictures have their pivot on the baseline below the pen. They are null while they wait for their turn, for
    // a frame has only so much time to make new ones. Two colours need a picture of their own.
    const Sprite* Fill() const;
    const Sprite* Fill(Colour upper, Colour lower) const;
    const Sprite* Outline() const;  // the letter grown by a pixel all round

private:
    friend class Fonts;
    struct Shaded {
        Colour upper, lower;
        const Sprite* picture;
    };
    const Sprite* Make(const GlyphBits& bits, Colour upper, Colour lower) const;

    GlyphBits _bits;
    int _advance = 0;
    float _grain = 1;
    mutable const Sprite *_fill = nullptr, *_outline = nullptr;
    mutable std::vector<Shaded> _shaded;
};

class Fonts {
public:
    static void Load(const std::string& folder);  // Galmuri7.ttf, Galmuri9.ttf, unifont.otf, unifont_upper.otf
    static void Unload();

    static bool Has(char32_t sign);  // in the game's own letters
    static const Glyph& Find(const Face& face, char32_t sign);

    // Pictures may be made again: for a short while, or all that are asked for, as in a scene's first frame.
    static void BeginFrame(bool allowAll = false);

private:
    friend class Glyph;
    static bool MayMakePicture();
    static inline double _secondsLeft = 0;  // for making pictures in this frame
};
