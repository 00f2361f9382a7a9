#pragma once
// Takes out of a microphone's blocks what the loudspeaker played and what is only noise.

#include <cstdint>
#include <memory>
#include <span>

#include "engine/Microphone.h"

class VoiceCleaner {
public:
    VoiceCleaner();
    ~VoiceCleaner();

    // Valid until the next call.
    Microphone::Block Clean(Microphone::Block block);

private:
    struct Work;
    std::unique_ptr<Work> _work;
};
