/*
 * Builds a frame around a rectangle from edge and corner pictures, and draws it by repeating each
 * picture over its piece. Build works out the pieces relative to the node, and Draw and Bounds add
 * the node's position, so a moved frame needs no new Build. In these rectangles y grows upwards,
 * so Bottom() is the upper side on the screen.
 */
#include "world/FrameView.h"

FrameSprites FrameSprites::Below(const std::string& path) {
    const auto find = [&](const char* piece) { return Sprites::Find(path + piece); };
    return {find("top"),
            find("bottom"),
            find("left"),
            find("right"),
            find("cornerTopLeft"),
            find("cornerTopRight"),
            find("cornerBottomLeft"),
            find("cornerBottomRight")};
}

Vec2 FrameSprites::SizeOf(const Sprite* sprite) { return sprite ? sprite->Size() / PixelsPerUnit : Vec2{}; }

void FrameView::Build(const FrameSprites& sprites, const Rect& inside) {
    _pieces.clear();
    _bounds = {};
    // A missing side borrows the other's picture, mirrored below; if both are missing, add drops
    // the null.
    const Sprite* left = sprites.left ? sprites.left : sprites.right;
    const Sprite* right = sprites.right ? sprites.right : sprites.left;
    const float topHeight = FrameSprites::SizeOf(sprites.top).y;
    const float bottomHeight = FrameSprites::SizeOf(sprites.bottom).y;
    const float leftWidth = FrameSprites::SizeOf(left).x, rightWidth = FrameSprites::SizeOf(right).x;

    const auto add = [&](const Sprite* sprite, const Rect& area, bool isMirroredX = false, bool isMirroredY = false) {
        if (!sprite || area.width <= 0 || area.height <= 0) return;
        _pieces.push_back({sprite, area, isMirroredX, isMirroredY});
        // The first piece replaces the empty bounds, so that the point 0, 0 isn't counted in when
        // no piece lies there.
        _bounds = _pieces.size() == 1 ? area : _bounds.Union(area);
    };
    add(sprites.top, {inside.x, inside.Bottom(), inside.width, topHeight});
    add(sprites.bottom, {inside.x, inside.y - bottomHeight, inside.width, bottomHeight});
    add(left, {inside.x - leftWidth, inside.y, leftWidth, inside.height}, !sprites.left);
    add(right, {inside.Right(), inside.y, rightWidth, inside.height}, !sprites.right);

    // A corner keeps its size, in the middle of where the two edges would cross.
    const float x[2] = {inside.x - leftWidth / 2, inside.Right() + rightWidth / 2};
    // Half an edge's thickness outside: with inside.y = 0 and a bottom edge 2 units high, the
    // lower corners are centred at y = -1.
    const float y[2] = {inside.Bottom() + topHeight / 2, inside.y - bottomHeight / 2};
    const auto addCorner = [&](const Sprite* own, bool isRight, bool isBottom) {
        const Sprite* sprite = own ? own : sprites.cornerTopLeft;
        // The top left picture stands in for a missing corner, flipped towards its place, so one
        // picture can serve all four.
        add(sprite, Rect::Around({x[isRight], y[isBottom]}, FrameSprites::SizeOf(sprite)), !own && isRight,
            !own && isBottom);
    };
    addCorner(sprites.cornerTopLeft, false, false);
    addCorner(sprites.cornerTopRight, true, false);
    addCorner(sprites.cornerBottomLeft, false, true);
    addCorner(sprites.cornerBottomRight, true, true);
}

void FrameView::Draw(Painter& painter, const View& view) {
    const Vec2 position = node.Position();
    for (const Piece& piece : _pieces) {
        const Rect area{piece.area.x + position.x, piece.area.y + position.y, piece.area.width, piece.area.height};
        if (area.Overlaps(view.area)) DrawPiece(piece, area, painter, view);
    }
}

// Repeats the picture from the lower left corner; the last one is cut where the piece ends.
void FrameView::DrawPiece(const Piece& piece, const Rect& area, Painter& painter, const View& view) const {
    const Vec2 size = piece.sprite->Size() / PixelsPerUnit;
    const Vec2 corner = view.ToPixels({area.x, area.Bottom()});
    // Whole pictures are drawn, so this clip is what cuts the last one; it must be popped again
    // before the next piece.
    painter.PushClip(
        {corner.x, corner.y, area.width * PixelsPerUnit * view.zoom, area.height * PixelsPerUnit * view.zoom});
    const auto firstSeen = [](float from, float seen, float step) {
        // Skips whole steps out of view, yet keeps the pattern fixed to the piece: from 0, seen 7
        // and step 3 start at 6. If the piece begins inside the view, max keeps the start at from.
        return from + std::floor(std::max(0.0f, seen - from) / step) * step;
    };
    const float toX = std::min(area.Right(), view.area.Right()), toY = std::min(area.Bottom(), view.area.Bottom());
    for (float x = firstSeen(area.x, view.area.x, size.x); x < toX; x += size.x)
        for (float y = firstSeen(area.y, view.area.y, size.y); y < toY; y += size.y)
            view.Draw(painter, *piece.sprite,
                      Transform::Of(Vec2{x, y} + size / 2, 0,
                                    {piece.isMirroredX ? -1.0f : 1.0f, piece.isMirroredY ? -1.0f : 1.0f}));
    painter.PopClip();
}

Rect FrameView::Bounds() const {
    const Vec2 position = node.Position();
    return {_bounds.x + position.x, _bounds.y + position.y, _bounds.width, _bounds.height};
}
