/*
 * Lays out, draws and hit-tests the elements on the screen, and draws boxes that stand in the
 * world. _fronts is kept sorted from back to front: drawing walks it forwards, touches and
 * searches walk it backwards, and each goes down into the children by recursion. WithParent
 * decides for these walks what belongs to its parent, so an element with its own order is reached
 * through _fronts alone. Areas are valid only after layout, which is why DrawAll, HitsAt and
 * Describe settle first. WorldCanvas places its box itself and then uses the same DrawTree.
 */
#include "engine/Canvas.h"

#include <algorithm>

#include "engine/Camera.h"
#include "engine/Loop.h"
#include "engine/Painter.h"
#include "engine/Pointer.h"

Canvas::Canvas(int order) : Box(Flow::Screen) { SetOrder(order); }

// The root gets the whole screen, notches included; the safe area is kept apart in _safe.
void Canvas::PutRoot() { Put(*this, {0, 0, _screen.x, _screen.y}); }

// ---- the screen

void Canvas::SetScreen(Vec2 size, Insets safe) {
    // Saying the same size again costs no new layout.
    if (size == _screen && safe == _safe) return;
    _screen = size;
    _safe = safe;
    Loop::Root().Each<Element>([](Element& element) { element.MarkPending(); });
}

Vec2 Canvas::ToWorld(Vec2 onScreen) {
    const Camera* camera = Camera::Main();
    // Without a main camera the answer is the origin, here and in FromWorld, which callers cannot
    // tell from a real point.
    return camera ? camera->ScreenToWorld(onScreen / UnitsPerPixel) : Vec2{};
}

Vec2 Canvas::FromWorld(Vec2 world) {
    const Camera* camera = Camera::Main();
    return camera ? camera->WorldToScreen(world) * UnitsPerPixel : Vec2{};
}

// ---- what lies in front of what

void Canvas::Enlist(Element& element) {
    const auto behind = [](int order, const Element* other) { return order < other->_order; };
    // Among equal orders the newcomer goes last and so in front: a 0 added to 0, 0, 5 becomes the
    // third. The search needs a sorted list, so an element has to be taken out before its order
    // changes.
    _fronts.insert(std::upper_bound(_fronts.begin(), _fronts.end(), element._order, behind), &element);
}

void Canvas::Remove(Element& element) { std::erase(_fronts, &element); }

void Canvas::SettleAll() {
    // Goes by index and asks for the size each time, so the walk still holds if settling one
    // element enlists another.
    for (size_t i = 0; i < _fronts.size(); ++i) _fronts[i]->Settle();
}

// What is drawn and touched with its parent: null for what is off, or stands in front by an order of its own.
static Element* WithParent(const Node& child) {
    // A node without an element ends the walk, and elements below it are not reached from here.
    Element* element = child.element;
    return element && child.IsActive() && !element->HasOwnOrder() ? element : nullptr;
}

// ---- drawing

void Canvas::DrawAll(Painter& painter) {
    SettleAll();
    for (Element* front : _fronts) {
        const Element* parent = front->Parent();
        // Such an element is not reached through its parent's drawing, so place, opacity and
        // reacting are fetched from the parent. One that ignores its parents still takes their
        // place, but not the other two.
        const bool alone = !parent || front->ignoresParents;
        DrawTree(*front, painter, parent ? parent->ToScreen({}) : Vec2{}, alone ? 1 : parent->SeenOpacity(),
                 alone || parent->Reacts());
    }
    painter.SetOpacity(1);
}

