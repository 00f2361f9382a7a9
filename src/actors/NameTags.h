#pragma once
// Keeps names readable where many stand close together: a monster's name gives way to those of people and of monsters
// in front of it.

#include <vector>

#include "actors/Overhead.h"

class NameTags : public Component {
public:
    void OnFrame() override;

private:
    std::vector<Overhead*> _seen;
    std::vector<Rect> _taken;
    double _nextLook = 0;
};
