#pragma once
// What the player has done so far, counted by the server: below the stats of the character. While there is a goal, it
// is said, too.

#include <array>

#include "engine/Box.h"
#include "protocol/Rankings.h"

class StarterStatsController : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Render(const StarterStatsMessage& stats);

    std::array<Ref<Text>, 8> _values;  // by StarterStatKey
};
