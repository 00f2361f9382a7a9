/*
 * Turns a position into a drawing order, in which a lower y comes out higher. OnCreate settles the
 * offset, and each late frame then writes the order to the node's SortingGroup. Static and pinned
 * sorters switch themselves off once their order is written.
 */
#include "ui/YSorter.h"

#include "engine/Figure.h"
#include "engine/Log.h"
#include "engine/Numbers.h"

int YSorter::OrderAt(float sortY, float sortX, float multiplier, int bias) {
    constexpr float OrdersPerUnitOfX = 0.02f;  // decides between figures of one row
    // With a half extent of 500 the band allows 4000 / 500 = 8 orders a unit, so a multiplier of
    // 10 falls to 8 and y = -500 gives 8500 at x = 0.
    const float ordersPerUnit = std::min(multiplier, BAND_HALF / std::max(WorldHalfExtent, 1.0f));
    const double order =
        RoundHalfEven(-(sortY * ordersPerUnit)) + SORT_BASE_OFFSET + RoundHalfEven(sortX * OrdersPerUnitOfX) + bias;
    return std::clamp(Saturated<int>(order), ORDER_MIN, ORDER_MAX);
}

void YSorter::OnCreate() {
    Group();
    ResetYSortOffset();
}

void YSorter::OnStart() {
    if (!_settings.isStatic) return;
    ApplySortingOrder();
    SetEnabled(false);
}

SortingGroup& YSorter::Group() {
    if (!_sortingGroup) _sortingGroup = node.Get<SortingGroup>();
    if (!_sortingGroup) _sortingGroup = node.Add<SortingGroup>();
    return *_sortingGroup;
}

void YSorter::ApplySortingOrder() {
    const Vec2 position = node.Position() - _mapMiddle;
    Group().order =
        OrderAt(position.y + _resolvedYOffset, position.x, _settings.multiplier, _settings.sortingOrderBias);
}

void YSorter::PinOrder(int order) {
    Group().order = order;
    SetEnabled(false);
}

// A figure changes its picture all the time, so it is never sorted by it.
float YSorter::ResolveYOffset() const {
    if (!_settings.autoSortingPivot || node.GetBelow<Figure>()) return _settings.manualSortingYOffset;
    const SpriteView* picture = node.GetBelow<SpriteView>();
    if (!picture) {
        Log::Warning("[YSorter] " + node.name + " should be sorted by its picture, but has none");
        return 0;
    }
    const Rect bounds = picture->Bounds();
    // Kept relative to the node: bounds from y = 2, height 10 and fraction 0.2 give 4, so a node
    // at y = 5 gets -1.
    return bounds.y + bounds.height * _settings.pivotFraction - node.Position().y;
}
