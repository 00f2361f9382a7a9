/*
 * Keeps the sprites in one shared record, `all`, and gets their pixels onto the pages. Load reads
 * the listing and makes the pages, but fetches no pixels; ReadAhead decodes the files on threads,
 * and Finish waits for them, writes them and then the cells gathered so far. From then on a new
 * cell is written at once. Restore takes the same path again and adds the painted pictures, which
 * register themselves in `painted`. Names can be looked up as soon as Load is done, while
 * questions about visible pixels call Finish first.
 */
#include "engine/Picture.h"

#include <SDL_image.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <future>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/Log.h"
#include "engine/Pages.h"

namespace {

// Lets the set be searched with a plain string_view, without making a Sprite for it.
struct ByName {
    using is_transparent = void;
    bool operator()(const Sprite& a, const Sprite& b) const { return a.name < b.name; }
    bool operator()(const Sprite& a, std::string_view b) const { return a.name < b; }
    bool operator()(std::string_view a, const Sprite& b) const { return a < b.name; }
};

// Room on a page where cells are laid in rows, each as high as its first cell.
struct FreeArea {
    struct Row {
        int x, y, height;
    };
    int page, x, y, right, bottom;
    std::vector<Row> rows;
};

struct Cell {
    Sprite sprite;
    std::vector<uint32_t> pixels;  // to write it again when the device lost its textures
};

struct File {
    std::string name;
    int page;
    // Valid from ReadAhead until Finish or Unload takes the surface out, and whoever takes it must
    // free it.
    std::future<SDL_Surface*> decoded;
};

struct Everything {
    std::string folder;
    std::vector<File> files;
    std::vector<int> cellPages;
    // A set doesn't move its elements, so pointers to them hold until Unload.
    std::set<Sprite, ByName> sprites;
    // Each cell is allocated by itself, so its sprite stays put while this vector grows. Cells are
    // not in `sprites`: Find doesn't know them.
    std::vector<std::unique_ptr<Cell>> cells;
    std::vector<FreeArea> freeAreas;
    Sprite white{.name = "white", .x = 1, .y = 1, .width = 1, .height = 1};
    Sprite placeholder;
    bool written = false;       // the pages have their pictures
    bool areCellsFull = false;  // one found no room
} all;

// Apart from `all`, because Unload resets that while these pictures still belong to their owners.
std::vector<PaintedPicture*> painted;

constexpr size_t MostCellPages = 4;
constexpr int CellPageSize = 1024;

// ---- the pages' pictures

// A page is stored with a palette. Reading its colours here takes a twentieth of SDL's own conversion, and doing so
// in strips spares the memory for another whole page.
bool WriteInStrips(int page, const SDL_Surface& picture) {
    const int width = Pages::At(page).width, pageHeight = Pages::At(page).height;
    // The picture may be lower than its page, which leaves room for cells below, but its width
    // must match exactly.
    if (picture.w != width || picture.h > pageHeight || picture.format->BytesPerPixel != 1) return false;
    std::array<uint32_t, 256> colours{};
    // SDL_Color is four bytes in the order r, g, b, a, so the palette can be copied as it is.
    // Entries beyond `ncolors` stay 0, which is transparent.
    std::memcpy(colours.data(), picture.format->palette->colors, size_t(picture.format->palette->ncolors) * 4);
    uint32_t empty = 0;
    if (SDL_GetColorKey(const_cast<SDL_Surface*>(&picture), &empty) == 0) colours[empty & 255] = 0;

    constexpr int StripHeight = 64;
    std::vector<uint32_t> strip(size_t(width) * StripHeight);
    for (int y = 0; y < picture.h; y += StripHeight) {
        // The last strip may be lower: a picture 100 high is written as 64 rows and then 36.
        const int height = std::min(StripHeight, picture.h - y);
        for (int row = 0; row < height; ++row) {
            // Rows are `pitch` bytes apart, which can be more than the width.
            const auto* from = static_cast<const uint8_t*>(picture.pixels) + (y + row) * picture.pitch;
            std::transform(from, from + width, &strip[size_t(row) * size_t(width)],
                           [&](uint8_t i) { return colours[i]; });
        }
        Pages::Write(page, 0, y, width, height, strip.data());
    }
    return true;
}

void WriteCell(const Cell& cell) {
    const Sprite& s = cell.sprite;
    Pages::Write(s.page, s.x, s.y, s.width, s.height, cell.pixels.data());
}

// ---- cells

void AddPlaceholder() {
    constexpr int size = 16;
    std::array<uint32_t, size * size> pixels;
    // Squares of 4 × 4 pixels, magenta and black. Pixel 4 gives 1 + 0, odd, so magenta; pixel 68,
    // four rows further down, gives 17 + 1, even, so black.
    for (int i = 0; i < size * size; ++i) pixels[size_t(i)] = (i / 4 + i / size / 4) % 2 ? 0xffff00ff : 0xff000000;
    // Copied, because ClearCellsIfFull destroys the cell while Get may still hand out the
    // placeholder.
    if (const Sprite* cell = Sprites::AddCell("placeholder", size, size, pixels.data(), {size / 2, size / 2}))
        all.placeholder = *cell;
}

FreeArea WholePage(int page) { return {page, 0, 0, CellPageSize, CellPageSize, {}}; }

// What lies below the page's lowest picture.
FreeArea FreeAreaOf(int page) {
    constexpr int WhiteCorner = 4;
    int top = WhiteCorner;
    // The 1 is a gap: with the lowest sprite at y 900 and 40 high, cells begin at 941.
    for (const Sprite& sprite : all.sprites)
        if (sprite.page == page) top = std::max(top, sprite.y + sprite.height + 1);
    return {page, 0, top, Pages::At(page).width, Pages::At(page).height, {}};
}

// The main page comes first, so AddCell fills it before the others. The placeholder is a cell too
// and has to be added anew each time.
void OpenFreeAreas() {
    all.freeAreas.clear();
    if (!all.files.empty()) all.freeAreas.push_back(FreeAreaOf(all.white.page));
    for (const int page : all.cellPages) all.freeAreas.push_back(WholePage(page));
    AddPlaceholder();
}

bool PlaceIn(FreeArea& area, Sprite& sprite) {
    // One pixel more each way keeps neighbouring cells apart.
    const int width = sprite.width + 1, height = sprite.height + 1;
    auto row = std::find_if(area.rows.begin(), area.rows.end(), [&](auto& r) {
        // A row takes only cells that fill at least three quarters of its height, so that little
        // is wasted: a row 16 high takes heights from 12 to 16, gap included, and 11 opens a new
        // row.
        return height <= r.height && height * 4 >= r.height * 3 && r.x + width <= area.right;
    });
    if (row == area.rows.end()) {
        // Nothing has been changed yet at this point, so the caller can try the same sprite in the
        // next area.
        if (area.y + height > area.bottom || area.x + width > area.right) return false;
        area.rows.push_back({area.x, area.y, height});
        area.y += height;
        row = area.rows.end() - 1;
    }
    sprite.page = area.page;
    sprite.x = row->x;
    sprite.y = row->y;
    row->x += width;
    return true;
}

}  // namespace

