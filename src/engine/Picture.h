#pragma once
// Pictures: sprites cut out of shared pages, and textures painted by code.
//
// Everything that is drawn comes from a few large pages, so that a whole scene costs few changes of texture.
// The main page has room left for glyphs and other cells made at run time.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"

constexpr float PixelsPerUnit = 32;  // of the world
constexpr float UnitsPerPixel = 4;   // of a canvas

// A picture on a page. It stays where it is for the whole run, unless it is a letter: a pointer to it may be kept.
struct Sprite {
    std::string name;
    int page = 0;
    int x = 0, y = 0, width = 0, height = 0;  // on the page, in pixels
    Vec2 pivot;                               // from the upper left; stands on the object's position
    Insets border;                            // of a nine-slice
    float pixelsPerUnit = PixelsPerUnit;      // in the world; painted effects have a coarser grain

    Vec2 Size() const { return {float(width), float(height)}; }
};

class Sprites {
public:
    // Reads sprites.json in this folder. Its pages are in place when Finish returns, which the first drawing calls;
    // ReadAhead begins to read them on other threads before that.
    static void Load(const std::string& folder);
    static void ReadAhead();
    static void Finish();
    static void Unload();
    static void Restore();  // after the device lost its textures

    // A name without a sprite is a fault that the log tells once; the caller goes without or gets a loud placeholder.
    static const Sprite* Find(std::string_view name);
    static const Sprite& Get(std::string_view name);
    static const Sprite* FindIfAny(std::string_view name);              // where there may well be none
    static std::vector<const Sprite*> AllBelow(std::string_view path);  // "ItemTexture/helmet/helmet_3/"
    static const Sprite& WhiteTexel();

    // A cell for something made at run time, such as a glyph: on the main page, and on pages of its own once that
    // is full. Null when there is no room at all.
    static const Sprite* AddCell(std::string name, int width, int height, const uint32_t* rgba, Vec2 pivot = {});

    // Alpha above a half, for outlines and hit tests of the visible pixels.
    static bool IsOpaqueAt(const Sprite& sprite, int x, int y);
    // Closed lines round the visible pixels, and round the holes in them, in the sprite's pixels.
    static std::vector<std::vector<Vec2>> Outline(const Sprite& sprite);
};

// A texture painted by code, with the sprites that lie on it. All of them are gone with its last owner.
class PaintedPicture {
public:
    PaintedPicture(int width, int height);  // one sprite that covers it, its pivot in the middle
    // The sprites say where on the texture they lie.
    PaintedPicture(int width, int height, std::vector<uint32_t> pixels, std::vector<Sprite> sprites);
    ~PaintedPicture();
    PaintedPicture(const PaintedPicture&) = delete;

    std::vector<uint32_t>& Pixels() { return _pixels; }  // RGBA bytes in memory order, rows from the top
    void Upload();
    const Sprite& AsSprite(size_t index = 0) const { return _sprites[index]; }

private:
    const int _width, _height;
    std::vector<uint32_t> _pixels;
    std::vector<Sprite> _sprites;
};
