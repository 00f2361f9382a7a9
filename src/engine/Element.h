#pragma once
// A rectangle on a canvas: where it lies, how it is seen and whether it can be touched.
//
// Sizes are canvas units, four to an art pixel, y downwards. Where an element lies follows from its Place and its
// parent; that is worked out when something changed and somebody reads a size, at the latest before drawing.

#include <optional>

#include "engine/Node.h"
#include "engine/Picture.h"

class Painter;

// Widths and heights that are no number of units.
constexpr float Auto = 0;   // what suits its kind: a text fills a column, a button is as wide as its words
constexpr float Fit = -1;   // as large as its content
constexpr float Fill = -2;  // the room there is, shared with others that fill

constexpr Insets All(float distance) { return {distance, distance, distance, distance}; }
constexpr Insets Sides(float x, float y) { return {x, y, x, y}; }

// Where in its parent an element hangs: a part of the parent (from 0, 0 to 1, 1) and its own point that lies there.
struct At {
    Vec2 from, to, pivot;
    bool operator==(const At&) const = default;

    static const At TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight;
    static const At TopEdge, BottomEdge, LeftEdge, RightEdge, Everywhere;  // these stretch with the parent
};
inline constexpr At At::TopLeft{{0, 0}, {0, 0}, {0, 0}}, At::Top{{.5f, 0}, {.5f, 0}, {.5f, 0}};
inline constexpr At At::TopRight{{1, 0}, {1, 0}, {1, 0}}, At::Left{{0, .5f}, {0, .5f}, {0, .5f}};
inline constexpr At At::Centre{{.5f, .5f}, {.5f, .5f}, {.5f, .5f}}, At::Right{{1, .5f}, {1, .5f}, {1, .5f}};
inline constexpr At At::BottomLeft{{0, 1}, {0, 1}, {0, 1}}, At::Bottom{{.5f, 1}, {.5f, 1}, {.5f, 1}};
inline constexpr At At::BottomRight{{1, 1}, {1, 1}, {1, 1}}, At::Everywhere{{0, 0}, {1, 1}, {.5f, .5f}};
inline constexpr At At::TopEdge{{0, 0}, {1, 0}, {.5f, 0}}, At::BottomEdge{{0, 1}, {1, 1}, {.5f, 1}};
inline constexpr At At::LeftEdge{{0, 0}, {0, 1}, {0, .5f}}, At::RightEdge{{1, 0}, {1, 1}, {1, .5f}};

struct Place {
    std::optional<At> at;  // none: it stands in its parent's row, column or grid
    float width = Auto, height = Auto;
    Insets margin;     // kept free round it; for a hanging element the distance from the parent's edges
    std::string name;  // its node's name, which scripts press it by
};

// The last fields of every control's options: `box.Image("ui/badge", {.at = At::TopRight, .margin = All(-8)})`.
#define PLACE_FIELDS                     \
    std::optional<At> at = std::nullopt; \
    float width = Auto, height = Auto;   \
    Insets margin = {};                  \
    std::string name = {};

template <class Options>
Place PlaceOf(const Options& o) {
    return {o.at, o.width, o.height, o.margin, o.name};
}

class Element : public Component {
public:
    Element();

    // ---- how it is seen and touched; looked at in every frame, so handlers and tweens simply set it

    Vec2 offset;         // moves it away from its place
    Vec2 scale{1, 1};    // round its pivot, as the rotation
    float rotation = 0;  // degrees, clockwise
    Vec2 pivot{0.5f, 0.5f};
    float opacity = 1;            // these three hold for everything in it, too
    bool reacts = true;           // false: its controls look switched off and do nothing
    bool catches = true;          // false: presses go through to what lies behind
    bool ignoresParents = false;  // the three of its parents do not hold for it
    bool solid = false;           // its own area stops presses; what is in it may stand out of it
    bool clips = false;           // nothing in it is seen or touched outside its area

