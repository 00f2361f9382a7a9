/*
 * Lays two circles around a boss, a wide one for caution and a smaller one for danger, and removes
 * them with it.
 */
#include "monsters/BossDangerZone.h"

#include "engine/Log.h"
#include "engine/Numbers.h"

void BossDangerZone::OnCreate() {
    // Without a danger range it is half the range, and never more than the whole: of 10, unset
    // gives 5, and 14 gives 10.
    const float danger = std::min(_dangerRange > 0 ? _dangerRange : _range / 2, _range);
    const auto circle = [this](const char* name, float radius, Colour colour, int layer) {
        return Ref(
            CircleZone::Create(*node.Parent(), name + node.name, node.Position(), 2 * radius, colour, &node, layer));
    };
    _outer = circle("BossZone_Outer_", _range, CircleZone::Caution, 0);
    _inner = circle("BossZone_Inner_", danger, CircleZone::Danger, 1);
    Log::Info(Filled("[BossDangerZone] Setup OK: bossRange={0} dangerRange={1}", _range, danger));
}

void BossDangerZone::OnDestroy() {
    // The circles hang on the parent, so they wouldn't go with this node by themselves.
    for (const auto& circle : {_outer, _inner})
        if (circle) Destroy(circle->node);
}
