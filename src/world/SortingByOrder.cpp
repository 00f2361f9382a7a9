/*
 * Ranks trees whose colliders overlap. Each tree holds links to its direct neighbours, entered on
 * both sides, and GetGroup follows them to find the whole clump. When a tree comes or goes, or the
 * player enters or leaves, RecomputeOrdersForGroup numbers the clump anew.
 */
#include "world/SortingByOrder.h"

#include <algorithm>
#include <tuple>

#include "engine/Drawing.h"

void SortingByOrder::OnCreate() {
    Collider& trigger = *node.Get<Collider>();
    Listen(trigger.OnEnter, [this](Collider& other) {
        if (other.node.tag == "Player") SetPlayerInside(true);
    });
    Listen(trigger.OnExit, [this](Collider* other) {
        // An exit without a collider counts as the player's, so that the clump does not stay
        // lifted.
        if (!other || other->node.tag == "Player") SetPlayerInside(false);
    });
}

// Trees do not walk: whom it touches now it touches until one of the two is gone.
void SortingByOrder::OnEnable() {
    for (const Collider* other : Contacts::Overlapping(node.Get<Collider>()->Area())) {
        SortingByOrder* tree = other->node.Get<SortingByOrder>();
        if (!tree || tree == this) continue;
        _overlappingTrees.emplace_back(*tree);
        tree->_overlappingTrees.emplace_back(*this);
    }
    RecomputeOrdersForGroup();
}

void SortingByOrder::OnDisable() {
    _isPlayerInside = false;
    const auto neighbours = std::exchange(_overlappingTrees, {});
    // All links are cut before anything is ranked; otherwise a neighbour's walk could still pass
    // through this tree. Each neighbour then ranks its own group, since the clump may have fallen
    // apart.
    for (const auto& tree : neighbours)
        if (tree) std::erase(tree->_overlappingTrees, Ref(*this));
    for (const auto& tree : neighbours)
        if (tree) tree->RecomputeOrdersForGroup();
}

void SortingByOrder::SetPlayerInside(bool isInside) {
    _isPlayerInside = isInside;
    RecomputeOrdersForGroup();
}

std::vector<SortingByOrder*> SortingByOrder::GetGroup() {
    std::vector<SortingByOrder*> group{this};
    // The list grows while it is walked. An index survives push_back, where an iterator might not.
    for (size_t i = 0; i < group.size(); ++i)
        for (const auto& tree : group[i]->_overlappingTrees)
            if (tree && std::ranges::find(group, tree.Get()) == group.end()) group.push_back(tree.Get());
    return group;
}

void SortingByOrder::RecomputeOrdersForGroup() {
    auto group = GetGroup();
    std::ranges::sort(group, {}, [](const SortingByOrder* tree) {
        const Vec2 position = tree->node.Position();
        // The address breaks a tie, so the result does not depend on which tree began the walk.
        return std::tuple(position.y, position.x, tree);
    });
    const bool isLifted = std::ranges::any_of(group, [](auto* tree) { return tree->_isPlayerInside; });
    // Three trees with base 0 get 2, 1 and 0, the lowest on the map first; lifted by 100 they get
    // 102, 101 and 100.
    int order = baseOrder + (isLifted ? boostOffset : 0) + int(group.size());
    for (const SortingByOrder* tree : group) {
        --order;
        if (auto* picture = tree->node.Get<Drawable>()) picture->order = order;
    }
}