// ---- loading

void Sprites::Load(const std::string& folder) {
    Unload();
    all.folder = folder;
    size_t length = 0;
    char* text = static_cast<char*>(SDL_LoadFile((folder + "/sprites.json").c_str(), &length));
    // With `false`, bad JSON gives a discarded value instead of an exception.
    const auto listing = nlohmann::json::parse(text, text + length, nullptr, false);
    SDL_free(text);
    if (listing.is_discarded()) {
        Log::Error("[Sprites] cannot read " + folder + "/sprites.json");
        return;
    }
    for (auto& page : listing["pages"]) {
        const int size = page["size"];
        all.files.push_back({page["file"], Pages::Add(size, page.value("height", size)), {}});
    }
    for (auto& [name, row] : listing["sprites"].items()) {
        // The first column is an index into `pages`; then come x, y, width, height and the pivot.
        // Four more columns are the border, if there is one.
        Sprite sprite{.name = name,
                      .page = all.files.at(row[0]).page,
                      .x = row[1],
                      .y = row[2],
                      .width = row[3],
                      .height = row[4],
                      .pivot = {row[5], row[6]}};
        if (row.size() > 10) sprite.border = {row[7], row[8], row[9], row[10]};
        all.sprites.insert(all.sprites.end(), std::move(sprite));
    }
    if (all.files.empty()) return;
    all.white.page = all.files.front().page;
    // Must follow the sprites, since the free part of the main page is measured from them.
    OpenFreeAreas();
}

