#pragma once
// 440 Hz in place of a microphone, to try out a room where nobody can speak.

#include <thread>

#include "engine/Microphone.h"

class VoiceTone final : public Microphone {
public:
    void Start(Take take) override;

private:
    std::jthread _thread;
};
