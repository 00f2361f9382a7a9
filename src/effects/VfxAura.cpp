/*
 * Paints the auras as looping frames and puts them together on a node. Each entry of the registry
 * holds a ring, and for the first three ranks two sets of sparks, in a size for walkers and one
 * for riders. A new id or a change of mount makes Rebuild throw away all children and add the
 * parts of the matching size. OnFrame then shows the same frame number on every part, which keeps
 * ring and sparks in step.
 */
#include "effects/VfxAura.h"

#include <optional>

#include "effects/VfxLight.h"
#include "effects/VfxPalette.h"

// ---- how it is painted

namespace {

constexpr int FRAMES = 24;  // of a third of a turn: then the ring looks as at first

using VfxPalette::Colours;
using VfxPixels::Towards;
using VfxPixels::Turn;

// Three bright arcs with fading tails.
void PaintArcs(VfxCanvas& canvas, Vec2 centre, float radius, const Colours& P, float turned, size_t bright, size_t dark,
               int rank) {
    // The way round is about 6.3 radii long, so 18 samples per pixel of radius are nearly three
    // per pixel and leave no gaps.
    const int steps = std::max(64, int(18 * radius));
    for (int i = 0; i < steps; ++i) {
        const float angle = Turn * float(i) / float(steps);
        // Runs from 0 to 1 three times round the ring, which makes the three arcs. A place 0.05 of
        // a turn past `turned` gives 0.15 and so the tone `bright - 1`.
        const float behind = VfxPixels::Frac(3 * (angle - turned) / Turn);
        const size_t tone = behind < 0.07f ? bright : behind < 0.2f ? bright - 1 : behind < 0.44f ? dark + 1 : dark;
        canvas.Plot(centre + Towards(angle) * radius, P[tone], rank);
    }
}

// Each spike is three pixels long and thins out: the densities are 0.78, 0.56 and 0.33. A count of
// 0 paints none.
void PaintSpikes(VfxCanvas& canvas, Vec2 centre, float radius, const Colours& P, float turned, int count) {
    for (int i = 0; i < count; ++i)
        for (float out = 1; out <= 3; ++out) {
            const Vec2 at = centre + Towards(turned + Turn * (float(i) + 0.5f) / float(count)) * (radius + out);
            canvas.Plot(at, P[4], 2, 1 - out / 4.5f);
        }
}

void PaintRunes(VfxCanvas& canvas, Vec2 centre, float radius, const Colours& P, float turned) {
    constexpr int Slots = 6;
    constexpr const char* RUNES[] = {"#.#.#.#.#", ".#.###.#.", "#.#####.#"};  // three rows of three pixels
    for (int slot = 0; slot < Slots; ++slot) {
        const Vec2 at = centre + Towards(turned + Turn * float(slot) / Slots) * radius;
        // Rounded once for the whole rune, so its pixels stay together as it moves.
        const Vec2 middle{std::round(at.x), std::round(at.y)};
        // The place in the string gives column and row: 5 is column 2 of row 1, one pixel right of
        // the middle. The middle pixel is brighter and has the higher rank.
        for (int i = 0; i < 9; ++i)
            if (RUNES[slot % 3][i] == '#')
                canvas.Plot(middle + Vec2{float(i % 3 - 1), float(i / 3 - 1)}, P[i == 4 ? 7 : 6], i == 4 ? 7 : 6);
    }
}

VfxFrames::Plan Ring(const Colours& P, int rank, float radiusM) {
    const float radius = radiusM * VfxPixels::PPU;
    // Half the width is at least 1.22 radii + 3, which holds the spikes that reach to radius + 3.
    const float width = std::ceil(2.44f * radius) + 6, height = std::ceil(1.22f * radius) + 6;
    const Vec2 centre = Vec2{width, height} / 2;
    // Captured by value, because the plan leaves this function with the painter inside. This
    // copies the palette too, though `P` is a reference.
    const auto paint = [=](VfxCanvas& canvas, int frame) {
        constexpr float RoomForTwo = 10;
        const float turned = Turn / 3 * float(frame) / FRAMES;
        canvas.EllipseRing(centre, radius + 1, VfxPalette::Dark.WithAlpha(0.42f), 1, 0);
        PaintArcs(canvas, centre, radius, P, turned, 7, 4, 4);
        canvas.EllipseRing(centre, radius - 1, P[3], 1, 3);
        // The inner arcs turn the other way. Below ten pixels of radius there is no room for them.
        if (rank == 1 && radius >= RoomForTwo) PaintArcs(canvas, centre, 0.52f * radius, P, -turned, 6, 3, 3);
        // Spike counts must be multiples of three, so that a third of a turn brings each spike to
        // the place of another.
        PaintSpikes(canvas, centre, radius, P, turned, rank == 1 ? 6 : rank == 2 ? 3 : 0);
        PaintRunes(canvas, centre, radius, P, turned);
    };
    return {.count = FRAMES, .width = width, .height = height, .pivot = centre, .paint = paint};
}

// Half of the sparks rise behind the figure, the others before it and less high.
VfxFrames::Plan Sparks(const Colours& P, int rank, float radiusM, bool isNear) {
    constexpr float Rise = 1.15f * VfxPixels::PPU, Faintest = 0.18f;
    constexpr int Counts[] = {12, 8, 6};
    // Works for ranks 1 to 3 only; Size builds no sparks for higher ones.
    const int count = Counts[rank - 1];
    const float radius = radiusM * VfxPixels::PPU;
    const float width = std::ceil(2.8f * radius) + 8, height = std::ceil(radius + Rise) + 8;
    const Vec2 ground{width / 2, height - radius / 2 - 4};
    const auto paint = [=](VfxCanvas& canvas, int frame) {
        for (int spark = 0; spark < count; ++spark) {
            // The half step keeps sparks off the line between near and far, so with these even
            // counts each half gets the same number.
            const float number = float(spark), angle = Turn * (number + 0.5f) / float(count);
            if ((std::sin(angle) > 0) != isNear) continue;
            // Each spark lives once per loop, shifted by its number. Spark 3 of 12 has at frame 6
            // a life of 0.25 + 0.25 = 0.5, halfway up and at its brightest.
            const float life = std::fmod(float(frame) / FRAMES + number / float(count), 1.0f);
            const float brightness = std::sin(float(M_PI) * life);
            // Hides both ends of a life, so the jump from the top back to the ground is not seen.
            if (brightness < Faintest) continue;
            // Scatters the sparks between 0.86 and 1.16 radii. It depends on the number alone, so
            // a spark keeps its distance in every frame.
            Vec2 at = ground + Towards(angle) * radius * (0.86f + 0.3f * std::fmod(0.37f * number, 1.0f));
            at.x += (0.5f + 1.8f * life) * std::sin(1.7f * number + Turn * life);
            at.y -= Rise * life * (isNear ? 0.62f : 1);
            if (brightness > 0.62f)
                canvas.Sparkle(at, P[7], P[6], 8);
            else if (brightness > 0.36f)
                canvas.Sparkle(at, P[6], P[5], 8);
            else
                canvas.Plot(at, P[5], 8);
        }
    };
    return {.count = FRAMES, .width = width, .height = height, .pivot = ground, .paint = paint};
}

// ---- the auras that there are

constexpr float GROUND_R = 0.58f, GROUND_R_MOUNTED = 0.85f;  // world units

struct Size {
    Size(const std::string& name, const Colours& P, int rank, float radius)
        : radius(radius), ring(name + " ring", Ring(P, rank, radius)) {
        constexpr int LastWithSparks = 3;
        // Leaves both sets empty, which Rebuild tests before it adds them.
        if (rank > LastWithSparks) return;
        farSparks.emplace(name + " far sparks", Sparks(P, rank, radius, false));
        nearSparks.emplace(name + " near sparks", Sparks(P, rank, radius, true));
    }
    const float radius;
    const VfxFixedFrames ring;
    std::optional<const VfxFixedFrames> farSparks, nearSparks;
};

struct Kind {
    Kind(int rank, const Colours& P)
        : id("aura_merit_" + std::to_string(rank)),
          P(P),
          onFoot(id, P, rank, GROUND_R),
          mounted(id + " mounted", P, rank, GROUND_R_MOUNTED) {}
    // Must stay declared before the sizes: members are initialised in the order of their
    // declaration, and both sizes take their names from it.
    const std::string id;
    const Colours& P;
    const Size onFoot, mounted;
};

const Kind REGISTRY[] = {{1, VfxPalette::Blood}, {2, VfxPalette::Gold}, {3, VfxPalette::Rose}, {4, VfxPalette::Leaf}};

}  // namespace