// All at the same time: this is the longest part of the start.
void Sprites::ReadAhead() {
    SDL_SIMDGetAlignment();  // looks at the processor once; where two threads do so first, SDL may convert no sound
    IMG_Init(IMG_INIT_PNG);
    // A second call starts nothing twice. Once Finish has taken the surface the future is no
    // longer valid, so Restore reads the file again.
    for (File& file : all.files)
        if (!file.decoded.valid())
            file.decoded = std::async(std::launch::async,
                                      [path = all.folder + "/" + file.name] { return IMG_Load(path.c_str()); });
}

void Sprites::Unload() {
    for (File& file : all.files) {
        // Waits for a thread that is still decoding, so that its surface isn't leaked.
        if (file.decoded.valid()) SDL_FreeSurface(file.decoded.get());
        Pages::Remove(file.page);
    }
    for (const int page : all.cellPages) Pages::Remove(page);
    all = {};
}

void Sprites::Finish() {
    if (all.written) return;
    all.written = true;
    ReadAhead();
    for (File& file : all.files) {
        SDL_Surface* picture = file.decoded.get();
        if (!picture || !WriteInStrips(file.page, *picture))
            Log::Error("[Sprites] " + file.name + " is no picture with a palette of the size that sprites.json says");
        SDL_FreeSurface(picture);
    }
    // After the files, because a file's picture may be as high as the page and would cover the
    // cells.
    for (auto& cell : all.cells) WriteCell(*cell);
}

void Sprites::Restore() {
    all.written = false;
    Finish();
    for (PaintedPicture* picture : painted) picture->Upload();
}

// ---- finding

const Sprite* Sprites::FindIfAny(std::string_view name) {
    const auto found = all.sprites.find(name);
    return found == all.sprites.end() ? nullptr : &*found;
}

const Sprite* Sprites::Find(std::string_view name) {
    const Sprite* found = FindIfAny(name);
    // Silent as long as no pages are listed, when every name would be missing.
    if (!found && !all.files.empty()) Log::Missing("[Sprites] there is no sprite " + std::string(name));
    return found;
}

const Sprite& Sprites::Get(std::string_view name) {
    const Sprite* found = Find(name);
    return found ? *found : all.placeholder;
}

std::vector<const Sprite*> Sprites::AllBelow(std::string_view path) {
    std::vector<const Sprite*> found;
    // Names with the same beginning lie side by side in the set, so the walk can stop at the first
    // that differs.
    for (auto at = all.sprites.lower_bound(path); at != all.sprites.end() && at->name.starts_with(path); ++at)
        found.push_back(&*at);
    const auto byNumber = [](const Sprite* sprite) {
        return std::pair(sprite->name.size(), std::string_view(sprite->name));
    };
    std::ranges::sort(found, {}, byNumber);  // 2 before 10
    return found;
}

const Sprite& Sprites::WhiteTexel() { return all.white; }

// ---- cells

const Sprite* Sprites::AddCell(std::string name, int width, int height, const uint32_t* rgba, Vec2 pivot) {
    auto cell = std::make_unique<Cell>();
    Sprite& sprite = cell->sprite;
    sprite = {.name = std::move(name), .width = width, .height = height, .pivot = pivot};
    const auto place = [&] {
        return std::any_of(all.freeAreas.begin(), all.freeAreas.end(), [&](auto& a) { return PlaceIn(a, sprite); });
    };
    if (!place()) {
        // The flag is what makes the next ClearCellsIfFull act; until then, smaller cells may
        // still find room.
        if (all.cellPages.size() >= MostCellPages) return all.areCellsFull = true, nullptr;
        all.cellPages.push_back(Pages::Add(CellPageSize, CellPageSize));
        all.freeAreas.push_back(WholePage(all.cellPages.back()));
        // Fails only for a cell wider or higher than 1023 pixels, as the gap takes one more.
        if (!place()) return nullptr;
    }
    // A copy, so the caller's pixels may go after the call.
    cell->pixels.assign(rgba, rgba + width * height);
    if (all.written) WriteCell(*cell);
    all.cells.push_back(std::move(cell));
    return &all.cells.back()->sprite;
}

