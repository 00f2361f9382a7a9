#include "engine/Pointer.h"

#include <algorithm>

#include "engine/Canvas.h"
#include "engine/Commitment.h"
#include "engine/Device.h"
#include "engine/Loop.h"

// The nearest node at or above this one that has such a handler.
template <class Handler>
static Node* NearestWith(Node* node) {
    while (node && !node->Get<Handler>()) node = node->Parent();
    return node;
}

// Handlers may destroy anything, also each other.
template <class Handler, class Call>
static void Tell(const Ref<Node>& node, Call call) {
    if (!node) return;
    std::vector<Ref<Component>> handlers;
    for (auto& component : node->Components())
        if (component->IsWorking() && dynamic_cast<Handler*>(component.get())) handlers.emplace_back(*component);
    for (auto& component : handlers)
        if (component) Loop::Guard(component->node.name, [&] { call(dynamic_cast<Handler&>(*component)); });
}

Pointer::Finger* Pointer::Find(int64_t id) {
    const auto at = std::find_if(_fingers.begin(), _fingers.end(), [id](auto& f) { return f.touch.id == id; });
    return at == _fingers.end() ? nullptr : &*at;
}

void Pointer::Handle(const std::vector<PointerSample>& samples) {
    for (const PointerSample& sample : samples) {
        const Vec2 at = sample.position * UnitsPerPixel;
        switch (sample.phase) {
            case PointerSample::Phase::Down: Down(sample.id, at); break;
            case PointerSample::Phase::Move: Move(sample.id, at); break;
            case PointerSample::Phase::Up: Up(sample.id, at, false); break;
            case PointerSample::Phase::Cancel: Up(sample.id, at, true); break;
            case PointerSample::Phase::Wheel: Wheel(at, sample.wheel); break;
        }
    }
    Hold();
}

void Pointer::Clear() {
    _fingers.clear();
    _beganFrame = _wheelFrame = ~uint64_t(0);
    _series.clear();
    _lastClickTime = -1;
}

// ---- what is hit

// The front-most element. Where that can't be pressed, a control that is smaller than a fingertip and right beside the
// point is meant instead.
Element* Pointer::Target(Vec2 at) {
    const auto& hits = Canvas::HitsAt(at);
    Element* front = hits.empty() ? nullptr : hits.front();
    return Canvas::_near && !dynamic_cast<PressHandler*>(front) ? Canvas::_near : front;
}

// ---- presses

// Who takes a press there: the nearest handler, or else what lies in front. On the map, that is the root.
const Node& Pointer::TakerAt(Vec2 at) {
    const Element* hit = Target(at);
    if (!hit) return Loop::Root();
    const Node* handler = NearestWith<PressHandler>(&hit->node);
    return handler ? *handler : hit->node;
}

// A press is dropped if it goes on from one that was for something else, or would commit the player to what he can't
// have seen yet.
bool Pointer::IsMeant(Vec2 at) {
    const Commitment* what = TakerAt(at).Get<Commitment>();
    const PressSeries* series = SeriesAt(at);
    if (series && IsForFormer(*series, what)) return false;
    return !what || what->IsSeen() || HasMovedTo(at, *what);
}

const PressSeries* Pointer::SeriesAt(Vec2 at) {
    constexpr double GoesOnWithin = 0.45;  // seconds since a finger was lifted
    const auto found = std::find_if(_series.begin(), _series.end(), [at](const PressSeries& series) {
        return Distance(series.at, at) < SmallestTarget && Clock::RealTime() - series.latest < GoesOnWithin;
    });
    return found == _series.end() ? nullptr : &*found;
}

// The press that was heard may have opened, closed or changed something. What lies there since doesn't get the second
// one of a double press, and what could cost the player something none of four impatient ones.
bool Pointer::IsForFormer(const PressSeries& series, const Commitment* what) {
    constexpr double DoubleWithin = 0.17, TapsOn = 1.25;  // seconds since a finger was lifted
    const double now = Clock::RealTime();
    const bool isSame = series.taker == &TakerAt(series.at), wasThere = what && what->Since() <= series.began;
    if (!what || (what->onlyCloses && (wasThere || HasMovedTo(series.at, *what))))
        return !isSame && (what || series.committed) && now - series.latest < DoubleWithin;
    return !(isSame && wasThere) && now - std::max(what->Since(), series.lifted) < TapsOn;
}

// The latest press that may have brought it was elsewhere.
bool Pointer::HasMovedTo(Vec2 at, const Commitment& what) {
    const auto bringing = std::find_if(_series.begin(), _series.end(),
                                       [&what](const PressSeries& series) { return what.WasBroughtBy(series); });
    return bringing != _series.end() && Distance(bringing->at, at) >= SmallestTarget;
}

