#pragma once
// The textures behind the pictures. Only the engine's own .cpp files include this.
//
// A page is one texture, except in the software renderer, which reads wrong pixels beyond the 1,024th: there it
// is split into blocks. Without a renderer (tests of pure layout) pages have their sizes and no textures.

#include <cstddef>
#include <cstdint>
#include <vector>

struct SDL_Renderer;
struct SDL_Texture;

struct Page {
    struct Block {
        SDL_Texture* texture = nullptr;  // none until something is written on it
        int page = 0, index = 0;
        int x = 0, y = 0, width = 0, height = 0;  // on the page
        float perPixelX = 0, perPixelY = 0;       // texture coordinates of one pixel
    };

    int width = 0, height = 0;  // none: the number is free
    int blockSize = 0, columns = 1;
    bool isTarget = false;
    std::vector<Block> blocks;
    std::vector<uint64_t> opaque;  // a bit for each pixel whose alpha is above a half

    const Block& BlockAt(int x, int y) const { return blocks[size_t(y / blockSize * columns + x / blockSize)]; }
    bool IsOpaqueAt(int x, int y) const {
        const size_t bit = size_t(y) * size_t(width) + size_t(x);
        return bit / 64 < opaque.size() && (opaque[bit / 64] >> (bit % 64) & 1);
    }
};

class Pages {
public:
    static constexpr int BlockSize = 1024;

    // Makes SDL take memory for pictures in a way that is quick at the start. Before any thread uses SDL.
    static void PrepareMemory();

    // All textures go; those of the pages come back when they are written again.
    static void SetRenderer(SDL_Renderer* renderer);
    static SDL_Renderer* Renderer() { return _renderer; }

    static int Add(int width, int height);
    static int AddTarget(int width, int height);  // a texture that can be drawn on
    static void Remove(int page);
    static const Page& At(int page) { return _pages[size_t(page)]; }
    static int Count() { return int(_pages.size()); }

    // RGBA bytes in memory order, rows from the top.
    static void Write(int page, int x, int y, int width, int height, const uint32_t* rgba);

private:
    static int Place(Page page);
    static void Divide(int page);  // into blocks

    static inline SDL_Renderer* _renderer = nullptr;
    static inline bool _software = false;
    static inline std::vector<Page> _pages;
};
