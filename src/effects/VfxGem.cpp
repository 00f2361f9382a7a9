/*
 * Shows a gem in two phases told apart by _landed: until it is set the gem grows and then loops
 * through its glitter, afterwards it bursts and its node is destroyed. Frames are chosen by
 * elapsed time, so a slow game skips some and keeps pace.
 */
#include "effects/VfxGem.h"

#include "ui/YSorter.h"

VfxGem& VfxGem::Play(Node& parent, Vec2 position, float diameter) {
    constexpr float ART_DIAMETER_M = 3.5f;
    Node& place = VfxPixels::AddPlace(parent, "VfxGem", position);
    // Set before the component is added, since OnCreate reads the scale. A diameter of 7 gives a
    // scale of 2.
    place.SetScale(Vec2{1, 1} * (diameter / ART_DIAMETER_M));
    return place.Add<VfxGem>();
}

void VfxGem::OnCreate() {
    _gem = node.Add<SpriteView>();
    // Among grass and flowers, by its lower edge.
    constexpr float Below = 0.8f, OrdersPerUnit = 10;
    const Vec2 at = node.Position();
    _gem->order = YSorter::OrderAt(at.y - Below * node.Scale().y, at.x, OrdersPerUnit, YSorter::BehindFigures);
}

void VfxGem::OnImpact() { _gem->order = VfxPixels::SORTING_OVERHEAD; }

void VfxGem::OnFrame() {
    constexpr int GROW_FRAMES = 4, HOLD_FRAMES = 7, SHATTER_COUNT = 10;
    constexpr float SPAWN_FPS = 14, SHATTER_FPS = 16;
    if (_landed) {
        const int frame = int(_landed->Seconds() * SHATTER_FPS);
        // Ten frames at 16 a second: it is gone after 0.625 seconds.
        if (frame >= SHATTER_COUNT) return Destroy(node);
        return Show("fx/gem_shatter/", frame);
    }
    const int frame = int(_age.Seconds() * SPAWN_FPS);
    if (frame < GROW_FRAMES) return Show("fx/gem_grow/", frame);
    // Frames 4 to 10 show pictures 0 to 6, and frame 11 starts again at 0.
    Show("fx/gem_hold/", (frame - GROW_FRAMES) % HOLD_FRAMES);
}

// It is drawn like all pictures, but in the grain of painted effects.
void VfxGem::Show(const char* set, int frame) {
    // A copy, because its scale is changed, and a member, because the view keeps a pointer to it.
    _shown = Sprites::Get(set + std::to_string(frame));
    _shown.pixelsPerUnit = VfxPixels::PPU;
    _gem->sprite = &_shown;
}
