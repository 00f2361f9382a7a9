/*
 * Paints sets of frames on a worker, cuts them to what is visible and packs them onto one texture.
 * Get looks a set up by its key or starts it, while PaintAll puts the fixed sets together on one
 * sheet. Both go through Paint, which returns an empty sheet at once that PaintInto fills later,
 * so At gives null in between. MakeRoom holds the memory down by dropping keyed sets whose sheet
 * has no owner left but the list.
 */
#include "effects/VfxFrames.h"

#include <bit>
#include <numeric>

#include "engine/Log.h"
#include "engine/Loop.h"
#include "engine/PerLogin.h"
#include "engine/Worker.h"

struct VfxSheet {
    size_t bytes = 0;                         // until it is painted as many as it may need
    std::unique_ptr<PaintedPicture> picture;  // null until then
};

namespace {

constexpr size_t BytesPerPixel = 2 * sizeof(Colour);  // the texture, and its copy for when the device loses it

// Counts whole canvases, since what Cut will trim is known only after painting. Twelve frames of
// 64 by 32 make 24576 pixels of 8 bytes, 196608 in all.
size_t MostBytes(const VfxFrames::Plan& plan) {
    return size_t(plan.width * plan.height) * size_t(plan.count) * BytesPerPixel;
}

// ---- painting, on the other thread

// What was painted, and where it lies on its canvas.
struct Frame {
    VfxCanvas canvas;
    int left, top;
    Sprite sprite;
};

// Right and bottom lie one past the last visible pixel. The pivot moves along with the corner, so
// the picture stays in place: with a pivot of (32, 16) and pixels from (10, 4) to (53, 27), the
// sprite is 44 by 24 with its pivot at (22, 12).
Frame Cut(VfxCanvas canvas, Vec2 pivot) {
    int left = canvas.W, top = canvas.H, right = 0, bottom = 0;
    for (int y = 0; y < canvas.H; ++y)
        for (int x = 0; x < canvas.W; ++x) {
            if (canvas.ColourAt(x, y).a == 0) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            // Rows are visited downwards, so the latest one is the lowest and needs no max.
            top = std::min(top, y), bottom = y + 1;
        }
    // Without this the size would be negative. The empty frame stays in the list as a sprite of 0
    // by 0, so the numbers of later frames don't shift.
    if (right == 0) left = top = 0;  // an empty one
    const Sprite sprite{.width = right - left,
                        .height = bottom - top,
                        .pivot = pivot - Vec2{float(left), float(top)},
                        .pixelsPerUnit = VfxPixels::PPU};
    return {std::move(canvas), left, top, sprite};
}

struct Painted {
    // At least one pixel, even if no frame shows anything.
    int width = 1, height = 1;
    std::vector<uint32_t> pixels;
    std::vector<Sprite> sprites;
};

// In rows on one texture, the highest first, with a free pixel between them.
Painted LayOut(std::vector<Frame> frames) {
    Painted painted;
    int area = 0;
    for (const Frame& frame : frames) {
        area += (frame.sprite.width + 1) * (frame.sprite.height + 1);
        painted.width = std::max(painted.width, frame.sprite.width);
    }
    // Roughly a square, but never narrower than the widest frame. Twelve frames of 44 by 24 have
    // an area of 12 * 45 * 25 = 13500 and so a width of 116: two fit in a row, and six rows are
    // 149 high.
    painted.width = std::max(painted.width, int(std::sqrt(float(area))));

    std::vector<size_t> order(frames.size());
    std::iota(order.begin(), order.end(), size_t(0));
    std::sort(order.begin(), order.end(), [&](size_t a, size_t b) {
        // The index settles ties, so equal heights keep their order.
        return std::pair(-frames[a].sprite.height, a) < std::pair(-frames[b].sprite.height, b);
    });
    int x = 0, y = 0;
    for (const size_t i : order) {
        Sprite& sprite = frames[i].sprite;
        // The first frame of a row is its highest, so the next row can start just below the height
        // reached so far.
        if (x + sprite.width > painted.width) x = 0, y = painted.height + 1;
        sprite.x = x, sprite.y = y;
        x += sprite.width + 1;
        painted.height = std::max(painted.height, y + sprite.height);
    }

    // Filled with zeros, so the gaps between frames are transparent.
    painted.pixels.resize(size_t(painted.width) * size_t(painted.height));
    // In the order of painting and not of layout, because At finds a sprite by its number.
    for (const Frame& frame : frames) {
        const Sprite& sprite = painted.sprites.emplace_back(frame.sprite);
        for (int row = 0; row < sprite.height; ++row)
            for (int column = 0; column < sprite.width; ++column)
                painted.pixels[size_t(sprite.y + row) * size_t(painted.width) + size_t(sprite.x + column)] =
                    std::bit_cast<uint32_t>(frame.canvas.ColourAt(frame.left + column, frame.top + row));
    }
    return painted;
}

// The frames of one plan follow those of the plan before it. The _first of a fixed set counts on
// that.
Painted PaintPlans(const std::vector<VfxFrames::Plan>& plans) {
    std::vector<Frame> frames;
    for (const VfxFrames::Plan& plan : plans)
        for (int i = 0; i < plan.count; ++i) {
            VfxCanvas canvas(int(plan.width), int(plan.height));
            plan.paint(canvas, i);
            frames.push_back(Cut(std::move(canvas), plan.pivot));
        }
    return LayOut(std::move(frames));
}

// ---- sets

Task<> PaintInto(std::shared_ptr<VfxSheet> sheet, std::vector<VfxFrames::Plan> plans) {
    // Sheet and plans are taken by value because the coroutine outlives its caller. Its share in
    // the sheet also keeps MakeRoom from dropping a set that is still being painted.
    Painted painted = co_await OnWorker([plans = std::move(plans)] { return PaintPlans(plans); });
    // The true size replaces the estimate, and must be read before the pixels are moved away.
    sheet->bytes = painted.pixels.size() * BytesPerPixel;
    sheet->picture = std::make_unique<PaintedPicture>(painted.width, painted.height, std::move(painted.pixels),
                                                      std::move(painted.sprites));
    sheet->picture->Upload();
}

std::shared_ptr<VfxSheet> Paint(std::vector<VfxFrames::Plan> plans) {
    const auto sheet = std::make_shared<VfxSheet>();
    // Estimated here, so that MakeRoom can count a sheet before it is painted.
    for (const auto& plan : plans) sheet->bytes += MostBytes(plan);
    Loop::RunForApp(PaintInto(sheet, std::move(plans)));
    return sheet;
}

// The oldest first.
struct Kept {
    std::string key;
    std::shared_ptr<VfxSheet> sheet;
    int count;
};
PerRun<std::vector<Kept>> kept;
PerRun<std::shared_ptr<VfxSheet>> fixed;

// What nobody shows goes, as far as it must. A single picture still finds room where nothing that moves does.
bool MakeRoom(size_t bytes, bool isStill) {
    const size_t Most = (isStill ? 32 : 24) << 20;
    // The fixed sheet counts towards the limit but is never dropped.
    if (*fixed) bytes += (*fixed)->bytes;
    for (const Kept& set : *kept) bytes += set.sheet->bytes;
    std::erase_if(*kept, [&](const Kept& set) {
        // A single owner means that only this list holds the sheet. With 26 MiB wanted and 24
        // allowed, an unused set of 3 goes and the ones after it stay.
        if (bytes <= Most || set.sheet.use_count() > 1) return false;
        bytes -= set.sheet->bytes;
        return true;
    });
    return bytes <= Most;
}

}  // namespace

