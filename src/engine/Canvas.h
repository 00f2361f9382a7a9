#pragma once
// Canvases: the roots of all elements, over the screen or in the world.
//
// Roots and elements with an order of their own form one list, lower orders first; everything else is drawn with its
// parent, later siblings in front. The screen is √(width/1080 × height/2400) times the size that panels are made for.

#include <string_view>
#include <vector>

#include "engine/Box.h"
#include "engine/Drawing.h"

class Canvas : public Box {
public:
    // Covers the screen. What hangs on it keeps clear of notches, unless it hangs Everywhere.
    explicit Canvas(int order = 0);

    // ---- the screen, in canvas units

    static Vec2 ScreenSize() { return _screen; }
    static Insets SafeArea() { return _safe; }
    static void SetScreen(Vec2 size, Insets safe = {});  // App says so, and again when it changes
    static Vec2 ToWorld(Vec2 onScreen);                  // through the main camera
    static Vec2 FromWorld(Vec2 world);

    // ---- all canvases together

    static void SettleAll();  // lays out what is pending
    static void DrawAll(Painter& painter);
    // Everything solid under a point, front to back. The list is used again by the next call.
    static const std::vector<Element*>& HitsAt(Vec2 onScreen);

    // For scripts: the front-most shown element of that name, and all that is on the screen.
    static Element* Find(std::string_view name);
    static std::string Describe();

protected:
    void PutRoot() override;

private:
    friend class Element;
    friend class Pointer;
    friend class WorldCanvas;

    static void Enlist(Element& element);
    static void Remove(Element& element);
    static void DrawTree(Element& element, Painter& painter, Vec2 corner, float opacity, bool reacts);
    static void CollectHits(Element& element, Vec2 point);

    static inline Vec2 _screen{1080, 2400};
    static inline Insets _safe;
    static inline std::vector<Element*> _fronts;  // all with an order of their own, back to front
    static inline std::vector<Element*> _hits;
    static inline Element* _near = nullptr;  // a small control right beside the last point, in front of all hits
};

// Elements in the world: names, bars and bubbles over a figure. Sorts like any drawable, stands with its lower
// middle on its node and is never mirrored or scaled.
class WorldCanvas : public Drawable {
public:
    Box& Content() { return *_content; }
    // Puts the content where it is drawn, for those who draw something beside it.
    void PlaceIn(const View& view);
    std::function<void()> onPlaced;  // before it is drawn: what hangs on it can still move aside

    void OnCreate() override;
    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;
    Vec2 Top() const;  // the middle of its upper edge, in the world

private:
    Ref<Box> _content;
};
