#pragma once
// Ground made of square pictures. Which one lies in a cell follows from the cell alone, so a place always looks the
// same, nothing is kept for it, and every camera gets the cells that it sees.

#include <vector>

#include "engine/Drawing.h"

class GroundGrid : public Drawable {
public:
    // Cells by column and row, the last ones included.
    struct Range {
        int firstColumn = 0, lastColumn = -1;
        int firstRow = 0, lastRow = -1;
    };

    // `middle` is that of the cell (0, 0), from the node.
    void Lay(std::vector<const Sprite*> sprites, Vec2 cellSize, Vec2 middle, const Range& cells);

    static size_t HashIndex(int column, int row, size_t count);

    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;

    // ---- used nowhere else

    Range Seen(const Rect& area) const;

private:
    std::vector<const Sprite*> _sprites;
    Vec2 _cellSize{1, 1}, _middle;
    Range _cells;
};