// Once this returns true, all pointers from AddCell are dangling and their cells have to be made
// again. The pages themselves stay and are filled from the start.
bool ClearCellsIfFull() {
    if (!all.areCellsFull) return false;
    all.areCellsFull = false;
    all.cells.clear();
    OpenFreeAreas();
    return true;
}

// ---- visible pixels

bool Sprites::IsOpaqueAt(const Sprite& sprite, int x, int y) {
    Finish();
    // Outline relies on this: it asks about pixels one step outside the sprite, which count as
    // transparent.
    if (x < 0 || y < 0 || x >= sprite.width || y >= sprite.height) return false;
    return Pages::At(sprite.page).IsOpaqueAt(sprite.x + x, sprite.y + y);
}

// Walks along the pixels' edges with the opaque side on the right hand. Where two opaque pixels touch only at a corner
// it turns right, which keeps them apart.
std::vector<std::vector<Vec2>> Sprites::Outline(const Sprite& sprite) {
    struct Way {
        int x, y;            // one step
        int rightX, rightY;  // the pixel on the right hand, from the point where the step begins
        int leftX, leftY;
    };
    // Right, down, left, up. With y downwards, the next entry is a turn to the right and the third
    // after it a turn to the left.
    constexpr Way ways[4] = {{1, 0, 0, 0, 0, -1}, {0, 1, -1, 0, 0, 0}, {-1, 0, -1, -1, -1, 0}, {0, -1, 0, -1, -1, -1}};
    const auto isEdge = [&](int x, int y, const Way& way) {
        return IsOpaqueAt(sprite, x + way.rightX, y + way.rightY) && !IsOpaqueAt(sprite, x + way.leftX, y + way.leftY);
    };
    std::vector<std::vector<Vec2>> loops;
    // Every closed loop has a step to the right somewhere, so marking these edges is enough to
    // find each loop, and to walk it only once.
    std::vector<bool> walked(size_t(sprite.width) * size_t(sprite.height));  // upper edges, by the pixel below
    for (int startY = 0; startY < sprite.height; ++startY)
        for (int startX = 0; startX < sprite.width; ++startX) {
            if (walked[size_t(startY * sprite.width + startX)] || !isEdge(startX, startY, ways[0])) continue;
            std::vector<Vec2> loop;
            int x = startX, y = startY, way = 0;
            do {
                if (way == 0) walked[size_t(y * sprite.width + x)] = true;
                x += ways[way].x;
                y += ways[way].y;
                const int before = way;
                // Right, straight on, left; turning back is never needed.
                for (const int turn : {1, 0, 3}) {
                    way = (before + turn) % 4;
                    if (isEdge(x, y, ways[way])) break;
                }
                // Only corners are kept. A single pixel at 0, 0 gives (1, 0), (1, 1), (0, 1), (0,
                // 0). Outer lines run clockwise on the screen, those round holes the other way.
                if (way != before) loop.push_back({float(x), float(y)});
            } while (x != startX || y != startY || way != 0);
            loops.push_back(std::move(loop));
        }
    return loops;
}

// ---- painted pictures

PaintedPicture::PaintedPicture(int width, int height)
    : PaintedPicture(width, height, std::vector<uint32_t>(size_t(width) * size_t(height)),
                     {{.width = width, .height = height, .pivot = Vec2{float(width), float(height)} / 2}}) {}

// Needs at least one sprite, as the page is later read from the first. Names and pages given by
// the caller are overwritten. Nothing is written to the page before Upload.
PaintedPicture::PaintedPicture(int width, int height, std::vector<uint32_t> pixels, std::vector<Sprite> sprites)
    : _width(width), _height(height), _pixels(std::move(pixels)), _sprites(std::move(sprites)) {
    const int page = Pages::Add(width, height);
    for (Sprite& sprite : _sprites) sprite.name = "painted", sprite.page = page;
    painted.push_back(this);
}

PaintedPicture::~PaintedPicture() {
    Pages::Remove(_sprites.front().page);
    std::erase(painted, this);
}

// Writes the whole picture; changes made through Pixels() reach the page only by this.
void PaintedPicture::Upload() { Pages::Write(_sprites.front().page, 0, 0, _width, _height, _pixels.data()); }