void Canvas::DrawTree(Element& element, Painter& painter, Vec2 corner, float opacity, bool reacts) {
    if (element.ignoresParents) opacity = 1, reacts = true;
    opacity *= element.opacity;
    reacts = reacts && element.reacts;
    // Returns before the children, so a child drawn with this element vanishes too, even one that
    // ignores its parents.
    if (opacity <= 0) return;

    corner += element._area.Corner() + element.offset;
    const Vec2 size = element._area.Size();
    const Rect pixels = Rect{corner.x, corner.y, size.x, size.y} / UnitsPerPixel;
    // Remembers how much was drawn so far, so that the turning at the end can catch this element
    // with its children.
    const int before = painter.Drawn();
    // Has to be set before Draw, where a button asks for it to choose its look.
    element._drawnReacting = reacts;
    painter.SetOpacity(opacity);
    element.Draw(painter, pixels);
    if (element.clips) {
        const Vec2 more = element._overhang / UnitsPerPixel;
        painter.PushClip({pixels.x - more.x, pixels.y - more.y, pixels.width + 2 * more.x, pixels.height + 2 * more.y});
    }
    // Read after Draw, because a pressed button sets its shift there.
    const Vec2 inner = corner + element._contentShift;
    for (auto& child : element.node.Children()) {
        Element* inside = WithParent(*child);
        if (!inside) continue;
        if (element._skipsUnseen) {
            constexpr float Overhang = 16;  // what a badge may stand out of a row
            const Vec2 at = inner + inside->_area.Corner() + inside->offset;
            const Rect area = Rect{at.x, at.y, inside->_area.width, inside->_area.height} / UnitsPerPixel;
            // Leaves out the child with everything below it, judged by the child's own area and
            // not by what its children cover.
            if (!painter.Clip().Overlaps(area.Grown(Overhang))) continue;
        }
        DrawTree(*inside, painter, inner, opacity, reacts);
    }
    if (element.clips) painter.PopClip();
    // The children have left their own opacity in the painter, so it is set again. What is drawn
    // above is no longer clipped.
    painter.SetOpacity(opacity);
    element.DrawAbove(painter, pixels);

    if (element.scale != Vec2{1, 1} || element.rotation != 0) {
        const Vec2 centre = (corner + size * element.pivot) / UnitsPerPixel;
        // Applied from right to left: the centre goes to the origin, is scaled and turned there,
        // and goes back. With centre (50, 20) and scale 2, the point (60, 20) becomes (10, 0),
        // then (20, 0), then (70, 20). Children have been turned by their own transforms already.
        painter.MoveSince(before, Transform::Of(centre, element.rotation, element.scale) *
                                      Transform{1, 0, -centre.x, 0, 1, -centre.y});
    }
}

// ---- touching

const std::vector<Element*>& Canvas::HitsAt(Vec2 onScreen) {
    SettleAll();
    _hits.clear();
    _near = nullptr;
    for (size_t i = _fronts.size(); i-- > 0;) {
        Element& front = *_fronts[i];
        // An element with its own order is still untouchable when its parent lets touches through,
        // unless it ignores its parents.
        const bool behindGlass = front.Parent() && !front.ignoresParents && !front.Parent()->Catches();
        if (!behindGlass) CollectHits(front, front.Parent() ? front.Parent()->FromScreen(onScreen) : onScreen);
    }
    return _hits;
}

// Children lie in front of their parent, later ones in front of earlier ones. A child that does not care for its
// parents can be hit even where they let everything through.
void Canvas::CollectHits(Element& element, Vec2 point) {
    // From here on the point is in the element's own space, with its corner at 0, 0.
    point = element.OwnTransform().Inverse() * point;
    const Vec2 size = element._area.Size();
    const bool inside = Rect{0, 0, size.x, size.y}.Contains(point);
    // What is clipped away cannot be seen, so it cannot be touched either.
    if (element.clips && !inside) return;
    const auto& children = element.node.Children();
    for (size_t i = children.size(); i-- > 0;) {
        Element* child = WithParent(*children[i]);
        if (child && (element.catches || child->ignoresParents)) CollectHits(*child, point);
    }
    // An element that is not solid takes no hit itself, but its children have been asked by now.
    if (!element.catches || !element.solid) return;
    if (inside) {
        _hits.push_back(&element);
    } else if (_hits.empty() && !_near) {
        // Spreads what is missing over both sides: if the smallest target were 100, a control 40
        // wide would reach 30 further left and right. Larger ones gain nothing.
        const Vec2 more{std::max(0.0f, Pointer::SmallestTarget - size.x) / 2,
                        std::max(0.0f, Pointer::SmallestTarget - size.y) / 2};
        const Rect reach{-more.x, -more.y, size.x + 2 * more.x, size.y + 2 * more.y};
        if (reach.Contains(point) && dynamic_cast<PressHandler*>(&element)) _near = &element;
    }
}

