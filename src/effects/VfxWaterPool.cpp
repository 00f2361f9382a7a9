#include "effects/VfxWaterPool.h"

#include "effects/VfxPalette.h"
#include "engine/Log.h"
#include "engine/Numbers.h"

// ---- how it is painted

namespace {

constexpr auto& P = VfxPalette::Water;
constexpr int POOL_FRAMES = 6;

// Rings that run outwards, bent by three waves round the pool.
float Ripple(float way, float angle, float passed) {
    const float tide = VfxPixels::Turn * passed;
    return std::sin(3.2f * float(M_PI) * way - tide + 0.9f * std::sin(4 * passed + 3 * angle) +
                    0.5f * std::sin(7 * angle - 2 * passed) + 0.25f * std::sin(13 * angle));
}

void PaintWater(VfxCanvas& canvas, Vec2 centre, Vec2 from, float radius, float passed) {
    const float away = VfxPixels::EDist(from.x, from.y), way = away / radius;
    const Vec2 at = centre + from;
    canvas.Shadow(at.x, at.y, way / 1.18f, {.peak = 0.55f, .floor = 0.26f});
    if (way > 1) return;
    const float ripple = Ripple(way, std::atan2(2 * from.y, from.x), passed);
    const bool glints = way < 0.9f && VfxPixels::Hash(float(Rounded(40 * passed + 0.9f * from.x)),
                                                      float(Rounded(1.3f * from.y))) > 0.93f;
    if (glints)
        canvas.Plot(at.x, at.y, P[7], 6);
    else if (way > 0.93f)
        canvas.Plot(at.x, at.y, P[1], 2);  // the shore
    else if (ripple > 0.8f)
        canvas.Plot(at.x, at.y, P[6], 5);
    else if (ripple > 0.3f)
        canvas.Plot(at.x, at.y, P[4], 4);
    else
        canvas.Plot(at.x, at.y, ripple > -0.5f ? P[3] : P[2], 3);
}

void PaintDroplet(VfxCanvas& canvas, Vec2 centre, float number, float radius, float passed) {
    const float angle = VfxPixels::Turn * VfxPixels::Hash(number, 2);
    const float away = radius * (0.25f + 0.6f * VfxPixels::Hash(number, 6));
    const Vec2 base = centre + VfxPixels::Towards(angle) * away;
    const float height = 4 * std::sin(float(M_PI) * std::fmod(passed + number / 10, 1.0f));
    for (float rise = 0; rise < height; ++rise)
        canvas.Plot(base.x, base.y - rise, rise > 0.6f * height ? P[7] : P[5], 6);
}

VfxFrames PoolFrames(float radiusM) {
    constexpr float KeysPerUnit = 4, Smallest = 8;
    const float key = float(RoundHalfEven(radiusM * KeysPerUnit));
    const float radius = std::max(key / KeysPerUnit * VfxPixels::PPU, Smallest);
    const float width = std::ceil(2 * radius) + 10, height = std::ceil(radius) + 14;
    if (!VfxFrames::Fits(width, height)) {
        Log::Error(Filled("[VFX] ao nước bán kính {0:F1}m cần texture {1}×{2} — vượt trần.", radiusM, width, height));
        return {};
    }
    const Vec2 centre{width / 2, height / 2 + 3};
    const auto paint = [radius, centre](VfxCanvas& canvas, int frame) {
        const float passed = float(frame) / POOL_FRAMES;
        const float across = std::ceil(radius) + 3, down = std::ceil(radius * VfxPixels::RY) + 3;
        for (float dy = -down; dy <= down; ++dy)
            for (float dx = -across; dx <= across; ++dx) PaintWater(canvas, centre, {dx, dy}, radius, passed);
        for (float droplet = 0; droplet < 10; ++droplet) PaintDroplet(canvas, centre, droplet, radius, passed);
    };
    return VfxFrames::Get("pool " + Fixed(key, 0), {POOL_FRAMES, width, height, centre, paint});
}

}  // namespace

// ---- how it plays

VfxWaterPool* VfxWaterPool::Play(Node& parent, Vec2 position, float radius, float lifetime) {
    const VfxFrames frames = PoolFrames(radius);
    if (!frames) return nullptr;
    Node& place = parent.AddChild("VfxWaterPool");
    place.SetPosition(VfxPixels::Snap(position));
    return &place.Add<VfxWaterPool>(frames, radius, lifetime);
}

VfxWaterPool::VfxWaterPool(VfxFrames frames, float radius, float lifetime)
    : _frames(std::move(frames)), _radius(radius), _lifetime(std::max(lifetime, 0.5f)) {}

void VfxWaterPool::OnCreate() {
    _water = node.Add<VfxPicture>(_frames, VfxPixels::SORTING_GROUND);
    _rim = VfxLight::AttachRim(node, _radius);
    _motes = VfxMotes::Attach(node, 0.9f * _radius, 14);
}

void VfxWaterPool::OnFrame() {
    constexpr float FADE_TIME = 0.5f;
    const float age = _age.Seconds();
    if (age >= _lifetime) return Destroy(node);
    const float opacity = VfxPixels::Linger(age, _lifetime, FADE_TIME);
    _water->Show(VfxPixels::FrameAt(age) % POOL_FRAMES);
    _water->tint = White.WithAlpha(opacity);
    _rim->SetIntensity(VfxPalette::Water[3], 0.11f * opacity * (0.85f + 0.15f * std::sin(4.2f * age)));
    _motes->SetIntensity(VfxPalette::Water[4], 0.16f * opacity);
}
