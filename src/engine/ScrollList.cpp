/*
 * Lays out a content box that may be longer than the list, and moves it along one axis. _shift is
 * the content's offset: 0 at the beginning, -_reach at the end, and outside these while it is
 * pulled or thrown too far. Arrange works out _reach; drags, the wheel and ScrollTo move the
 * content through Shift, and OnFrame carries on a throw or springs back to the nearer end.
 */
#include "engine/ScrollList.h"

#include <cmath>

#include "engine/Clock.h"
#include "engine/Painter.h"

namespace {

class ScrollContent : public Box {
public:
    explicit ScrollContent(const ListOptions& options) : Box(FlowOf(options), {.gap = options.gap}) {
        _skipsUnseen = true;
        if (_flow == Flow::Grid) SetColumns(options.columns);
        _align = options.align;
    }
    using Box::LeastHeight;

private:
    static Flow FlowOf(const ListOptions& options) {
        // Sideways wins over the number of columns.
        if (options.sideways) return Flow::Row;
        return options.columns == 1 ? Flow::Column : Flow::Grid;
    }
};

}  // namespace

ScrollList::ScrollList(const ListOptions& options)
    : Box(Flow::Layers, {.frame = options.frame, .padding = options.padding}), _options(options) {
    // Badges may stand out a little, but nothing crosses the line of a frame.
    constexpr float Badges = 12, Line = 8;
    const float overhang = options.frame.empty() ? Badges : -Line;
    _overhang = {overhang, overhang};
    solid = true;
    _widthInColumn = _widthInRow = Fill;
}

void ScrollList::OnCreate() { _content = node.AddChild("Content").Add<ScrollContent>(_options); }

// ---- layout: the content has all the length it wants

float ScrollList::NaturalWidth() { return WidthOf(*_content) + Padding().Width(); }

float ScrollList::NaturalHeight(float width) {
    const float inside = _options.sideways ? WidthOf(*_content) : width - Padding().Width();
    return HeightOf(*_content, inside) + Padding().Height();
}

float ScrollList::LeastHeight(float width) {
    constexpr float ThreeRows = 300;
    // A list that scrolls downwards can be squeezed to 300, or to its natural height if that is
    // less. A sideways one has no scrolling to make up for lost height.
    return _options.sideways ? HeightOf(*this, width) : std::min(HeightOf(*this, width), ThreeRows);
}

void ScrollList::Arrange(Vec2 size) {
    const Rect whole{0, 0, size.x, size.y}, room = whole.Inside(Padding());
    Rect content = room;
    // What scrolls in the content itself shrinks first.
    const auto stretch = [&] {
        const float least = static_cast<ScrollContent&>(*_content).LeastHeight(content.width);
        content.height = std::max(room.height, least);
        return content.height > room.height;
    };
    if (_options.sideways)
        content.width = std::max(room.width, WidthOf(*_content));
    else if (stretch() && _options.showsBar && _options.frame.empty()) {
        constexpr float Knob = 16;  // lies beside the rows
        content.width -= Knob;
        // Narrower rows may need more height, so the content is measured again at its new width.
        stretch();
    }
    Put(*_content, content);
    // Content of 900 in a room of 600 gives a reach of 300, so _shift runs from -300 to 0.
    _reach = _options.sideways ? content.width - room.width : content.height - room.height;
    clips = _reach > 0;
    // A finger may hold the content beyond its ends, so a new layout leaves it there during a
    // drag.
    if (!_dragged) Shift(std::clamp(_shift, -_reach, 0.0f));
    for (auto& child : node.Children())
        if (child->element && child->IsActiveSelf() && child->element != _content.Get()) Hang(*child->element, whole);
}

// ---- scrolling

void ScrollList::Shift(float to) {
    _shift = to;
    // Only the offset is rounded. _shift keeps its fraction, or slow movements of less than half a
    // unit would be lost.
    const float whole = std::round(to);
    _content->offset = _options.sideways ? Vec2{whole, 0} : Vec2{0, whole};
}

float ScrollList::Reach() const {
    // _reach comes from Arrange, so the size is asked for first and its result dropped.
    Size();
    return _reach;
}

void ScrollList::ScrollTo(float position) {
    _speed = 0;
    Shift(-std::clamp(position, 0.0f, Reach()));
}

void ScrollList::ScrollToEnd() { ScrollTo(Reach()); }

