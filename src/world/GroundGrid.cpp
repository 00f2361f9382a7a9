/*
 * Draws a floor of pictures that is worked out anew for each view. Lay stores the pictures and the
 * cell range, Draw takes from Seen the cells under the view, picks a picture for each with
 * HashIndex and scales it to the cell. Seen and Bounds both measure from the corner of cell (0,
 * 0), half a cell before `_middle`.
 */
#include "world/GroundGrid.h"

#include "engine/Numbers.h"
#include "ui/YSorter.h"

void GroundGrid::Lay(std::vector<const Sprite*> sprites, Vec2 cellSize, Vec2 middle, const Range& cells) {
    _sprites = std::move(sprites);
    _cellSize = cellSize;
    _middle = middle;
    _cells = cells;
}

// Unsigned arithmetic wraps, so negative cells work too. `count` must not be 0. With 4 pictures,
// cell (1, 0) gives 73856093 % 4 = 1.
size_t GroundGrid::HashIndex(int column, int row, size_t count) {
    return (uint32_t(column) * 73856093u ^ uint32_t(row) * 19349663u) % uint32_t(count);
}

GroundGrid::Range GroundGrid::Seen(const Rect& area) const {
    const Vec2 corner = node.Position() + _middle - _cellSize / 2;  // of the cell (0, 0)
    const Vec2 from = (area.Corner() - corner) / _cellSize, to = (area.Corner() + area.Size() - corner) / _cellSize;
    // Rounds down, not towards 0: with cells 4 wide and the corner at -2, x = -3 gives -0.25,
    // which is cell -1.
    const auto cellAt = [](float at) { return Saturated<int>(std::floor(double(at))); };
    return {std::max(_cells.firstColumn, cellAt(from.x)), std::min(_cells.lastColumn, cellAt(to.x)),
            std::max(_cells.firstRow, cellAt(from.y)), std::min(_cells.lastRow, cellAt(to.y))};
}

void GroundGrid::Draw(Painter& painter, const View& view) {
    if (_sprites.empty()) return;
    const Range seen = Seen(view.area);
    const Vec2 origin = node.Position() + _middle;
    for (int column = seen.firstColumn; column <= seen.lastColumn; ++column)
        for (int row = seen.firstRow; row <= seen.lastRow; ++row) {
            const Sprite& sprite = *_sprites[HashIndex(column, row, _sprites.size())];
            const Vec2 centre = origin + Vec2{float(column), float(row)} * _cellSize;
            Vec2 scale = _cellSize * PixelsPerUnit / sprite.Size();
            // Whole pixels meet by themselves; stretched ones might leave a seam.
            if (scale != Vec2{1, 1}) scale = {TileSeam::Grow(scale.x), TileSeam::Grow(scale.y)};
            view.Draw(painter, sprite, Transform::Of(centre, 0, scale));
        }
}

Rect GroundGrid::Bounds() const {
    const Vec2 corner = node.Position() + _middle - _cellSize / 2;
    const Vec2 first{float(_cells.firstColumn), float(_cells.firstRow)};
    // Both ends count, hence the + 1; the default range 0 to -1 gives a size of 0.
    const Vec2 count{float(_cells.lastColumn - _cells.firstColumn + 1), float(_cells.lastRow - _cells.firstRow + 1)};
    const Vec2 from = corner + first * _cellSize;
    return {from.x, from.y, count.x * _cellSize.x, count.y * _cellSize.y};
}
