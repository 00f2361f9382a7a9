/*
 * Lays out a tree of rectangles lazily. A change drops an element's remembered sizes and marks it
 * and its parents pending; the next reading of an area settles the whole tree from its root. Sizes
 * are asked of the content, width before height, and areas are then handed down through Arrange,
 * Hang and Put. Screen positions come from multiplying the transforms of an element and all its
 * parents, which is right only once the tree is settled.
 */
#include "engine/Element.h"

#include <algorithm>
#include <cmath>

#include "engine/Canvas.h"
#include "engine/Palette.h"

// ---- joining and leaving the tree

Element::Element() { node.element = this; }

// The remembered sizes stay; only the arrangement is due again, here and in the parent, which
// passes over inactive children.
void Element::OnEnable() {
    _pending = true;
    if (Element* parent = Parent()) parent->MarkPending();
    if (_hasOrder) Canvas::Enlist(*this);
}

void Element::OnDisable() {
    if (Element* parent = Parent()) parent->MarkPending();
    if (_hasOrder) Canvas::Remove(*this);
}

// Parent() and the loops over children test this pointer, so from here on they pass the node by.
void Element::OnDestroy() { node.element = nullptr; }

// A parent node without an element ends the chain, so the element below it counts as a root.
Element* Element::Parent() const { return node.Parent() ? node.Parent()->element : nullptr; }

Element& Element::Root() const {
    const Element* at = this;
    while (const Element* parent = at->Parent()) at = parent;
    return const_cast<Element&>(*at);
}

// ---- its place

void Element::SetPlace(Place place) {
    if (!place.name.empty()) node.name = place.name;
    _place = std::move(place);
    MarkPending();
}

void Element::SetHeight(float height) { Change(_place.height, height); }
void Element::SetMargin(Insets margin) { Change(_place.margin, margin); }
void Element::SetAt(At at) { Change(_place.at, std::optional(at)); }
void Element::SetLimits(Vec2 least, Vec2 most) {
    Change(_least, least);
    Change(_most, most);
}

// All parents are told, up to one that knows already.
void Element::MarkPending() {
    // Being pending is not enough to stop here: OnEnable and Put set that flag alone, and a
    // pending element may have been measured since. Its parent could then still hold sizes that
    // rest on the old ones.
    const bool known = _pending && _naturalWidth < 0 && _heightFor < 0;
    _pending = true;
    _naturalWidth = _heightFor = -1;
    if (known) return;
    if (Element* parent = Parent()) parent->MarkPending();
}

// ---- laying out

static float Snapped(float units) { return std::round(units / UnitsPerPixel) * UnitsPerPixel; }
// The hundredth of a pixel forgives rounding errors. At four units to a pixel, 12.02 becomes 12,
// while 12.2 becomes 16.
static float SnappedUp(float units) { return std::ceil(units / UnitsPerPixel - 0.01f) * UnitsPerPixel; }

// The lower limit wins where the two conflict: a size of 50 with limits 60 and 40 gives 60.
static float Limited(float size, float least, float most) {
    return std::max(least, most > 0 ? std::min(size, most) : size);
}

// A width in units is returned as it is. Auto, Fit and Fill are all 0 or less and lead to the
// content's width.
float Element::WidthOf(Element& child) {
    if (child._place.width > 0) return child._place.width;
    if (child._naturalWidth < 0) child._naturalWidth = SnappedUp(child.NaturalWidth());
    return Limited(child._naturalWidth, child._least.x, child._most.x);
}

float Element::HeightOf(Element& child, float width) {
    if (child._place.height > 0) return child._place.height;
    // The height is kept for one width only, so asking for 100, 80 and 100 again measures three
    // times.
    if (child._heightFor != width) {
        child._naturalHeight = SnappedUp(child.NaturalHeight(width));
        child._heightFor = width;
    }
    return Limited(child._naturalHeight, child._least.y, child._most.y);
}

void Element::Put(Element& child, Rect area) {
    area = {Snapped(area.x), Snapped(area.y), std::max(0.0f, Snapped(area.width)),
            std::max(0.0f, Snapped(area.height))};
    // Areas are relative to the parent, so a child that merely moves keeps its inner arrangement.
    if (area.Size() != child._area.Size()) child._pending = true;
    child._area = area;
}

void Element::Hang(Element& child, const Rect& room) {
    const Place& place = child._place;
    const At at = place.at.value_or(At::Centre);
    const Insets& margin = place.margin;
    const Vec2 from = room.Corner() + room.Size() * at.from, to = room.Corner() + room.Size() * at.to;

    // Along one axis: stretched between two anchors, or of its own size round one.
    auto along = [](float from, float to, float pivot, float before, float after, float size) {
        // In a room 200 wide, margins of 10 and 20 give a start of 10 and a size of 170; the size
        // passed in is ignored.
        if (from != to) return std::pair(from + before, to - from - before - after);
        // A pivot at either end heeds only the margin on that side. A centred size of 50 in a room
        // of 200 with margins 10 and 20 starts at 100 - 25 + 10 - 20 = 65.
        return std::pair(from - pivot * size + (pivot < 1 ? before : 0) - (pivot > 0 ? after : 0), size);
    };
    float width = place.width == Fill ? room.width - margin.Width() : WidthOf(child);
    if (child._most.x > 0) width = std::min(width, child._most.x);
    const auto [x, w] = along(from.x, to.x, at.pivot.x, margin.left, margin.right, width);
    float height = place.height == Fill ? room.height - margin.Height() : 0;
    // The height follows from the final width, so it comes second. A child stretched from top to
    // bottom needs no measuring.
    if (height == 0 && from.y == to.y) height = HeightOf(child, w);
    const auto [y, h] = along(from.y, to.y, at.pivot.y, margin.top, margin.bottom, height);
    Put(child, {x, y, w, h});
}

