#pragma once
// A newcomer's goals: how many monsters, trees and rocks of how many. They go when the player is no starter any more.

#include "engine/Box.h"

class Text;
struct StarterStatsMessage;

class StarterGoals : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;

private:
    struct Goal {
        Ref<Element> place;
        Ref<Text> count;
    };
    void Render(const StarterStatsMessage& stats);

    std::vector<Goal> _goals;
};
