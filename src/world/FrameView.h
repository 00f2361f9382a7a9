#pragma once
// A decorative frame that lies outside a rectangle: four edges of repeated pictures and four corners. The maps and the
// safe zones have one.

#include <string>
#include <vector>

#include "engine/Drawing.h"

// Any may be missing. A side or a corner without a picture shows that of its counterpart, mirrored.
struct FrameSprites {
    const Sprite *top = nullptr, *bottom = nullptr, *left = nullptr, *right = nullptr;
    const Sprite *cornerTopLeft = nullptr, *cornerTopRight = nullptr;
    const Sprite *cornerBottomLeft = nullptr, *cornerBottomRight = nullptr;

    static FrameSprites Below(const std::string& path);  // "border/hedge/"
    static Vec2 SizeOf(const Sprite* sprite);            // in the world; none has none
};

class FrameView : public Drawable {
public:
    // Round an area relative to the node.
    void Build(const FrameSprites& sprites, const Rect& inside);

    struct Piece {
        const Sprite* sprite;
        Rect area;
        bool isMirroredX = false, isMirroredY = false;
    };
    const std::vector<Piece>& Pieces() const { return _pieces; }

    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;

private:
    void DrawPiece(const Piece& piece, const Rect& area, Painter& painter, const View& view) const;

    std::vector<Piece> _pieces;
    Rect _bounds;
};