void Pointer::Down(int64_t id, Vec2 at) {
    if (Find(id)) Up(id, at, true);
    Element* hit = Target(at);
    Node* pressed = hit ? NearestWith<PressHandler>(&hit->node) : nullptr;
    Finger finger;
    finger.touch = {.id = id, .position = at, .start = at, .startTime = Clock::RealTime(), .hit = hit};
    finger.above = hit ? NearestWith<DragHandler>(&hit->node) : nullptr;  // any finger may drag
    if (IsMeant(at)) {
        finger.pressed = pressed;
        finger.isOver = finger.mayClick = true;
        const bool isRepeated =
            pressed && _lastClicked == pressed && Clock::RealTime() - _lastClickTime <= DoubleClickSeconds;
        finger.touch.clicks = _clicks = isRepeated ? _clicks + 1 : 1;
        _lastId = id;
        _lastHit = hit;
        _lastHitWorld = !hit;
        _beganFrame = Clock::Frame();
    }
    const Node& taker = TakerAt(at);
    const PressSeries* before = finger.mayClick ? nullptr : SeriesAt(at);
    finger.series = before ? *before : PressSeries{at, taker, taker.Get<Commitment>() != nullptr, Clock::RealTime()};
    _position = at;
    _fingers.push_back(finger);

    Tell<DragHandler>(finger.above, [](DragHandler& h) { h.OnTouchDown(); });
    Tell<PressHandler>(finger.pressed, [&](PressHandler& h) { h.OnPress(finger.touch); });
}

void Pointer::Move(int64_t id, Vec2 at) {
    Finger* finger = Find(id);
    if (!finger || at == finger->touch.position) return;
    finger->touch.moved = at - finger->touch.position;
    finger->touch.position = at;
    if (!finger->dragged) BeginDrag(id);
    finger = Find(id);
    if (!finger) return;
    if (finger->dragged) {
        const Touch touch = finger->touch;
        Tell<DragHandler>(finger->dragged, [&](DragHandler& h) { h.OnDrag(touch); });
        return;
    }
    if (!finger->pressed) return;
    const Element* under = Target(at);
    const bool isOver = under && finger->pressed == NearestWith<PressHandler>(&under->node);
    if (isOver == finger->isOver) return;
    finger->isOver = isOver;
    Tell<PressHandler>(finger->pressed, [&](PressHandler& h) { h.OnOver(isOver); });
}

// The nearest drag handler that wants it takes the finger over, and what was pressed lets go. What one finger drags
// does not follow another as well.
void Pointer::BeginDrag(int64_t id) {
    Finger& finger = *Find(id);
    const Touch touch = finger.touch;
    const float distance = Distance(touch.position, touch.start);
    Node* node = finger.above.Get();
    while (node) {
        auto& handler = *node->Get<DragHandler>();
        if (distance < handler.DragThreshold()) return;
        if (handler.TakesDrag(touch)) break;
        node = NearestWith<DragHandler>(node->Parent());
    }
    if (!node) return;
    const bool isTaken = std::any_of(_fingers.begin(), _fingers.end(), [&](auto& f) { return f.dragged == node; });
    finger.above = nullptr;
    if (!isTaken) finger.dragged = *node;
    finger.mayClick = false;
    const Ref<Node> pressed = finger.pressed;
    if (pressed != node) {
        finger.pressed = nullptr;
        Tell<PressHandler>(pressed, [&](PressHandler& h) { h.OnRelease(touch); });
    }
    if (!isTaken) Tell<DragHandler>(Ref<Node>(node), [&](DragHandler& h) { h.OnDragBegin(touch); });
}

void Pointer::Up(int64_t id, Vec2 at, bool isCancelled) {
    const Finger* found = Find(id);
    if (!found) return;
    Finger finger = *found;
    _fingers.erase(_fingers.begin() + (found - _fingers.data()));
    finger.touch.moved = at - finger.touch.position;
    finger.touch.position = at;
    if (!finger.dragged) {
        const double now = finger.series.latest = Clock::RealTime();
        if (finger.series.began == finger.touch.startTime) finger.series.lifted = now;
        std::erase_if(_series, [&](const PressSeries& one) {
            return Distance(one.at, finger.series.at) < SmallestTarget || now - one.latest > 2 * Commitment::Moment;
        });
        _series.insert(_series.begin(), finger.series);
    }

    const Element* under = finger.pressed && finger.mayClick && !isCancelled ? Target(at) : nullptr;
    const bool isClick = under && finger.pressed == NearestWith<PressHandler>(&under->node);
    if (isClick) {
        _lastClicked = finger.pressed;
        _lastClickTime = Clock::RealTime();
    }
    if (finger.dragged) Tell<DragHandler>(finger.dragged, [&](DragHandler& h) { h.OnDragEnd(finger.touch); });
    Tell<PressHandler>(finger.pressed, [&](PressHandler& h) { h.OnRelease(finger.touch); });
    _isClicking = isClick;
    if (isClick) Tell<PressHandler>(finger.pressed, [&](PressHandler& h) { h.OnClick(finger.touch); });
    _isClicking = false;
}

void Pointer::Hold() {
    for (size_t i = 0; i < _fingers.size(); ++i) {
        Finger& finger = _fingers[i];
        if (finger.wasHeld || !finger.mayClick || !finger.isOver) continue;
        if (Clock::RealTime() - finger.touch.startTime < HoldSeconds) continue;
        finger.wasHeld = true;
        const Touch touch = finger.touch;
        Tell<PressHandler>(Ref<Node>(finger.pressed), [&](PressHandler& h) { h.OnHold(touch); });
    }
}

void Pointer::Wheel(Vec2 at, Vec2 notches) {
    _wheelFrame = Clock::Frame();
    _series.clear();  // whoever scrolls means what he brings there
    const Element* under = Target(at);
    if (under)
        Tell<WheelHandler>(NearestWith<WheelHandler>(&under->node), [&](WheelHandler& h) { h.OnWheel(notches); });
}
