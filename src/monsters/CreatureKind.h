#pragma once
// What the rows of monsters and pets tell in the same words: how a kind looks, how large it is and how it moves.

#include "monsters/MonsterHitbox.h"

struct CreatureKind {
    const Sprite* icon = nullptr;  // its face
    MonsterHitbox hitbox;
    UnitTemplate unit;

protected:
    // `set` is where its pictures are, such as "monster/slime".
    void Read(const Row& in, const std::string& set);
};
