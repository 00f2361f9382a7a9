#pragma once
// Who stands in front of whom: what is lower on the screen is nearer. Every figure, building and tree of the world
// gets its drawing order from where it stands.

#include "engine/Drawing.h"

class YSorter : public Component {
public:
    static constexpr int SORT_BASE_OFFSET = 4500;  // the order at y = 0
    static constexpr float BAND_HALF = 4000;       // how far from it a whole map may reach
    static constexpr int ORDER_MIN = 1, ORDER_MAX = 9500;
    static constexpr int BehindFigures = -200;  // a bias for what is low, such as grass and flowers

    static inline float WorldHalfExtent = 500;  // half a side of the current map

    struct Settings {
        float multiplier = 10;           // orders to a unit of y; fewer on a map too large for the band
        bool autoSortingPivot = false;   // for what stands still: sorts by a point of its picture …
        float pivotFraction = 0.2f;      // … at this part of its height
        float manualSortingYOffset = 0;  // otherwise by its position, moved by this
        int sortingOrderBias = 0;
        bool isStatic = false;  // never moves: sorted once
    };

    YSorter() = default;
    explicit YSorter(const Settings& settings) : _settings(settings) {}

    static int OrderAt(float sortY, float sortX, float multiplier = 10, int bias = 0);

    void SetYSortOffset(float offset) { _resolvedYOffset = offset; }
    void ResetYSortOffset() { _resolvedYOffset = ResolveYOffset(); }
    void PinOrder(int order);                                // for good: what lies flat on the ground
    void SetMapMiddle(Vec2 middle) { _mapMiddle = middle; }  // of the map on which it stands, if that is another one
    void ApplySortingOrder();

    void OnCreate() override;
    void OnStart() override;
    void OnLateFrame() override { ApplySortingOrder(); }

private:
    float ResolveYOffset() const;
    SortingGroup& Group();

    Settings _settings;
    Ref<SortingGroup> _sortingGroup;
    float _resolvedYOffset = 0;
    Vec2 _mapMiddle;
};

// Tiles of the ground overlap a little, so that no seam shows between them.
struct TileSeam {
    static constexpr float OVERLAP = 0.01f;
    static constexpr float Grow(float exactScale) { return exactScale * (1 + OVERLAP); }
};
