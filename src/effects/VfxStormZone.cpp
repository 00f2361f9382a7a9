#include "effects/VfxStormZone.h"

#include "effects/VfxPalette.h"
#include "engine/Log.h"
#include "engine/Numbers.h"

// ---- how it is painted

namespace {

constexpr auto& P = VfxPalette::Thunder;
constexpr int STORM_FRAMES = 6;

void PaintCloud(VfxCanvas& canvas, Vec2 centre, float radius) {
    const float across = std::ceil(radius) + 3, down = std::ceil(radius * VfxPixels::RY) + 3;
    for (float dy = -down; dy <= down; ++dy)
        for (float dx = -across; dx <= across; ++dx) {
            const Vec2 at = centre + Vec2{dx, dy};
            const float way = VfxPixels::EDist(dx, dy) / radius;
            canvas.Shadow(at.x, at.y, way / 1.15f, {.peak = 0.62f});
            if (way > 1) continue;
            if (way > 0.9f)
                canvas.Plot(at.x, at.y, way > 0.94f ? P[4] : P[2], 3);
            else
                canvas.Plot(at.x, at.y, P[0], 1);
        }
}

// Other ones in each frame.
void PaintCrackle(VfxCanvas& canvas, Vec2 centre, float radius, float crackle, float frame) {
    const float away = radius * (0.15f + 0.7f * VfxPixels::Hash(crackle + 5, 2 * frame));
    Vec2 from = VfxPixels::Towards(VfxPixels::Turn * VfxPixels::Hash(crackle, 3 * frame + 1)) * away;
    float heading = VfxPixels::Turn * VfxPixels::Hash(crackle, frame);
    const float steps = float(Rounded(8 * VfxPixels::Hash(crackle + 9, frame))) + 4;
    for (float step = 0; step <= steps; ++step) {
        heading += 1.1f * (VfxPixels::Hash(crackle, 7 * frame + step) - 0.5f);
        from += VfxPixels::Towards(heading) * 1.6f;
        if (VfxPixels::EDist(from.x, from.y) > 0.97f * radius) return;
        canvas.Plot(centre.x + from.x, centre.y + from.y, step <= 2 ? P[7] : P[6], 5);
    }
}

void PaintSparkle(VfxCanvas& canvas, Vec2 centre, float radius, float sparkle, float frame) {
    const float away = radius * (0.2f + 0.6f * VfxPixels::Hash(sparkle + 10, frame));
    const Vec2 at = centre + VfxPixels::Towards(VfxPixels::Turn * VfxPixels::Hash(sparkle, frame)) * away;
    canvas.Plot(at.x, at.y, P[7], 6);
}

VfxFrames StormFrames(float radiusM) {
    constexpr float KeysPerUnit = 4, Smallest = 10;
    const float key = float(RoundHalfEven(radiusM * KeysPerUnit));
    const float radius = std::max(key / KeysPerUnit * VfxPixels::PPU, Smallest);
    const float width = std::ceil(2 * radius) + 10, height = std::ceil(radius) + 12;
    if (!VfxFrames::Fits(width, height)) {
        Log::Error(Filled("[VFX] vùng bão bán kính {0:F1}m cần texture {1}×{2} — vượt trần.", radiusM, width, height));
        return {};
    }
    const Vec2 centre{width / 2, height / 2 + 2};
    const auto paint = [radius, centre](VfxCanvas& canvas, int frame) {
        PaintCloud(canvas, centre, radius);
        for (float crackle = 0; crackle < 5; ++crackle) PaintCrackle(canvas, centre, radius, crackle, float(frame));
        for (float sparkle = 20; sparkle < 24; ++sparkle) PaintSparkle(canvas, centre, radius, sparkle, float(frame));
    };
    return VfxFrames::Get("storm " + Fixed(key, 0), {STORM_FRAMES, width, height, centre, paint});
}

}  // namespace

// ---- how it plays

VfxStormZone* VfxStormZone::Play(Node& parent, Vec2 position, float radius, float lifetime) {
    const VfxFrames frames = StormFrames(radius);
    if (!frames) return nullptr;
    Node& place = parent.AddChild("VfxStormZone");
    place.SetPosition(VfxPixels::Snap(position));
    return &place.Add<VfxStormZone>(frames, radius, lifetime);
}

VfxStormZone::VfxStormZone(VfxFrames frames, float radius, float lifetime)
    : _frames(std::move(frames)), _radius(radius), _lifetime(std::max(lifetime, 0.5f)) {}

void VfxStormZone::OnCreate() {
    _storm = node.Add<VfxPicture>(_frames, VfxPixels::SORTING_GROUND);
    _rim = VfxLight::AttachRim(node, _radius);
    _motes = VfxMotes::Attach(node, 0.85f * _radius, 15);
}

void VfxStormZone::OnFrame() {
    constexpr float FADE_TIME = 0.6f;
    const float age = _age.Seconds();
    if (age >= _lifetime) return Destroy(node);
    const float opacity = VfxPixels::Linger(age, _lifetime, FADE_TIME);
    const float flicker = 0.55f + 0.45f * std::sin(11.3f * age) * std::sin(3.7f * age);
    _storm->Show(VfxPixels::FrameAt(age) % STORM_FRAMES);
    _storm->tint = White.WithAlpha(opacity);
    _rim->SetIntensity(P[3], 0.1f * opacity * flicker);
    _motes->SetIntensity(P[4], 0.17f * opacity * flicker);
}
