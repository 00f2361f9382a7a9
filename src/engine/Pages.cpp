#include "engine/Pages.h"

#include <SDL.h>
#include <sys/mman.h>

#include <algorithm>
#include <cstdlib>
#include <string>

#include "engine/Log.h"

// The first touch of a page of pictures costs more than reading it, unless it lies in few, huge memory pages.
static void* AllocateInHugePages(size_t size) {
    constexpr size_t HugePage = 2 << 20;
    if (size < HugePage) return std::malloc(size);
    void* memory = std::aligned_alloc(HugePage, (size + HugePage - 1) / HugePage * HugePage);
    if (memory) madvise(memory, size, MADV_HUGEPAGE);
    return memory;
}

void Pages::PrepareMemory() { SDL_SetMemoryFunctions(AllocateInHugePages, std::calloc, std::realloc, std::free); }

static SDL_Texture* MakeTexture(bool isTarget, int width, int height) {
    const int access = isTarget ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC;
    SDL_Texture* texture = SDL_CreateTexture(Pages::Renderer(), SDL_PIXELFORMAT_RGBA32, access, width, height);
    if (!texture) {
        Log::Error(std::string("[Pages] no texture: ") + SDL_GetError());
        return nullptr;
    }
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeNearest);
    return texture;
}

static void DestroyTextures(Page& page) {
    for (auto& block : page.blocks)
        if (block.texture) SDL_DestroyTexture(block.texture);
    page.blocks.clear();
}

void Pages::SetRenderer(SDL_Renderer* renderer) {
    for (Page& page : _pages) DestroyTextures(page);
    _renderer = renderer;
    SDL_RendererInfo info{};
    if (renderer) SDL_GetRendererInfo(renderer, &info);
    _software = info.flags & SDL_RENDERER_SOFTWARE;
    for (int page = 0; page < Count(); ++page) Divide(page);
}

void Pages::Divide(int number) {
    Page& page = _pages[size_t(number)];
    if (page.width == 0) return;
    page.blockSize = _software && !page.isTarget ? BlockSize : std::max(page.width, page.height);
    page.columns = (page.width + page.blockSize - 1) / page.blockSize;
    for (int y = 0; y < page.height; y += page.blockSize)
        for (int x = 0; x < page.width; x += page.blockSize) {
            const int width = std::min(page.blockSize, page.width - x);
            const int height = std::min(page.blockSize, page.height - y);
            page.blocks.push_back({.texture = _renderer && page.isTarget ? MakeTexture(true, width, height) : nullptr,
                                   .page = number,
                                   .index = int(page.blocks.size()),
                                   .x = x,
                                   .y = y,
                                   .width = width,
                                   .height = height,
                                   .perPixelX = 1.0f / float(width),
                                   .perPixelY = 1.0f / float(height)});
        }
}

int Pages::Add(int width, int height) {
    Page page{.width = width, .height = height};
    page.opaque.resize((size_t(width) * size_t(height) + 63) / 64);
    return Place(std::move(page));
}

int Pages::AddTarget(int width, int height) { return Place({.width = width, .height = height, .isTarget = true}); }

int Pages::Place(Page page) {
    auto place = std::find_if(_pages.begin(), _pages.end(), [](const Page& p) { return p.width == 0; });
    if (place == _pages.end()) place = _pages.emplace(_pages.end());
    *place = std::move(page);
    const int number = int(place - _pages.begin());
    Divide(number);
    return number;
}

void Pages::Remove(int page) {
    DestroyTextures(_pages[size_t(page)]);
    _pages[size_t(page)] = {};
}

static bool IsOpaque(uint32_t rgba) { return reinterpret_cast<const uint8_t*>(&rgba)[3] > 127; }

void Pages::Write(int number, int x, int y, int width, int height, const uint32_t* rgba) {
    Page& page = _pages[size_t(number)];
    for (auto& block : page.blocks) {
        const int left = std::max(x, block.x), right = std::min(x + width, block.x + block.width);
        const int top = std::max(y, block.y), bottom = std::min(y + height, block.y + block.height);
        if (left >= right || top >= bottom || !_renderer) continue;
        if (!block.texture) {
            if (std::all_of(rgba, rgba + size_t(width) * size_t(height), [](uint32_t p) { return p == 0; })) continue;
            block.texture = MakeTexture(false, block.width, block.height);
        }
        const SDL_Rect area{left - block.x, top - block.y, right - left, bottom - top};
        SDL_UpdateTexture(block.texture, &area, rgba + (top - y) * width + (left - x), width * int(sizeof(uint32_t)));
    }

    for (int row = 0; row < height; ++row) {
        const size_t first = size_t(y + row) * size_t(page.width) + size_t(x);
        const uint32_t* pixel = rgba + size_t(row) * size_t(width);
        for (size_t bit = first, end = first + size_t(width); bit < end;) {
            const size_t count = std::min(64 - bit % 64, end - bit);  // up to the end of this word
            uint64_t set = 0;
            for (size_t i = 0; i < count; ++i) set |= uint64_t(IsOpaque(pixel[i])) << i;
            const uint64_t covered = (count == 64 ? ~uint64_t(0) : (uint64_t(1) << count) - 1) << (bit % 64);
            uint64_t& word = page.opaque[bit / 64];
            word = (word & ~covered) | set << (bit % 64);
            pixel += count;
            bit += count;
        }
    }
}
