#pragma once
// How far the player has drunk a potion. The server drinks it; this follows what it says, and gives up when the end
// stays out for long.

#include <string>

#include "engine/Node.h"

struct PotionUseStartMessage;

class PotionProgressUI : public Component {
public:
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override { Stop(); }

private:
    void HandleStart(const PotionUseStartMessage& message);
    void Stop();

    std::string _itemId;
    int _amount = 0;
    double _startAt = 0, _duration = 0;  // real time: drinking goes on while the game stands still
    bool _running = false;
};
