#pragma once
// The frames of painted effects. A set is painted on a thread beside the game and lies on one texture; whoever shows
// it joins in when it is done. It belongs to all who show it, and is kept for the next ones while there is room.
//
//     const VfxFixedFrames HoleFrames("hole", {.count = 12, .width = 64, .height = 32, .paint = PaintHole});
//
//     _hole = node.Add<VfxPicture>(HoleFrames, VfxPixels::SORTING_GROUND);
//     _hole->Show(frame);  // in every frame of the game

#include <functional>
#include <memory>
#include <string>

#include "effects/VfxCanvas.h"
#include "engine/Drawing.h"

struct VfxSheet;  // a texture with everything that lies on it

class VfxFrames {
public:
    struct Plan {
        int count;
        float width, height;  // of the canvas
        Vec2 pivot;           // on it
        // Called for each frame, on another thread: it uses nothing but what it captured by value.
        std::function<void(VfxCanvas& canvas, int frame)> paint;
    };

    // Servers name the size of many effects. One that fails this shows nothing.
    static constexpr float MAX_TEX = 512;
    static bool Fits(float width, float height) { return width <= MAX_TEX && height <= MAX_TEX; }

    // The set of this key, which tells its kind and size. None when it is too large, or when all the room is taken by
    // what is on the screen.
    static VfxFrames Get(const std::string& key, const Plan& plan);

    VfxFrames() = default;  // none
    VfxFrames(std::shared_ptr<const VfxSheet> sheet, int first, int count)
        : _sheet(std::move(sheet)), _first(first), _count(count) {}
    explicit operator bool() const { return _sheet != nullptr; }
    const Sprite* At(int frame) const;  // null while it is being painted, and beyond the last one
    int Count() const { return _count; }

    // All that there are, to be looked at.
    static std::vector<std::pair<std::string, VfxFrames>> All();

private:
    std::shared_ptr<const VfxSheet> _sheet;
    int _first = 0, _count = 0;
};

// A set that has one size for all: a global beside its painter. All of them share one texture for the whole run.
class VfxFixedFrames {
public:
    VfxFixedFrames(std::string name, VfxFrames::Plan plan);
    operator VfxFrames() const;

    static void PaintAll();  // early: behind the loading screen

private:
    friend class VfxFrames;
    static std::vector<const VfxFixedFrames*>& List();

    const std::string _name;
    const VfxFrames::Plan _plan;
    int _first = 0;  // of its frames among all of them
};

// A frame of a set, as it is seen in the world.
class VfxPicture : public SpriteView {
public:
    VfxPicture(VfxFrames frames, int order) : _frames(std::move(frames)) { this->order = order; }

    void Show(int frame) { sprite = _frames.At(frame); }

private:
    const VfxFrames _frames;
};
