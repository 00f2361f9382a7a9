/*
 * Switches a piece of wall and its group between two sets of orders as a collider tagged "Player"
 * enters or leaves.
 */
#include "world/SortingOrderForRampart.h"

#include "engine/Drawing.h"

void SortingOrderForRampart::OnCreate() {
    constexpr int BoostedOwnOrder = 19, OwnOrder = 3;
    Collider& trigger = *node.Get<Collider>();
    Listen(trigger.OnEnter, [this](Collider& other) {
        if (other.node.tag == "Player") ApplySortingOrdersToGroup(BoostedOwnOrder, boostedSortingOrder);
    });
    Listen(trigger.OnExit, [this](Collider* other) {
        if (!other || other->node.tag == "Player") ApplySortingOrdersToGroup(OwnOrder, defaultSortingOrder);
    });
}

void SortingOrderForRampart::ApplySortingOrdersToGroup(int own, int others) {
    if (auto* picture = node.Get<Drawable>()) picture->order = own;
    // Members that are gone or have no picture are passed over. By default the group stays ahead
    // of the wall itself: 5 against 3, or 20 against 19.
    for (const auto& member : group)
        if (auto* picture = member ? member->Get<Drawable>() : nullptr) picture->order = others;
}
