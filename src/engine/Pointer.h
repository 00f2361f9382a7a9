#pragma once
// Fingers and the mouse on elements.
//
// The front-most solid element that catches is hit. The nearest handler at or above it gets the press; press and
// release on the same handler are a click; a drag goes to the nearest drag handler and cancels the click.

#include <vector>

#include "engine/Clock.h"
#include "engine/Element.h"

class Commitment;
struct PointerSample;

// One finger on the screen, as handlers see it. Positions are canvas units of the screen.
struct Touch {
    int64_t id = 0;
    Vec2 position, start;
    Vec2 moved;            // since the last call
    double startTime = 0;  // real seconds
    int clicks = 1;        // 2: a double click, and so on
    Ref<Element> hit;      // what lay in front where it began
};

// What a component may be besides, to take part. All handlers of one node are told.
struct PressHandler {
    virtual ~PressHandler() = default;
    virtual void OnPress(const Touch&) {}
    virtual void OnOver(bool /*isOver*/) {}  // the finger slid off it, or back on
    virtual void OnHold(const Touch&) {}     // HoldSeconds without moving on
    virtual void OnRelease(const Touch&) {}  // also when the press was cancelled
    virtual void OnClick(const Touch&) {}
};
struct DragHandler {
    virtual ~DragHandler() = default;
    virtual float DragThreshold() const;                   // how far a finger moves before it drags
    virtual bool TakesDrag(const Touch&) { return true; }  // else the next one above is asked
    virtual void OnTouchDown() {}                          // a finger that may come to drag: stop gliding
    virtual void OnDragBegin(const Touch&) {}
    virtual void OnDrag(const Touch&) {}
    virtual void OnDragEnd(const Touch&) {}
};
struct WheelHandler {
    virtual ~WheelHandler() = default;
    virtual void OnWheel(Vec2 notches) = 0;
};

// A press that was heard, and those soon after it at the same place that were dropped. A drag is none.
struct PressSeries {
    Vec2 at;  // the first one, and who took it
    Ref<const Node> taker;
    bool committed = false;
    double began = 0, lifted = 0, latest = 0;  // real seconds; the first one, and when it and the latest were lifted
};

class Pointer {
public:
    static constexpr float DragThreshold = 28;
    static constexpr double HoldSeconds = 0.45, DoubleClickSeconds = 0.35;
    static constexpr float SmallestTarget = 88;  // what is smaller is also hit a little beside it

    // ---- once a frame, before the steps: what the device saw
    static void Handle(const std::vector<PointerSample>& samples);
    static void Clear();  // with the program's end

    // ---- to ask in any frame
    static bool IsHeld() { return Find(_lastId); }  // the last press that was heard, whatever other fingers do
    static bool BeganThisFrame() { return _beganFrame == Clock::Frame(); }
    static bool IsClicking() { return _isClicking; }  // what happens now is done by a click
    static bool IsClicking(const Node& node) { return _isClicking && _lastClicked == &node; }
    static bool WheelTurned() { return _wheelFrame == Clock::Frame(); }
    static Vec2 Position() { return _position; }          // where the last press began
    static Element* LastHit() { return _lastHit.Get(); }  // what lay in front where it began, unless that has gone
    static bool LastHitWorld() { return _lastHitWorld; }  // nothing lay in front
    static bool IsMeant(Vec2 at);                         // a press there would be for what lies there now

private:
    struct Finger {
        Touch touch;
        Ref<Node> pressed, dragged;  // whose handlers follow it
        Ref<Node> above;             // the nearest drag handler where it began, which may outlive what was hit
        bool isOver = false, wasHeld = false, mayClick = false;
        PressSeries series;  // to which it belongs
    };

    static void Down(int64_t id, Vec2 at);
    static void Move(int64_t id, Vec2 at);
    static void Up(int64_t id, Vec2 at, bool isCancelled);
    static void Wheel(Vec2 at, Vec2 notches);
    static void Hold();
    static void BeginDrag(int64_t id);
    static Finger* Find(int64_t id);
    static Element* Target(Vec2 at);
    static const Node& TakerAt(Vec2 at);
    static const PressSeries* SeriesAt(Vec2 at);
    static bool IsForFormer(const PressSeries& series, const Commitment* what);
    static bool HasMovedTo(Vec2 at, const Commitment& what);

    static inline std::vector<Finger> _fingers;
    static inline Vec2 _position;
    static inline int64_t _lastId = 0;
    static inline std::vector<PressSeries> _series;  // the latest first
    static inline Ref<Element> _lastHit;
    static inline bool _lastHitWorld = true;
    static inline uint64_t _beganFrame = ~uint64_t(0), _wheelFrame = ~uint64_t(0);
    static inline bool _isClicking = false;
    static inline Ref<Node> _lastClicked;
    static inline double _lastClickTime = -1;
    static inline int _clicks = 0;
};

inline float DragHandler::DragThreshold() const { return Pointer::DragThreshold; }