// ---- how it plays

void VfxAura::OnCreate() { node.SetUnturned(true); }

void VfxAura::SetAura(const std::string& id) {
    // Stores the new id and compares the old one, so setting the same id again costs no rebuild.
    if (std::exchange(_id, id) != id) Rebuild();
}

void VfxAura::SetMounted(bool mounted) {
    if (std::exchange(_mounted, mounted) != mounted) Rebuild();
}

void VfxAura::Rebuild() {
    constexpr int Behind = -100, Before = 100;  // all that the figure consists of
    constexpr float RIM_INTENSITY = 0.26f;
    while (!node.Children().empty()) Destroy(*node.Children().front());
    // OnFrame walks this list, so it must not keep the parts just destroyed.
    _parts.clear();
    const auto kind = std::ranges::find(REGISTRY, _id, &Kind::id);
    // An unknown id ends here, with the former aura already gone.
    if (kind == std::end(REGISTRY)) return;

    const Size& size = _mounted ? kind->mounted : kind->onFoot;
    AddPart(size.ring, VfxPixels::SORTING_GROUND, true);
    VfxLight& rim = VfxLight::AttachRim(node, size.radius);
    rim.besideGroup = true;
    rim.SetIntensity(kind->P[4], RIM_INTENSITY);
    if (size.farSparks) AddPart(*size.farSparks, Behind, false);
    if (size.nearSparks) AddPart(*size.nearSparks, Before, false);
}

void VfxAura::AddPart(VfxFrames frames, int order, bool onGround) {
    VfxPicture& part = node.AddChild("Part").Add<VfxPicture>(std::move(frames), order);
    part.besideGroup = onGround;
    _parts.emplace_back(part);
}

void VfxAura::OnFrame() {
    // The age belongs to the aura and not to its parts, so after a rebuild the loop goes on where
    // it was.
    for (const auto& part : _parts) part->Show(VfxPixels::FrameAt(_age.Seconds()) % FRAMES);
}
