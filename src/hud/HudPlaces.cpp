/*
 * Turns a table of spots into one Box each on the HUD canvas and keeps them in a static array.
 * Build() has to run before In(), which only looks up a box and dereferences it, so asking too
 * early would follow an empty reference. Each box also gets a MainHudElement with the cover level
 * of its row.
 */
#include "hud/HudPlaces.h"

#include "engine/Canvas.h"
#include "ui/MainHudElement.h"

static constexpr float Edge = 24;  // of the screen, kept free

void HudPlaces::Build(Canvas& hud) {
    using enum HudPlace;
    using enum UIPanelBase::Covers;
    constexpr auto Row = Box::Flow::Row, Column = Box::Flow::Column, Layers = Box::Flow::Layers;
    struct Spot {
        HudPlace place;
        UIPanelBase::Covers until;  // the first that it gives way to
        Box::Flow flow;
        BoxOptions box;
    };
    // Margins run left, top, right, bottom, and the numbers of neighbours depend on each other.
    // Goals starts at 564 because Player ends at 24 + 532 = 556 and 8 stay free; Effects ends at
    // 324 + 88 = 412, so Bosses starts at 420. Whoever changes a width or height here has to move
    // what lies beside or below it.
    const Spot spots[] = {
        {Player, WholeHud, Column, {.gap = 8, .at = At::TopLeft, .width = 532, .margin = {Edge, 48}}},
        {Goals, BagPage, Column, {.gap = 8, .at = At::TopLeft, .width = 156, .margin = {564, 48}}},
        {Effects, BagPage, Row, {.at = At::TopEdge, .height = 88, .margin = {Edge, 324, 280}}},
        {Bosses, BagPage, Row, {.at = At::TopEdge, .height = 96, .margin = {Edge, 420, 280}}},
        {Money, WholeHud, Column, {.gap = 12, .at = At::TopRight, .width = Fit, .margin = {0, 48, Edge}}},
        {Services, BagPage, Row, {.gap = 4, .at = At::TopRight, .width = Fit, .margin = {0, 324, Edge}}},
        {KillStreak, BagPage, Row, {.at = At::TopRight, .width = Fit, .margin = {0, 440, 56}}},
        {CarriedPet, BagPage, Row, {.at = At::Left, .width = Fit, .margin = {Edge, 0, 0, 320}}},
        {WornLeft, BagPage, Column, {.gap = 8, .at = At::Left, .width = 104, .margin = {Edge}}},
        {WornRight, BagPage, Column, {.gap = 8, .at = At::Right, .width = 104, .margin = {0, 0, Edge}}},
        {Joystick, BagPage, Row, {.at = At::BottomLeft, .width = Fit, .margin = {60, 0, 0, 180}}},
        {Talk, BagPage, Row, {.gap = 12, .at = At::BottomLeft, .width = Fit, .margin = {Edge, 0, 0, 448}}},
        {Talkers, BagPage, Column, {.at = At::BottomLeft, .width = 360, .margin = {Edge + 3 * 124, 0, 0, 456}}},
        {Bags, Pick, Row, {.gap = 12, .at = At::BottomRight, .width = Fit, .margin = {0, 0, Edge, 148}}},
        {Loadouts, BagPage, Row, {.gap = 10, .at = At::BottomRight, .width = Fit, .margin = {0, 0, Edge, 300}}},
        {Near, BagPage, Layers, {.at = At::BottomRight, .width = 284, .height = 284, .margin = {0, 0, Edge, 404}}},
        {QuickBar, Pick, Row, {.gap = 8, .at = At::Bottom, .width = Fit, .margin = {0, 0, 0, Edge}}},
        {Progress, Pick, Column, {.at = At::Bottom, .width = 416, .margin = {0, 0, 0, 148}}},
    };
    for (const Spot& spot : spots) {
        Box& box = hud.Add<Box>(PlaceOf(spot.box), spot.flow, spot.box);
        box.node.Add<MainHudElement>(spot.until);
        // Filed by the enum's value, so the order of the rows is free. A new HudPlace needs a row
        // of its own, or its entry stays empty.
        _boxes[size_t(spot.place)] = box;
    }
}

Box& HudPlaces::In(HudPlace place) { return *_boxes[size_t(place)]; }
