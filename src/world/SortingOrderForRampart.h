#pragma once
// A piece of a wall that hides who stands behind it: it and what belongs to it come to the fore while the local player
// is there. Like SortingByOrder it ranks pictures within one sorting group, and its node has a collider and a picture.

#include <vector>

#include "engine/Contacts.h"

class SortingOrderForRampart : public Component {
public:
    std::vector<Ref<Node>> group;  // whose pictures move with it
    int boostedSortingOrder = 20, defaultSortingOrder = 5;

    void OnCreate() override;

private:
    void ApplySortingOrdersToGroup(int own, int others);
};
