/*
 * Picks the trail from the ending of the figure's pose name and draws it with the figure's own
 * place, tint and offset.
 */
#include "actors/SickleTrail.h"

#include "ui/YSorter.h"

// Null while the blade stands still.
static const Sprite* TrailOf(std::string_view pose) {
    if (pose.ends_with("attack_1")) return Sprites::Find("fx/sickle/1");
    if (pose.ends_with("attack_2")) return Sprites::Find("fx/sickle/2");
    return nullptr;
}

void SickleTrail::OnCreate() {
    besideGroup = true;
    order = YSorter::ORDER_MAX;
}

void SickleTrail::Draw(Painter& painter, const View& view) {
    const Sprite* trail = _figure ? TrailOf(_figure->Pose()) : nullptr;
    if (trail) view.Draw(painter, *trail, node.World(), _figure->tint, Blend::Normal, _figure->offset);
}

Rect SickleTrail::Bounds() const {
    constexpr float Reach = 1;  // of a blade beyond the figure
    // Must ask the same question as Draw: empty when there is no trail to draw.
    return _figure && TrailOf(_figure->Pose()) ? _figure->VisibleBounds().Grown(Reach) : Rect();
}
