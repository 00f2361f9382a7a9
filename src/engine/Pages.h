#pragma once
// The pages behind the pictures. Only the engine's own .cpp files include this.
//
// A page is a texture of the graphics card or, where there is none, memory that Raster draws from. What nobody has
// written on it takes no memory.

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/Painter.h"

struct SDL_Renderer;

// Memory for many pixels, empty at first.
struct Pixels {
    struct Unmap {
        size_t bytes = 0;
        void operator()(uint32_t* pixels) const;
    };
    static std::unique_ptr<uint32_t[], Unmap> Make(size_t count);
};

struct Page {
    int width = 0, height = 0;           // none: the number is free
    float perPixelX = 0, perPixelY = 0;  // texture coordinates of one pixel
    bool isTarget = false;
    SDL_Texture* texture = nullptr;
    std::unique_ptr<uint32_t[], Pixels::Unmap> pixels;
    std::vector<uint64_t> opaque;  // a bit for each pixel whose alpha is above a half

    DrawTarget AsTarget() const { return {width, height, texture, pixels.get()}; }
    bool IsOpaqueAt(int x, int y) const {
        const size_t bit = size_t(y) * size_t(width) + size_t(x);
        return bit / 64 < opaque.size() && (opaque[bit / 64] >> (bit % 64) & 1);
    }
};

class Pages {
public:
    // Null without a graphics card. All pages are empty afterwards, until they are written again.
    static void SetRenderer(SDL_Renderer* renderer);
    static SDL_Renderer* Renderer() { return _renderer; }

    static int Add(int width, int height);
    static int AddTarget(int width, int height);  // one that can be drawn on
    static void Remove(int page);
    static const Page& At(int page) { return page < Count() ? _pages[size_t(page)] : _none; }
    static int Count() { return int(_pages.size()); }

    // RGBA bytes in memory order, rows from the top.
    static void Write(int page, int x, int y, int width, int height, const uint32_t* rgba);
    static std::vector<uint32_t> ReadPixels(const DrawTarget& target);

private:
    static int Place(Page page);

    static inline SDL_Renderer* _renderer = nullptr;
    static inline std::vector<Page> _pages;
    static inline const Page _none;
};

// After one of the cells that Sprites lays on pages found no room, all cells go. True: whoever keeps one makes it
// again.
bool ClearCellsIfFull();
