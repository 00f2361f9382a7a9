#pragma once
// The pillar before the arena: whoever stands at it can read what every fighter begins with.

#include "engine/Node.h"

class MountArenaBasePillar : public Component {
public:
    void OnCreate() override;
};
