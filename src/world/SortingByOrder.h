#pragma once
// A picture of a tree that touches others: together they make a clump, in which the lower one stands in front, and
// which comes to the fore as a whole while the local player is inside. The numbers rank pictures within one sorting
// group; between the things of the world YSorter decides. Its node has a collider and a picture.

#include <vector>

#include "engine/Contacts.h"

class SortingByOrder : public Component {
public:
    int baseOrder = 0;      // of the hindmost of the clump
    int boostOffset = 100;  // for all of it while the player is inside

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    std::vector<SortingByOrder*> GetGroup();  // all that it touches, directly or over others
    void RecomputeOrdersForGroup();
    void SetPlayerInside(bool isInside);

    std::vector<Ref<SortingByOrder>> _overlappingTrees;
    bool _isPlayerInside = false;
};
