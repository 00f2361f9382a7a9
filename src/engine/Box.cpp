/*
 * Lays out child elements in a column, row, grid or layers, and draws the frame and fill behind
 * them. Measuring comes first: NaturalWidth and NaturalHeight ask the children what they need.
 * Arrange then divides the real size and puts each child in its place. Rows and grids use the same
 * helper for both, ShareWidth and PlaceCells, so that measured and final sizes follow the same
 * rules. Children with an `at` take no part in this and are hung afterwards.
 */
#include "engine/Box.h"

#include <algorithm>
#include <cmath>

#include "engine/Canvas.h"
#include "engine/Painter.h"
#include "engine/Palette.h"

// Light text reads well on these, dark text on all others.
bool Box::IsDark(std::string_view name) {
    constexpr std::string_view dark[] = {"ui/hud", "ui/strip", "ui/toast", "ui/cell/",
                                         "ui/bar", "ui/round", "ui/ribbon"};
    return std::any_of(std::begin(dark), std::end(dark), [&](auto start) { return name.starts_with(start); });
}

Box::Box(Flow flow, const BoxOptions& options)
    : _flow(flow), _align(options.align), _valign(options.valign), _gap(options.gap) {
    // The order matters: a frame brings its own padding, which an explicit one then replaces, and
    // a fill may overrule how dark the frame is.
    if (!options.frame.empty()) SetFrame(options.frame, options.tint);
    if (options.fill) SetFill(*options.fill);
    if (options.padding) _padding = *options.padding;
    _widthInColumn = Fill;
    _widthInRow = flow == Flow::Column ? Fill : Fit;
}

// Between a frame's edge and what is in it.
static Insets PaddingOf(std::string_view frame, const Insets& border) {
    if (frame == "ui/hud" || frame == "ui/strip") return Sides(20, 8);
    constexpr float Air = 12;
    auto beside = [](float pixels) { return pixels * UnitsPerPixel + Air; };
    return {beside(border.left), beside(border.top), beside(border.right), beside(border.bottom)};
}

void Box::SetFrame(std::string_view sprite, Colour tint) {
    const bool isFirst = !_frame;
    _frame = &Sprites::Get(sprite);
    _tint = tint;
    _isDark = IsDark(sprite);
    // Only the first frame sets the padding; a later change of frame keeps what is there, even if
    // it was set by hand.
    if (isFirst) SetPadding(PaddingOf(sprite, _frame->border));
}

void Box::SetFill(Colour colour) {
    _fill = colour;
    // A fill with an alpha of 100 or less says nothing about darkness. Otherwise the average
    // channel decides: 100, 100, 100 sums to 300, below 330, and is dark.
    if (colour.a > 100) _isDark = colour.r + colour.g + colour.b < 3 * 110;
}

Colour Box::TextColour() const {
    if (!_isDark) return Element::TextColour();
    return *_isDark ? Palette::OnDark : Palette::OnPaper;
}

void Box::SetColumns(int columns) { Change(_columns, columns); }
void Box::SetGap(float gap) { Change(_gap, gap); }
void Box::SetPadding(Insets padding) { Change(_padding, padding); }

// A field that goes tells its end, and whoever hears that may fill the box anew: only what is in it now has to go.
void Box::RemoveAll() {
    std::vector<Ref<Node>> present;
    for (auto& child : node.Children()) present.emplace_back(*child);
    for (auto& child : present)
        if (child) Destroy(*child);
}

void Box::Draw(Painter& painter, const Rect& pixels) {
    if (_fill) painter.Fill(pixels, *_fill);
    if (_frame) painter.DrawNineSlice(*_frame, pixels, _tint);
}

// ---- the layout

// Those that stand in the row, column or grid.
template <class Call>
void Box::EachStanding(Call call) const {
    // Leaves out inactive children and those with an `at`, which therefore take neither room nor
    // gap.
    for (auto& child : node.Children())
        if (child->element && child->IsActiveSelf() && !child->element->GetPlace().at) call(*child->element);
}

static float Before(Align align, float room) {
    // The part of the free room that goes before the child: of 100, Left gives 0, Centre 50 and
    // Right 100.
    return align == Align::Left ? 0 : align == Align::Centre ? room / 2 : room;
}
static float Before(VAlign align, float room) {
    return align == VAlign::Top ? 0 : align == VAlign::Middle ? room / 2 : room;
}

float Box::WantedInRow(const Element& child) {
    return child._place.width == Auto ? child._widthInRow : child._place.width;
}