    // What the three come to with all parents.
    float SeenOpacity() const;
    bool Reacts() const;
    bool Catches() const;

    void Show(bool shown = true) { node.SetActive(shown); }
    void Hide() { node.SetActive(false); }
    bool IsShown() const { return node.IsActive(); }

    // ---- its place

    const Place& GetPlace() const { return _place; }
    void SetPlace(Place place);
    void SetAt(At at);
    void SetHeight(float height);
    void SetMargin(Insets margin);
    void SetLimits(Vec2 least, Vec2 most);  // for sizes that fit or fill; 0: none

    // ---- where that puts it; reading settles what is pending

    Rect Area() const;  // in its parent
    Vec2 Size() const;
    Rect ScreenArea() const;           // the upright rectangle round it, in units of the screen
    Vec2 ToScreen(Vec2 inside) const;  // from its upper left corner
    Vec2 FromScreen(Vec2 onScreen) const;
    bool Contains(Vec2 onScreen) const;

    Element* Parent() const;
    Element& Root() const;

    // ---- in front of others

    // An element with an order of its own is drawn among the canvases, above all of a lower order.
    void SetOrder(int order);
    int Order() const;  // its own, or that of the nearest parent that has one
    bool HasOwnOrder() const { return _hasOrder; }

    virtual Colour TextColour() const;  // what reads well on it
    // What it says, for scripts and tests.
    virtual std::string ShownText() const { return {}; }

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    void MarkPending();  // its content or place changed

protected:
    // What a kind of element says about itself. A width that fills counts as 0 here.
    virtual float NaturalWidth() { return 0; }
    virtual float NaturalHeight(float /*width*/) { return 0; }
    // How far it can shrink where a column has too little room: what scrolls can.
    virtual float LeastHeight(float width) { return HeightOf(*this, width); }
    virtual void Arrange(Vec2 size);                                         // gives its children their areas
    virtual void Draw(Painter& /*painter*/, const Rect& /*pixels*/) {}       // behind its children
    virtual void DrawAbove(Painter& /*painter*/, const Rect& /*pixels*/) {}  // in front of them

    // What Auto means in a column, and in a row.
    float _widthInColumn = Fit, _widthInRow = Fit;
    bool _shrinksInRow = false;  // gives way where a row has too little room
    bool _skipsUnseen = false;   // its children never stick out of their areas, so those out of sight are not drawn

    Vec2 _overhang;      // how far beyond its area an element that clips still shows what is in it
    Vec2 _contentShift;  // of all that is in it, when it is drawn: a pressed button's words sink

    // For what the layout depends on.
    template <class T>
    void Change(T& member, const T& value) {
        if (member == value) return;
        member = value;
        MarkPending();
    }
    // A handler may replace itself or destroy its control, so it is a copy that runs.
    template <class... Taken, class... Args>
    static void Tell(std::function<void(Taken...)> handler, Args&&... args) {
        if (handler) handler(std::forward<Args>(args)...);
    }

    // For Arrange: what a child wants, and what it gets. One that hangs lies by its `at` in the room.
    static float WidthOf(Element& child);
    static float HeightOf(Element& child, float width);
    static void Put(Element& child, Rect area);
    static void Hang(Element& child, const Rect& room);
    bool IsDrawnReacting() const { return _drawnReacting; }  // as of the last picture

private:
    friend class Box;
    friend class Canvas;
    friend class Pointer;
    friend class WorldCanvas;

    void Settle() const;
    void SettleTree();
    virtual void PutRoot();
    Transform OwnTransform() const;  // from inside it to inside its parent

    Place _place;
    Vec2 _least, _most;
    Rect _area;
    float _naturalWidth = -1, _naturalHeight = -1, _heightFor = -1;
    int _order = 0;
    bool _hasOrder = false;
    bool _pending = true;
    bool _drawnReacting = true;
    float _given = 0;  // the width that a row is about to give it
};
