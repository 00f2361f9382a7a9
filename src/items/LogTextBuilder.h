#pragma once
// One line of an activity log: when it was, and a sentence about it. These texts have markup: names are coloured by
// whose they are, and things have their icon of Icons/Inline.

#include "engine/Geometry.h"
#include "protocol/Quests.h"

class LogTextBuilder {
public:
    static constexpr Colour ENEMY_COLOR = Colour::Hex(0xff5a5a), ALLY_COLOR = Colour::Hex(0x7cd992);
    static constexpr Colour SELF_COLOR = Colour::Hex(0xffd54a), TIME_COLOR = Colour::Hex(0x8a8f98);

    static std::string Build(const GameLogEntry& entry);

    // The icon of a mount or an item, of its tier where there is one; nothing where there is none at all.
    static std::string MountSpriteTag(const std::string& type, int evolved);
};
