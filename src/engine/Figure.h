#pragma once
// Figures made of named parts, moved by named clips.
//
// A part shows the sprite `<set>/<part>/<pose>`; changing what a figure wears means changing a part's set. A
// figure of a single part (a monster) shows `<set>/<pose>`. A pose that has no picture of a part goes without it.

#include <map>

#include "engine/Drawing.h"

struct Clip {
    std::string name;                // "idle", "move", "attack", "damaged", "death"
    std::vector<std::string> poses;  // "move_0" …
    float framesPerSecond = 6;
    bool loops = true;

    bool operator==(const Clip&) const = default;
};

struct FigureKind {
    std::string set;                                        // "figure/boy", "monster/slime"
    std::vector<std::string> parts;                         // back to front; none: a single part
    std::map<std::string, std::vector<std::string>> order;  // another order for certain poses
    std::vector<Clip> clips;

    bool operator==(const FigureKind&) const = default;
};

class Figure : public Drawable {
public:
    // Begins anew with the kind's own parts and its first clip.
    void SetKind(const FigureKind& kind);

    // ---- parts

    bool HasPart(std::string_view part) const { return Find(part) != nullptr; }
    void SetPart(std::string_view part, const std::string& set);  // "ItemTexture/helmet/helmet_3"
    void ResetPart(std::string_view part);                        // back to the kind's own set
    const std::string& PartSet(std::string_view part) const;

    Vec2 offset;  // in pixels, towards the right and up; a rider sits higher
    Colour tint = White;
    Colour glow = Clear;  // its own picture once more as light, as strong as this one's opacity
    const Sprite* shadow = nullptr;

    // ---- clips

    // Goes on with a clip that is playing already, at the new speed, unless told to restart. Without such a clip
    // nothing changes.
    void Play(std::string_view clip, float speed = 1, bool restart = false);
    void Skip(float seconds);  // shows the clip from there on
    void SkipPose();           // or from its next pose on
    const std::string& Playing() const;
    const std::string& Pose() const;                        // that it shows now
    float PlayedSeconds() const { return float(_played); }  // of the clip, at the speed it had
    float ClipLength(std::string_view clip) const;          // seconds at speed 1
    bool IsOver() const;                                    // a clip that does not loop has shown its last pose
    void SetSpeed(float speed);                             // from 0.01; 0 freezes

    void OnFrame() override;
    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;
    Rect VisibleBounds() const;

private:
    struct Pictures;
    struct PlayableClip;
    using Look = std::vector<const Sprite*>;  // one part's sprite in each pose

    struct Part {
        std::string name, set;
        const Look* look;
    };

    Part* Find(std::string_view part);
    const Part* Find(std::string_view part) const { return const_cast<Figure*>(this)->Find(part); }
    const PlayableClip* FindClip(std::string_view clip) const;
    void Wear(Part& part, const std::string& set);
    void ShowPose();

    std::shared_ptr<Pictures> _pictures;  // shared by all figures of the kind
    std::vector<Part> _parts;
    const PlayableClip* _clip = nullptr;
    double _played = 0;
    float _speed = 1;
    size_t _pose = 0;
    mutable Rect _area;  // of the pose in pixels from the figure's feet
    mutable bool _areaIsKnown = false;
};
