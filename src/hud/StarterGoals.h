#pragma once
// A newcomer's goals: how many monsters, trees and rocks of how many. They give their place to a boss, and go when the
// player is no starter any more.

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
    Task<> Watch();
    void Render(const StarterStatsMessage& stats);

    Ref<Box> _grid;
    std::vector<Goal> _goals;
    bool _isStarter = false;
};
