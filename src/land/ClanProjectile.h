#pragma once
// A shot on its way: a bolt that flies straight and on past its target, or a ball that flies high while a circle warns
// of where it will burst. It hurts nobody: what it does, the server says.

#include <array>
#include <string>

#include "engine/Drawing.h"

class CircleZone;
struct BuildingKind;

class ClanProjectile : public Drawable {
public:
    struct Options {
        const BuildingKind* type = nullptr;  // of the turret, whose pictures it has
        std::string skin = {};
        float arcHeight = 0;       // 0: straight
        float dangerDiameter = 0;  // 0: no circle
    };
    // It reaches `to` after so many seconds, and at the same speed `end`, which lies there or farther on.
    static ClanProjectile& Spawn(Node& parent, Vec2 from, Vec2 to, Vec2 end, float seconds, const Options& options);

    void OnFrame() override;
    void OnDestroy() override;
    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;

private:
    static constexpr size_t Directions = 16;  // nothing is ever turned: it has a picture for each

    float Height() const;  // over the ground

    std::array<const Sprite*, Directions> _pictures{};  // towards the right, then against the clock
    Vec2 _from, _end;
    float _seconds = 1, _elapsed = 0;  // of the whole flight
    float _arcHeight = 0;
    Ref<CircleZone> _danger;
};
