#pragma once
// What can be seen in the world. World order: layer, order, depth (smaller in front), age (younger in front).
// A SortingGroup compares as one thing with others, then its content likewise.

#include "engine/Node.h"
#include "engine/Painter.h"

class SortingGroup;

// Maps the world onto a target: where a point lies in art pixels.
struct View {
    Rect area;  // of the world that is seen
    float zoom = 1;

    Vec2 ToPixels(Vec2 world) const {
        return {(world.x - area.x) * PixelsPerUnit * zoom, (area.Bottom() - world.y) * PixelsPerUnit * zoom};
    }
    Vec2 ToWorld(Vec2 pixels) const {
        return {area.x + pixels.x / (PixelsPerUnit * zoom), area.Bottom() - pixels.y / (PixelsPerUnit * zoom)};
    }
    // The sprite as it stands in the world: turned, stretched and mirrored as `place` says, moved by `offset`
    // pixels (towards the right and up, before all that).
    void Draw(Painter& painter, const Sprite& sprite, const Transform& place, Colour tint = White,
              Blend blend = Blend::Normal, Vec2 offset = {}) const;
};

// A drawable or a whole group, with what it is sorted by.
struct OrderEntry {
    uint64_t key;  // layer, order and depth
    uint32_t age;
    bool isGroup;
    Component* what;
};

class Drawable : public Component {
public:
    Drawable();
    ~Drawable() override;

    // Draws a run of quads with one place in the order.
    virtual void Draw(Painter& painter, const View& view) = 0;
    virtual Rect Bounds() const = 0;  // in the world; what lies outside the view is not drawn

    int sortingLayer = 0;
    int order = 0;
    float depth = 0;

    bool forcedOff = false;    // hidden by whoever owns it, apart from being switched off
    bool besideGroup = false;  // compares with its sorting group instead of with the group's content

    // No camera saw it when the world was last drawn. Before that nothing counts as unseen.
    bool IsUnseen() const { return _seenIn != _drawing; }

private:
    friend class SortingGroup;
    friend class WorldOrder;

    uint32_t _age, _index;
    uint32_t _seenIn;
    uint32_t _groupFound = 0;  // as of which change in the tree
    SortingGroup* _group = nullptr;

    static inline std::vector<Drawable*> _all;
    static inline uint32_t _ages = 0, _drawing = 0;
};

// Compares its node's whole content as one thing.
class SortingGroup final : public Component {
public:
    SortingGroup();

    int sortingLayer = 0;
    int order = 0;
    float depth = 0;

    void OnEnable() override { ForgetGroupsBelow(); }
    void OnDisable() override { ForgetGroupsBelow(); }

private:
    friend class WorldOrder;
    void ForgetGroupsBelow();

    uint32_t _age;
    uint32_t _groupFound = 0;
    SortingGroup* _group = nullptr;  // the next one above
    uint32_t _filledIn = 0;
    std::vector<OrderEntry> _content;
};

// All that a view shows, sorted and drawn.
class WorldOrder {
public:
    // `layers` has one bit for each Layer of a node.
    static void Draw(Painter& painter, const View& view, uint32_t layers);
    // What is drawn from here on counts as one picture of the world.
    static void BeginPicture() { ++Drawable::_drawing; }

private:
    template <class T>
    static SortingGroup* GroupOf(T& thing, const Node* from);
    static std::vector<OrderEntry>& ContentOf(SortingGroup* group);
    static void DrawSorted(std::vector<OrderEntry>& content, Painter& painter, const View& view);

    static inline uint32_t _filling = 0;
};

// One sprite, or a nine-slice or tiled one with a size in world units.
class SpriteView : public Drawable {
public:
    enum class Mode { Simple, NineSlice, Tiled };

    explicit SpriteView(const Sprite* sprite = nullptr) : sprite(sprite) {}

    const Sprite* sprite;
    Colour tint = White;
    Blend blend = Blend::Normal;
    Mode mode = Mode::Simple;
    Vec2 size;  // of a nine-slice or tiled one; its pivot is the sprite's, in proportion
    bool mirrored = false;

    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;

private:
    Transform Place() const;
    Rect SizedArea() const;
};

// A line through points of the world.
class LineView : public Drawable {
public:
    std::vector<Vec2> points;  // relative to the node
    bool closed = false;
    float width = 0.05f;
    Colour colour = White;

    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;
};

// The upright rectangle round a sprite, or a part of it, that stands in the world.
Rect BoundsInWorld(const Rect& spritePixels, Vec2 pivot, const Transform& place);