// ---- for scripts

static Element* FindIn(Element& element, std::string_view name) {
    const auto& children = element.node.Children();
    // Children are asked before their parent and later ones first, so the front-most of several
    // with the same name is found.
    for (size_t i = children.size(); i-- > 0;)
        if (Element* child = WithParent(*children[i]))
            if (Element* found = FindIn(*child, name)) return found;
    return element.node.name == name && element.SeenOpacity() > 0 ? &element : nullptr;
}

Element* Canvas::Find(std::string_view name) {
    for (size_t i = _fronts.size(); i-- > 0;)
        if (Element* found = FindIn(*_fronts[i], name)) return found;
    return nullptr;
}

static void DescribeIn(const Element& element, int depth, std::string& out) {
    const Rect area = element.ScreenArea();
    const std::string text = element.ShownText();
    out.append(size_t(depth) * 2, ' ');
    // Gives lines such as: Button 40,120 300x96 "OK" off. Fractions are cut off, and two spaces of
    // indent stand for each level.
    out += element.node.name + " " + std::to_string(int(area.x)) + "," + std::to_string(int(area.y)) + " " +
           std::to_string(int(area.width)) + "x" + std::to_string(int(area.height));
    if (!text.empty()) out += " \"" + text + "\"";
    if (!element.Reacts()) out += " off";
    out += '\n';
    for (auto& child : element.node.Children())
        if (const Element* inside = WithParent(*child)) DescribeIn(*inside, depth + 1, out);
}

std::string Canvas::Describe() {
    SettleAll();
    std::string out;
    for (const Element* front : _fronts) DescribeIn(*front, 0, out);
    return out;
}

// ---- in the world

void WorldCanvas::OnCreate() {
    node.SetUnturned(true);
    _content = node.AddChild("Canvas").Add<Box>(Box::Flow::Column, BoxOptions{.gap = 4, .align = Align::Centre});
}

void WorldCanvas::PlaceIn(const View& view) {
    const Vec2 size = _content->Size();
    const Vec2 foot = view.ToPixels(node.Position()) * UnitsPerPixel;
    // Screen y grows downwards, so the box starts its full height above the foot and half its
    // width to the left. Rounding to whole art pixels keeps it crisp.
    _content->_area.x = std::round((foot.x - size.x / 2) / UnitsPerPixel) * UnitsPerPixel;
    _content->_area.y = std::round((foot.y - size.y) / UnitsPerPixel) * UnitsPerPixel;
}

void WorldCanvas::Draw(Painter& painter, const View& view) {
    if (!_content) return;
    PlaceIn(view);
    // Stands between placing and drawing, so a handler sees the final place and can still change
    // it.
    if (onPlaced) onPlaced();
    // Starts from the painter's present opacity, so a fade already set there carries over to the
    // content.
    Canvas::DrawTree(*_content, painter, {}, painter.Opacity(), true);
    painter.SetOpacity(1);
}

Rect WorldCanvas::Bounds() const {
    if (!_content) return {};
    constexpr float UnitsPerWorldUnit = PixelsPerUnit * UnitsPerPixel;
    const Vec2 size = _content->Size() / UnitsPerWorldUnit, foot = node.Position();
    // World y grows upwards, so the area starts at the foot and its Bottom() is the upper edge,
    // which Top relies on.
    return {foot.x - size.x / 2, foot.y, size.x, size.y};
}

Vec2 WorldCanvas::Top() const {
    const Rect bounds = Bounds();
    return {bounds.x + bounds.width / 2, bounds.Bottom()};
}