float Box::WidthIn(Element& child, float room) {
    const float wanted = child._place.width == Auto ? child._widthInColumn : child._place.width;
    // The margin comes off first, so the result is the child's own width. One that fills is held
    // to `_most.x` if that is set, and the others never get more than the room.
    room -= child._place.margin.Width();
    if (wanted == Fill) return child._most.x > 0 ? std::min(room, child._most.x) : room;
    return std::min(wanted > 0 ? wanted : WidthOf(child), room);
}

float Box::NaturalWidth() {
    // Starts one gap short, because each child adds one: three of 100 with a gap of 10 make 320.
    // Without children the sum stays negative, hence the 0 below.
    float widest = 0, sum = -_gap;
    int count = 0;
    EachStanding([&](Element& child) {
        const float width = WidthOf(child) + child._place.margin.Width();
        widest = std::max(widest, width);
        sum += width + _gap;
        ++count;
    });
    float width = widest;
    if (_flow == Flow::Row) width = std::max(0.0f, sum);
    if (_flow == Flow::Grid) {
        // Without a fixed number of columns, the natural width is that of all children in a single
        // row.
        const int columns = _columns > 0 ? _columns : std::max(1, count);
        width = widest * float(columns) + _gap * float(columns - 1);
    }
    return width + _padding.Width();
}

float Box::NaturalHeight(float width) {
    const float room = width - _padding.Width();
    float height = 0;
    if (_flow == Flow::Column) {
        height = -_gap;
        EachStanding([&](Element& c) { height += HeightOf(c, WidthIn(c, room)) + c._place.margin.Height() + _gap; });
        height = std::max(0.0f, height);
    } else if (_flow == Flow::Grid) {
        height = PlaceCells(room, false);
    } else {
        // Heights depend on widths, so each child's `_given` has to be known before it is
        // measured.
        if (_flow == Flow::Row) ShareWidth(room);
        EachStanding([&](Element& c) {
            const float given = _flow == Flow::Row ? c._given : WidthIn(c, room);
            height = std::max(height, HeightOf(c, given) + c._place.margin.Height());
        });
    }
    return height + _padding.Height();
}

void Box::Arrange(Vec2 size) {
    // Read anew at each layout, since the safe area replaces whatever padding a screen had.
    if (_flow == Flow::Screen) _padding = Canvas::SafeArea();
    const Rect whole{0, 0, size.x, size.y}, room = whole.Inside(_padding);
    switch (_flow) {
        case Flow::Column: ArrangeColumn(room); break;
        case Flow::Row: ArrangeRow(room); break;
        case Flow::Grid: PlaceCells(room.width, true); break;
        case Flow::Layers:
        case Flow::Screen: ArrangeLayers(room); break;
    }
    for (auto& child : node.Children()) {
        if (!child->element || !child->IsActiveSelf() || !child->element->GetPlace().at) continue;
        // On a screen, hung children stay inside the safe area, except those that cover
        // everything. In other boxes they ignore the padding.
        const bool keepsClear = _flow == Flow::Screen && *child->element->GetPlace().at != At::Everywhere;
        Hang(*child->element, keepsClear ? room : whole);
    }
}

float Box::LeastHeight(float width) {
    const float wanted = HeightOf(*this, width);
    // Only a column can pass a shortage on to its children; other flows need their full height.
    if (_flow != Flow::Column) return wanted;
    const float room = width - _padding.Width();
    float least = _padding.Height() - _gap;
    EachStanding([&](Element& c) { least += c.LeastHeight(WidthIn(c, room)) + c._place.margin.Height() + _gap; });
    return std::min(wanted, least);
}

void Box::ArrangeColumn(const Rect& room) {
    float taken = -_gap;
    int filling = 0;
    EachStanding([&](Element& child) {
        taken += child._place.margin.Height() + _gap;
        if (child._place.height == Fill)
            ++filling;
        else
            taken += HeightOf(child, WidthIn(child, room.width));
    });
    const float left = room.height - taken;
    auto couldGive = [&](Element& child, float width) { return HeightOf(child, width) - child.LeastHeight(width); };
    float shrinkable = 0;
    if (left < 0)
        EachStanding([&](Element& child) {
            if (child._place.height != Fill) shrinkable += couldGive(child, WidthIn(child, room.width));
        });
    // The shortage is shared by how much each child can give. If 60 are missing and two children
    // could give 40 and 80, the factor is 0.5 and they lose 20 and 40. The limit of 1 keeps them
    // at their least height, and the column then runs over its end.
    const float shrinks = shrinkable > 0 ? std::min(1.0f, -left / shrinkable) : 0;

    float y = room.y;
    EachStanding([&](Element& child) {
        const Insets& margin = child._place.margin;
        const float width = WidthIn(child, room.width);
        // Those that fill share what is left equally and get 0 when there is a shortage.
        float height = child._place.height == Fill ? std::max(0.0f, left / float(filling)) : HeightOf(child, width);
        if (shrinks > 0 && child._place.height != Fill) height -= couldGive(child, width) * shrinks;
        const float x = room.x + margin.left + Before(_align, room.width - width - margin.Width());
        Put(child, {x, y + margin.top, width, height});
        y += margin.top + height + margin.bottom + _gap;
    });
}

