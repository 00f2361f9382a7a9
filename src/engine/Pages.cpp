/*
 * Keeps the list of pages, where a page's number is its index. Each page in use is backed by a
 * texture while there is a renderer and by mapped memory otherwise, and SetRenderer swaps one kind
 * for the other. Add and AddTarget fill a free slot through Place, and Remove frees it again.
 * Write updates the picture together with the bits that tell which pixels are opaque.
 */
#include "engine/Pages.h"

#include <SDL.h>
#include <sys/mman.h>

#include <algorithm>
#include <string>

#include "engine/Log.h"

// The first touch of memory costs more than writing a picture on it, unless the system gives it in huge pieces.
std::unique_ptr<uint32_t[], Pixels::Unmap> Pixels::Make(size_t count) {
    const size_t bytes = count * sizeof(uint32_t);
    void* memory = mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    // mmap reports failure with this value, not with null.
    if (memory == MAP_FAILED) throw std::bad_alloc();
    // Only a hint, so its result does not matter, but it has to come before the first touch, when
    // the system chooses the size of the pieces. The length travels in the deleter, as munmap
    // needs it.
    madvise(memory, bytes, MADV_HUGEPAGE);
    return {static_cast<uint32_t*>(memory), {bytes}};
}

void Pixels::Unmap::operator()(uint32_t* pixels) const { munmap(pixels, bytes); }

static SDL_Texture* MakeTexture(const Page& page) {
    const int access = page.isTarget ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC;
    SDL_Texture* texture =
        SDL_CreateTexture(Pages::Renderer(), SDL_PIXELFORMAT_RGBA32, access, page.width, page.height);
    if (!texture) {
        Log::Error(std::string("[Pages] no texture: ") + SDL_GetError());
        return nullptr;
    }
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeNearest);
    return texture;
}

static void MakeEmpty(Page& page) {
    // Width 0 marks a free slot, which SetRenderer's loop passes too; mapping zero bytes would
    // fail.
    if (page.width == 0) return;
    if (Pages::Renderer())
        page.texture = MakeTexture(page);
    else
        page.pixels = Pixels::Make(size_t(page.width) * size_t(page.height));
}

static void Forget(Page& page) {
    if (page.texture) SDL_DestroyTexture(page.texture);
    page.texture = nullptr;
    page.pixels.reset();
}

void Pages::SetRenderer(SDL_Renderer* renderer) {
    // Textures belong to the renderer that made them, so they go before _renderer changes.
    // MakeEmpty then asks for the new one.
    for (Page& page : _pages) Forget(page);
    _renderer = renderer;
    for (Page& page : _pages) MakeEmpty(page);
}

int Pages::Add(int width, int height) {
    Page page{.width = width, .height = height};
    // Rounded up to whole words: 10 by 10 pixels need 100 bits, so two words.
    page.opaque.resize((size_t(width) * size_t(height) + 63) / 64);
    return Place(std::move(page));
}

int Pages::AddTarget(int width, int height) { return Place({.width = width, .height = height, .isTarget = true}); }

int Pages::Place(Page page) {
    auto place = std::find_if(_pages.begin(), _pages.end(), [](const Page& p) { return p.width == 0; });
    // Growing the list may move all pages, so a reference from At must not be kept across an Add;
    // numbers stay valid.
    if (place == _pages.end()) place = _pages.emplace(_pages.end());
    *place = std::move(page);
    place->perPixelX = 1 / float(place->width);
    place->perPixelY = 1 / float(place->height);
    MakeEmpty(*place);
    return int(place - _pages.begin());
}

void Pages::Remove(int page) {
    // The texture is a plain pointer, so it must be destroyed before the slot is overwritten.
    Forget(_pages[size_t(page)]);
    _pages[size_t(page)] = {};
}

// From the files' order of bytes to that of memory, and back.
static uint32_t Turned(uint32_t colour) {
    // Swaps the first and third byte and is its own inverse: 0xff112233 becomes 0xff332211.
    return (colour & 0xff00ff00u) | (colour >> 16 & 0xffu) | (colour & 0xffu) << 16;
}

static bool IsOpaque(uint32_t rgba) { return reinterpret_cast<const uint8_t*>(&rgba)[3] > 127; }

// The area must lie within the page, as nothing is clipped here. The page must come from Add,
// since those from AddTarget have no words for the bits.
void Pages::Write(int number, int x, int y, int width, int height, const uint32_t* rgba) {
    Page& page = _pages[size_t(number)];
    const SDL_Rect area{x, y, width, height};
    if (page.texture) SDL_UpdateTexture(page.texture, &area, rgba, width * int(sizeof(uint32_t)));

    for (int row = 0; row < height; ++row) {
        const size_t first = size_t(y + row) * size_t(page.width) + size_t(x);
        const uint32_t* pixel = rgba + size_t(row) * size_t(width);
        if (page.pixels) std::transform(pixel, pixel + width, &page.pixels[first], Turned);
        for (size_t bit = first, end = first + size_t(width); bit < end;) {
            // Row by row the bits go in word by word. A row of 100 pixels from bit 70 puts 58 bits
            // in word 1, then 42 in word 2.
            const size_t count = std::min(64 - bit % 64, end - bit);  // up to the end of this word
            uint64_t set = 0;
            for (size_t i = 0; i < count; ++i) set |= uint64_t(IsOpaque(pixel[i])) << i;
            // Shifting a 64-bit value by 64 is undefined, so a full word gets its mask separately.
            const uint64_t covered = (count == 64 ? ~uint64_t(0) : (uint64_t(1) << count) - 1) << (bit % 64);
            uint64_t& word = page.opaque[bit / 64];
            word = (word & ~covered) | set << (bit % 64);
            pixel += count;
            bit += count;
        }
    }
}

std::vector<uint32_t> Pages::ReadPixels(const DrawTarget& target) {
    std::vector<uint32_t> pixels(size_t(target.width) * size_t(target.height));
    if (target.pixels) {
        std::transform(target.pixels, target.pixels + pixels.size(), pixels.data(), Turned);
    } else if (_renderer) {
        // The renderer stays on this target afterwards. Without pixels or a renderer the result is
        // all zeros.
        SDL_SetRenderTarget(_renderer, target.texture);
        if (SDL_RenderReadPixels(_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, pixels.data(),
                                 target.width * int(sizeof(uint32_t))) != 0)
            Log::Error(std::string("[Pages] cannot read the picture: ") + SDL_GetError());
    }
    return pixels;
}
