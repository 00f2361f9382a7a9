#pragma once
// The arena itself, on its own map: two pits with their cages, the bridge between them, the pillar and the wall round
// the place. The numbers that it is laid out by are those that keep players out.

#include "engine/Node.h"
#include "world/Scenery.h"

class MountBattleGround : public Component {
public:
    void OnEnable() override;

private:
    void LayOut();
    void Put(const Sprite& sprite, Vec2 position, Scenery::Stands stands, bool mirrored = false);
};