// Fixed and fitted widths first, the rest for those that fill; texts give way where there is too little.
void Box::ShareWidth(float room) {
    float taken = -_gap, shrinkable = 0;
    int filling = 0;
    EachStanding([&](Element& child) {
        taken += child._place.margin.Width() + _gap;
        if (WantedInRow(child) == Fill) {
            ++filling;
            return;
        }
        child._given = WidthOf(child);
        taken += child._given;
        if (child._shrinksInRow) shrinkable += child._given;
    });
    const float left = room - taken;
    // Rounded down to whole pixels, so the shares never add up to more than the room. The 1 avoids
    // a division by zero when no child fills.
    const float share = std::floor(std::max(0.0f, left / float(std::max(1, filling))) / UnitsPerPixel) * UnitsPerPixel;
    EachStanding([&](Element& child) {
        // Where 80 are missing, two texts of 100 and 300 lose 20 and 60; no width goes below 0.
        if (WantedInRow(child) == Fill)
            child._given = share;
        else if (left < 0 && child._shrinksInRow)
            child._given += std::max(-child._given, left * child._given / shrinkable);
    });
}

void Box::ArrangeRow(const Rect& room) {
    // Shared out again, because the final width may differ from the one that was measured.
    ShareWidth(room.width);
    float sum = -_gap;
    EachStanding([&](Element& child) { sum += child._given + child._place.margin.Width() + _gap; });
    // A row that is too wide starts at the left edge whatever its alignment, and runs over on the
    // right.
    float x = room.x + Before(_align, std::max(0.0f, room.width - sum));
    EachStanding([&](Element& child) {
        const Insets& margin = child._place.margin;
        const float across = room.height - margin.Height();
        const float height = child._place.height == Fill ? across : HeightOf(child, child._given);
        Put(child, {x + margin.left, room.y + margin.top + Before(_valign, across - height), child._given, height});
        x += child._given + margin.Width() + _gap;
    });
}

// Returns the height of all rows.
float Box::PlaceCells(float room, bool put) {
    float cell = 0;
    int fills = 0;
    EachStanding([&](Element& child) {
        if (WantedInRow(child) == Fill)
            ++fills;
        else
            cell = std::max(cell, WidthOf(child) + child._place.margin.Width());
    });
    // The room gets one more gap because the last column has none after it: 500 with cells of 100
    // and a gap of 10 is 510 / 110, so 4 columns. They take 430; a fifth would need 540.
    const int columns = _columns > 0 ? _columns : std::max(1, int((room + _gap) / std::max(1.0f, cell + _gap)));
    const float widest =
        std::floor((room - _gap * float(columns - 1)) / float(columns) / UnitsPerPixel) * UnitsPerPixel;
    // One child that fills widens the cells of the whole grid; otherwise they stay as wide as the
    // widest child, as far as the columns fit.
    cell = fills > 0 ? widest : std::min(cell, widest);
    const float before = Before(_align, room - cell * float(columns) - _gap * float(columns - 1));

    float y = 0, rowHeight = 0;
    int column = 0;
    EachStanding([&](Element& child) {
        // A new row starts only when another child comes, so no empty row or gap follows the last
        // one, whose height is added at the return.
        if (column == columns) column = 0, y += rowHeight + _gap, rowHeight = 0;
        const Insets& margin = child._place.margin;
        const float width = cell - margin.Width(), height = HeightOf(child, width);
        // `room` is only a width here, so the padding has to be added to get a position within the
        // box.
        if (put)
            Put(child, {_padding.left + before + float(column) * (cell + _gap) + margin.left,
                        _padding.top + y + margin.top, width, height});
        rowHeight = std::max(rowHeight, height + margin.Height());
        ++column;
    });
    return y + rowHeight;
}

void Box::ArrangeLayers(const Rect& room) {
    EachStanding([&](Element& child) {
        const Insets& margin = child._place.margin;
        const float width = WidthIn(child, room.width), across = room.height - margin.Height();
        // Each layer gets the whole room regardless of the others, and one that is too high is cut
        // down to it.
        const float height = child._place.height == Fill ? across : std::min(across, HeightOf(child, width));
        Put(child, {room.x + margin.left + Before(_align, room.width - width - margin.Width()),
                    room.y + margin.top + Before(_valign, across - height), width, height});
    });
}
