#pragma once
// How many quest points the player has, written on the button of the quests. New ones fly there.

#include "engine/Node.h"

class Text;

class QuestPointUI : public Component {
public:
    void OnCreate() override;

private:
    void Refresh();

    Ref<Text> _pointText;
};
