/*
 * Runs a round effect on the ground from a VfxZoneKind, which supplies the sizes, the painting and
 * the light. Lay gets the frames first and makes a node only if there are some. OnCreate then
 * attaches picture, rim and motes, and OnFrame drives them by age until the lifetime is over and
 * the node goes.
 */
#include "effects/VfxZone.h"

#include "engine/Log.h"
#include "engine/Numbers.h"

static VfxFrames Frames(const VfxZoneKind& kind, float radiusM) {
    constexpr float KeysPerUnit = 4;
    // Rounded to quarters of a unit, so that zones of nearly the same radius share a name and its
    // frames.
    const float key = float(RoundHalfEven(radiusM * KeysPerUnit));
    const float radius = std::max(key / KeysPerUnit * VfxPixels::PPU, kind.smallest);
    const float width = std::ceil(2 * radius) + 10, height = std::ceil(radius) + 8 + 2 * kind.roomAbove;
    if (!VfxFrames::Fits(width, height)) {
        Log::Error(Filled("[VFX] {0} bán kính {1:F1}m cần texture {2}×{3} — vượt trần.", kind.logName, radiusM, width,
                          height));
        return {};
    }
    // Moved down to leave room above: radius 40 and roomAbove 3 give a height of 54 and a centre
    // at 30, with 24 below it.
    const Vec2 centre{width / 2, height / 2 + kind.roomAbove};
    const auto paint = [paint = kind.paint, centre, radius](VfxCanvas& canvas, int frame) {
        paint(canvas, centre, radius, frame);
    };
    const std::string name = kind.name + (" " + Fixed(key, 0));
    const VfxFrames moving = VfxFrames::Get(name, {kind.frames, width, height, centre, paint});
    // Whoever stands in it has to see it.
    return moving ? moving : VfxFrames::Get(name + " still", {1, width, height, centre, paint});
}

VfxZone* VfxZone::Lay(const VfxZoneKind& kind, Node& parent, Vec2 position, float radius, float lifetime) {
    VfxFrames frames = Frames(kind, radius);
    if (!frames) return nullptr;
    return &VfxPixels::AddPlace(parent, kind.name, position).Add<VfxZone>(kind, std::move(frames), radius, lifetime);
}

VfxZone::VfxZone(const VfxZoneKind& kind, VfxFrames frames, float radius, float lifetime)
    : _kind(kind), _frames(std::move(frames)), _radius(radius), _lifetime(std::max(lifetime, 0.5f)) {}

void VfxZone::OnCreate() {
    _picture = node.Add<VfxPicture>(_frames, VfxPixels::SORTING_GROUND);
    _rim = VfxLight::AttachRim(node, _radius);
    _motes = VfxMotes::Attach(node, _kind.motesReach * _radius, _kind.motes);
}

void VfxZone::OnFrame() {
    const float age = _age.Seconds();
    if (age >= _lifetime) return Destroy(node);
    // Stays 1 until the last `fadeTime` seconds: with a lifetime of 3 and a fade of 0.5, age 2.75
    // gives 0.5.
    const float left = Clamp01((_lifetime - age) / _kind.fadeTime);
    _picture->Show(VfxPixels::FrameAt(age) % _frames.Count());
    _picture->tint = White.WithAlpha(VfxPixels::Appear(age) * left);
    _kind.shine(*_rim, *_motes, age, VfxPixels::AppearLead(age) * left);
}
