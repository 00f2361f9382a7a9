#pragma once
// Puts quads on a target, in the order in which they are given, in as few batches as the pages allow.
//
// Coordinates are art pixels from the target's upper left, y downwards. One art pixel becomes `scale` × `scale`
// pixels of the target; corners of upright quads fall on whole target pixels, so nothing ever blurs.

#include <memory>
#include <span>

#include "engine/Picture.h"

struct SDL_Texture;

// What can be drawn on.
struct DrawTarget {
    int width = 0, height = 0;
    SDL_Texture* texture = nullptr;  // of the graphics card; none is the window
    uint32_t* pixels = nullptr;      // without one: 0xAARRGGBB, as windows have it; rows from the top
};

enum class Blend : uint8_t { Normal, Add };

class Painter {
public:
    Painter();
    ~Painter();

    // ---- pictures

    // The sprite with its pivot on `position`.
    void Draw(const Sprite& sprite, Vec2 position, Colour tint = White, bool mirrored = false,
              Blend blend = Blend::Normal);
    // Turned, stretched or sheared: `place` takes sprite pixels (pivot at 0, y down) to art pixels.
    void Draw(const Sprite& sprite, const Transform& place, Colour tint, Blend blend = Blend::Normal);
    // A part of the sprite (in its own pixels) stretched over an area.
    void DrawPart(const Sprite& sprite, const Rect& part, const Rect& area, Colour tint = White,
                  Blend blend = Blend::Normal);
    // Corners keep their size, edges and middle stretch.
    void DrawNineSlice(const Sprite& sprite, const Rect& area, Colour tint = White);
    void DrawTiled(const Sprite& sprite, const Rect& area, Vec2 offset = {}, Colour tint = White);

    // ---- plain shapes

    void Fill(const Rect& area, Colour colour, Blend blend = Blend::Normal);
    void Line(std::span<const Vec2> points, bool closed, float width, Colour colour);
    void Triangles(std::span<const Vec2> corners, Colour colour, Blend blend = Blend::Normal);

    // ---- what everything after is subject to

    // Nothing is drawn outside the intersection of all pushed areas.
    void PushClip(const Rect& area);
    void PopClip();
    const Rect& Clip() const { return _clip; }
    // Turns and stretches what was drawn since `Drawn()` said so: a panel that pops up.
    int Drawn() const;
    void MoveSince(int drawn, const Transform& place);
    // Multiplied into every tint; opacity groups use it.
    void SetOpacity(float opacity) { _opacity = opacity; }
    float Opacity() const { return _opacity; }

    Vec2 Size() const { return _size; }  // of the target, in art pixels
    int Scale() const { return _scale; }
    int Batches() const;  // since Begin: how often the renderer has to change its texture

    // ---- the target; Device (screen) and Camera (textures) call these

    void Begin(const DrawTarget& target, int scale, const Colour* clear);
    void End();  // hands everything over

private:
    struct Work;
    void UseLastClip();

    std::unique_ptr<Work> _work;
    Rect _clip;
    std::vector<Rect> _clips;
    Vec2 _size;
    int _scale = 1;
    float _opacity = 1;
};
