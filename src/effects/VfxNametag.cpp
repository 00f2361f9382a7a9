/*
 * Picks the frames of an animated plate by tier, makes room for them round the text, and draws the
 * current one centred on the name. SetTier fills the frame list that Draw and Bounds read; while
 * it is empty, nothing is drawn and the bounds are empty.
 */
#include "effects/VfxNametag.h"

#include "effects/VfxPixels.h"
#include "engine/Canvas.h"
#include "engine/Text.h"
#include "ui/YSorter.h"

void VfxNametag::OnCreate() {
    besideGroup = true;
    order = YSorter::ORDER_MAX + 1;
    depth = 1;
}

void VfxNametag::SetTier(int tier) {
    tier = std::clamp(tier, 0, MAX_TIER);
    // The tier starts at 0, so a first call with 0 returns here and leaves the text's size and
    // margin alone.
    if (std::exchange(_tier, tier) == tier) return;
    _frames = Sprites::AllBelow("Nametag/" + _plates + "_" + std::to_string(tier) + "/");
    _name->SetSize(_frames.empty() ? TextSize::Normal : TextSize::Small);

    // The name stands on the pictures' pivot.
    float above = 0, below = 0;
    for (const Sprite* frame : _frames) {
        above = std::max(above, frame->pivot.y);
        below = std::max(below, float(frame->height) - frame->pivot.y);
    }
    // Measured after SetSize, because the margin is only what the pictures need beyond half the
    // height of the resized name.
    const float half = _frames.empty() ? 0 : _name->PreferredSize().y / 2;
    _name->SetMargin({.top = above * UnitsPerPixel - half, .bottom = below * UnitsPerPixel - half});
}

// All plates of a tier move in step.
void VfxNametag::Draw(Painter& painter, const View& view) {
    if (_frames.empty() || !_name || !_name->IsShown()) return;
    _canvas->PlaceIn(view);
    constexpr Vec2 RoomForAccents{0, 1};  // above the letters
    const auto frame = size_t(Clock::Time() * VfxPixels::FPS) % _frames.size();
    painter.Draw(*_frames[frame], _name->ScreenArea().Centre() / UnitsPerPixel - RoomForAccents,
                 White.WithAlpha(_name->SeenOpacity()));
}

Rect VfxNametag::Bounds() const {
    constexpr float Overhang = 2;  // on both sides of the names, in world units
    return _frames.empty() || !_canvas ? Rect() : _canvas->Bounds().Grown(Overhang);
}