VfxFrames VfxFrames::Get(const std::string& key, const Plan& plan) {
    auto found = std::find_if(kept->begin(), kept->end(), [&](const Kept& set) { return set.key == key; });
    if (found == kept->end()) {
        // The size is tested first, so that a set that can't be shown doesn't push others out.
        if (!Fits(plan.width, plan.height) || !MakeRoom(MostBytes(plan), plan.count <= 2)) {
            Log::Warning("[VfxFrames] no room for " + key);
            return {};
        }
        kept->push_back({key, Paint({plan}), plan.count});
        // Looked up anew, since push_back may have moved the list.
        found = kept->end() - 1;
    }
    return {found->sheet, 0, plan.count};
}

const Sprite* VfxFrames::At(int frame) const {
    // Checked against the set's own count: on a shared sheet a higher number would show a frame of
    // the next set.
    const bool isThere = _sheet && _sheet->picture && frame >= 0 && frame < _count;
    return isThere ? &_sheet->picture->AsSprite(size_t(_first + frame)) : nullptr;
}

std::vector<std::pair<std::string, VfxFrames>> VfxFrames::All() {
    std::vector<std::pair<std::string, VfxFrames>> all;
    // Turning a fixed set into VfxFrames starts the painting if nothing has yet.
    for (const VfxFixedFrames* set : VfxFixedFrames::List()) all.emplace_back(set->_name, *set);
    for (const Kept& set : *kept) all.emplace_back(set.key, VfxFrames(set.sheet, 0, set.count));
    return all;
}

// ---- sets of one size

std::vector<const VfxFixedFrames*>& VfxFixedFrames::List() {
    // Made on first use, because globals in several files register here and the order in which
    // those files start is not defined.
    static std::vector<const VfxFixedFrames*> all;
    return all;
}

VfxFixedFrames::VfxFixedFrames(std::string name, VfxFrames::Plan plan)
    : _name(std::move(name)), _plan(std::move(plan)) {
    // Sets of 4, 6 and 6 frames begin at 0, 4 and 10. This holds only while PaintAll goes through
    // the list in the same order, and a set must be registered before the first PaintAll, which
    // paints once.
    for (const VfxFixedFrames* other : List()) _first += other->_plan.count;
    List().push_back(this);
}

VfxFixedFrames::operator VfxFrames() const {
    PaintAll();
    return {*fixed, _first, _plan.count};
}

void VfxFixedFrames::PaintAll() {
    // Set as soon as painting starts, so calls made meanwhile don't start it again.
    if (*fixed) return;
    std::vector<VfxFrames::Plan> plans;
    for (const VfxFixedFrames* set : List()) plans.push_back(set->_plan);
    *fixed = Paint(std::move(plans));
}
