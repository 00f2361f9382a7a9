#pragma once
// Shows where a blow will land, from the moment it is announced.

#include "engine/Node.h"

class IVfxTelegraph : public Component {
public:
    virtual void Impact() = 0;  // it lands; only the first time counts
};
