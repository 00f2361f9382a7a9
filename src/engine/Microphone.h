#pragma once
// The microphone as blocks of numbers.
//
//     std::unique_ptr<Microphone> microphone = co_await Microphone::Open();   // throws NoMicrophone
//     microphone->Start([…](Microphone::Block block) { … });
//
// It closes when it is destroyed, and no block is under way any more after that.

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <stdexcept>

#include "engine/Task.h"

struct NoMicrophone : std::runtime_error {
    enum class Why : uint8_t { NotAllowed, NotThere, Failed };
    Why why;

    explicit NoMicrophone(Why why, const std::string& error = "") : std::runtime_error(error), why(why) {}
};

class Microphone {
public:
    static constexpr int Rate = 48000, BlockSamples = 480;  // 10 ms, one channel
    using Block = std::span<const int16_t, BlockSamples>;
    using Take = std::function<void(Block)>;

    // Asks the player for his leave, where the system wants that. Nothing is heard before the start.
    static Task<std::unique_ptr<Microphone>> Open();

    virtual ~Microphone() = default;
    virtual void Start(Take take) = 0;  // it is called on a thread of its own

    // Tests speak into microphones of their own; an empty function gives the device's back.
    using Opener = std::function<Task<std::unique_ptr<Microphone>>()>;
    static void SetOpenerForTest(Opener opener);
};
