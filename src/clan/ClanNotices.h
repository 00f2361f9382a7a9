#pragma once
// What the server says about who belongs to a clan, wherever the player is just then: a short notice, or, where the
// clan is looked at, a window about what was done to him.

#include "engine/Node.h"

class ClanNotices : public Component {
public:
    void OnCreate() override;
};
