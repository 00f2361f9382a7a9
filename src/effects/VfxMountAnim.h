#pragma once
// The fire that goes with a mount: wisps circle it while it stands, flames flicker at its feet, every step strikes
// fire, and so does its rider on whatever he hits. It sits on a node below the mount's and watches how that moves.

#include "effects/VfxPixels.h"
#include "engine/Figure.h"

class OneShotEffect;

class VfxMountAnim : public Component {
public:
    static bool HasSet(int set);

    VfxMountAnim(Figure& mount, int set);
    int Set() const { return _set; }

    void PlayHit(const Node& target);

    void OnCreate() override;
    void OnLateFrame() override;

private:
    class Layer;
    using Frames = std::vector<const Sprite*>;

    struct Wisp {
        int size;           // 0 is large, 2 small
        float age, life;    // seconds
        float phase, turn;  // where on its circle it began, and seconds for one round
        float radius, rise;
        Colour tint;
    };
    struct Flicker {
        Vec2 at;  // in pixels from the mount's feet, as all places here
        float age;
        bool isBehind, mirrored;
    };
    // A picture for this moment.
    struct Flame {
        const Sprite* sprite;
        Vec2 at;
        Colour tint;
        bool isBehind, mirrored;
    };

    Frames FramesOf(const std::string& clip) const;
    bool IsBig() const;
    void Measure();
    void AddWisps();
    void Roll(Wisp& wisp) const;
    void AgeWisps(float seconds);
    void AgeFlickers(float seconds);
    Flame Look(const Wisp& wisp) const;
    Flame Look(const Flicker& flicker) const;
    void FollowFeet();
    void Step(Vec2 foot);
    void PlayDeath();

    const Ref<Figure> _mount;
    const int _set;
    const Frames _loops[3], _fades[3], _ground;  // wisps by size

    std::string _clip, _pose;  // of the mount, as of the last frame
    Rect _box;                 // of the animal, as it last stood
    std::vector<Wisp> _wisps;
    std::vector<Flicker> _flickers;
    std::vector<Flame> _flames;  // all of them, as they are seen now
    float _untilFlicker = 0;
    double _lastStepAt = 0;
    std::vector<Ref<OneShotEffect>> _hits;
};
