#pragma once
// Keeps names readable where many stand close together: where they would cover each other, only the one nearest to the
// player shows. His own always does, and so does the health of the one whom he strikes.

#include <vector>

#include "actors/Overhead.h"

class NameTags : public Component {
public:
    void OnFrame() override;

private:
    struct Tag {
        Overhead* overhead;
        float away;  // from the player
    };
    std::vector<Tag> _tags;
    std::vector<Rect> _taken;
    double _nextLook = 0;
};
