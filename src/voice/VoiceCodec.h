#pragma once
// Speech as small packets, in the format of Opus: 48,000 samples a second, one channel.

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

class VoiceEncoder {
public:
    VoiceEncoder();
    ~VoiceEncoder();
    // A packet of 10 ms, valid until the next call.
    std::string_view Encode(std::span<const int16_t> block);

    static constexpr size_t LargestPacket = 250;  // bytes

private:
    struct Work;
    std::unique_ptr<Work> _work;
};

class VoiceDecoder {
public:
    VoiceDecoder();
    ~VoiceDecoder();
    // Nothing for bytes that are no packet. Valid until the next call.
    std::span<const int16_t> Decode(std::string_view packet);

private:
    struct Work;
    std::unique_ptr<Work> _work;
};