void ScrollList::ScrollTo(Element& row) {
    const Vec2 size = Size() - Vec2{Padding().Width(), Padding().Height()};
    Vec2 corner;
    // Adds up the corners from the row through its parents, which gives its place within the
    // content.
    for (const Element* at = &row; at && at != _content.Get(); at = at->Parent()) corner += at->Area().Corner();
    const float from = _options.sideways ? corner.x : corner.y, room = _options.sideways ? size.x : size.y;
    const float to = from + (_options.sideways ? row.Size().x : row.Size().y);
    // With a room of 600 and _shift at -200, 200 to 800 is in view. A row from 750 to 850 scrolls
    // to 250, one that starts at 150 scrolls to 150, and one wholly in view moves nothing.
    if (from < -_shift)
        ScrollTo(from);
    else if (to > -_shift + room)
        ScrollTo(to - room);
}

void ScrollList::OnFrame() {
    const float seconds = Clock::RealDelta();
    if (seconds <= 0) return;
    if (_dragged) {
        constexpr float Newest = 0.5f;  // how much the last movement counts for the speed of the throw
        // Halves the old speed at each frame, so a finger that rests before it lifts throws hardly
        // at all.
        _speed = Lerp(_speed, (_shift - _lastShift) / seconds, Newest);
        _lastShift = _shift;
        return;
    }
    constexpr float Friction = 3.5f, Spring = 14, Slowest = 8;
    const float bound = std::clamp(_shift, -_reach, 0.0f);
    if (_shift != bound) {
        // The distance shrinks by a factor that depends on time alone, whatever the frame rate: 60
        // beyond the end become about 15 after 0.1 seconds.
        const float next = bound + (_shift - bound) * std::exp(-Spring * seconds);
        _speed = 0;
        Shift(std::abs(next - bound) < 1 ? bound : next);
    } else if (std::abs(_speed) > Slowest) {
        const float kept = std::exp(-Friction * seconds);
        // The exact way covered while the speed dies down, so long and short frames add up alike:
        // a speed of 700 runs about 200 in all. It may pass the end; the next frame then takes the
        // spring's branch.
        Shift(_shift + _speed * (1 - kept) / Friction);
        _speed *= kept;
    }
}

bool ScrollList::TakesDrag(const Touch& touch) {
    const Vec2 way = touch.position - touch.start;
    // An exact diagonal goes to the upright list, so a sideways one never claims the same
    // movement.
    const bool isAlong = _options.sideways ? std::abs(way.x) > std::abs(way.y) : std::abs(way.y) >= std::abs(way.x);
    return isAlong && Reach() > 0;
}

void ScrollList::OnTouchDown() { _speed = 0; }

void ScrollList::OnDragBegin(const Touch&) {
    _dragged = true;
    // Otherwise the first frame of the drag would count all movement since the previous drag as
    // speed.
    _lastShift = _shift;
}

void ScrollList::OnDrag(const Touch& touch) {
    const float moved = _options.sideways ? touch.moved.x : touch.moved.y;
    const bool isBeyond = _shift > 0 || _shift < -_reach;
    // Beyond an end the content follows at a third of the finger's way.
    Shift(_shift + (isBeyond ? moved / 3 : moved));
}

void ScrollList::OnDragEnd(const Touch&) { _dragged = false; }

void ScrollList::OnWheel(Vec2 notches) {
    constexpr float PerNotch = 160;
    const float way = _options.sideways && notches.x != 0 ? -notches.x : notches.y;
    // A notch upwards leads back to the beginning: from position 400 to 240.
    ScrollTo(-_shift - way * PerNotch);
}

void ScrollList::OnDisable() {
    _dragged = false;
    _speed = 0;
    Box::OnDisable();
}

// The knob shows that there is more, and how much.
void ScrollList::DrawAbove(Painter& painter, const Rect& pixels) {
    constexpr float Thickness = 6, Outside = 3, Shortest = 16;
    if (!_options.showsBar || _reach <= 0) return;
    const Sprite& knob = Sprites::Get("ui/scroll/knob");
    const float length = _options.sideways ? pixels.width : pixels.height;
    const float whole = length + _reach / UnitsPerPixel;
    // The knob is to the track as the view is to the content: a track of 100 with 300 more to
    // scroll gets a knob of 25.
    const float size = std::max(Shortest, std::round(length * length / whole));
    const float at = std::round((length - size) * Clamp01(-_shift / _reach));
    if (_options.sideways)
        painter.DrawNineSlice(knob, {pixels.x + at, pixels.Bottom() - Thickness + Outside, size, Thickness});
    else
        painter.DrawNineSlice(knob, {pixels.Right() - Thickness + Outside, pixels.y + at, Thickness, size});
}