void Element::Arrange(Vec2 size) {
    for (auto& child : node.Children())
        if (child->element && child->IsActiveSelf()) Hang(*child->element, {0, 0, size.x, size.y});
}

void Element::SettleTree() {
    if (!_pending) return;
    // Cleared before arranging, so that a mark set meanwhile survives and a size read meanwhile
    // does not start settling the root again.
    _pending = false;
    Arrange(_area.Size());
    for (auto& child : node.Children())
        if (child->element && child->IsActiveSelf()) child->element->SettleTree();
}

void Element::Settle() const {
    Element& root = Root();
    // Looking at the root is enough, as MarkPending carries every mark up to it.
    if (!root._pending) return;
    root.PutRoot();
    root.SettleTree();
}

// A root that is no canvas is as large as its content.
void Element::PutRoot() {
    const float width = WidthOf(*this);
    Put(*this, {_area.x, _area.y, width, HeightOf(*this, width)});
}

// ---- where that puts it

Rect Element::Area() const {
    Settle();
    return _area;
}

Vec2 Element::Size() const { return Area().Size(); }

Transform Element::OwnTransform() const {
    const Vec2 corner = _area.Corner() + offset;
    if (scale == Vec2{1, 1} && rotation == 0) return {1, 0, corner.x, 0, 1, corner.y};
    const Vec2 centre = _area.Size() * pivot;
    // The right factor acts first: the pivot goes to the origin, is turned and scaled there, and
    // then goes to its place in the parent. Scaled by 2 round its centre, a 100 by 40 element
    // begins 50 further left and 20 higher.
    return Transform::Of(corner + centre, rotation, scale) * Transform{1, 0, -centre.x, 0, 1, -centre.y};
}

Vec2 Element::ToScreen(Vec2 inside) const {
    Settle();
    for (const Element* at = this; at; at = at->Parent()) inside = at->OwnTransform() * inside;
    return inside;
}

Vec2 Element::FromScreen(Vec2 onScreen) const {
    Settle();
    Transform toScreen;
    for (const Element* at = this; at; at = at->Parent()) toScreen = at->OwnTransform() * toScreen;
    return toScreen.Inverse() * onScreen;
}

Rect Element::ScreenArea() const {
    const Vec2 size = Size();
    // Starting from a real corner keeps the screen's origin out of the rectangle.
    Vec2 least = ToScreen({0, 0}), most = least;
    for (const Vec2 corner : {Vec2{size.x, 0}, Vec2{0, size.y}, size}) {
        const Vec2 at = ToScreen(corner);
        least = {std::min(least.x, at.x), std::min(least.y, at.y)};
        most = {std::max(most.x, at.x), std::max(most.y, at.y)};
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

bool Element::Contains(Vec2 onScreen) const {
    // Tested in the element's own space, so a rotated element is hit by its true shape and not by
    // its ScreenArea.
    const Vec2 inside = FromScreen(onScreen);
    return Rect{0, 0, _area.width, _area.height}.Contains(inside);
}

// ---- what holds for it with all its parents

Colour Element::TextColour() const { return Parent() ? Parent()->TextColour() : Palette::OnDark; }

float Element::SeenOpacity() const {
    float seen = opacity;
    // The element that ignores its parents still counts itself. With opacities 0.5, 0.8 and 0.5
    // from the inside out, 0.2 is seen, or 0.4 if the middle one ignores its parents.
    for (const Element* at = this; at->Parent() && !at->ignoresParents; at = at->Parent())
        seen *= at->Parent()->opacity;
    return seen;
}

bool Element::Reacts() const {
    for (const Element* at = this; at; at = at->ignoresParents ? nullptr : at->Parent())
        if (!at->reacts) return false;
    return true;
}

bool Element::Catches() const {
    for (const Element* at = this; at; at = at->ignoresParents ? nullptr : at->Parent())
        if (!at->catches) return false;
    return true;
}

// ---- in front of others

void Element::SetOrder(int order) {
    // It leaves the canvas list under its old order and enters under the new one. If it is not
    // working, the order is only stored, and OnEnable enlists it.
    if (_hasOrder && IsWorking()) Canvas::Remove(*this);
    _order = order;
    _hasOrder = true;
    if (IsWorking()) Canvas::Enlist(*this);
}

int Element::Order() const {
    for (const Element* at = this; at; at = at->Parent())
        if (at->_hasOrder) return at->_order;
    return 0;
}
