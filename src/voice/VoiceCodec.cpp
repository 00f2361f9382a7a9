/*
 * Turns microphone blocks into Opus packets and packets back into samples. Encoder and decoder
 * each keep one Opus state for as long as they live, since a packet builds on those before it; so
 * every voice needs a coder of its own. What they return points into their own buffer, which the
 * next call overwrites.
 */
#include "voice/VoiceCodec.h"

#include <opus/opus.h>

#include <array>

#include "engine/Microphone.h"

static constexpr int Rate = Microphone::Rate, BitsPerSecond = 32000;

struct VoiceEncoder::Work {
    OpusEncoder* encoder = opus_encoder_create(Rate, 1, OPUS_APPLICATION_VOIP, nullptr);
    std::array<unsigned char, LargestPacket> packet;

    Work() {
        opus_encoder_ctl(encoder, OPUS_SET_BITRATE(BitsPerSecond));
        // Long silence then shrinks to packets of hardly any bytes.
        opus_encoder_ctl(encoder, OPUS_SET_DTX(1));
    }
    ~Work() { opus_encoder_destroy(encoder); }
};

VoiceEncoder::VoiceEncoder() : _work(std::make_unique<Work>()) {}
VoiceEncoder::~VoiceEncoder() = default;

std::string_view VoiceEncoder::Encode(std::span<const int16_t> block) {
    auto& packet = _work->packet;
    // A failure comes back as a negative number and becomes an empty packet.
    const int size =
        opus_encode(_work->encoder, block.data(), int(block.size()), packet.data(), opus_int32(packet.size()));
    return {reinterpret_cast<const char*>(packet.data()), size_t(std::max(size, 0))};
}

struct VoiceDecoder::Work {
    // 48,000 · 120 / 1000 = 5760, the most that one Opus packet can hold.
    static constexpr int LongestPacket = Rate * 120 / 1000;  // samples; others may send more than 10 ms at once

    OpusDecoder* decoder = opus_decoder_create(Rate, 1, nullptr);
    std::array<int16_t, LongestPacket> samples;

    ~Work() { opus_decoder_destroy(decoder); }
};

VoiceDecoder::VoiceDecoder() : _work(std::make_unique<Work>()) {}
VoiceDecoder::~VoiceDecoder() = default;

std::span<const int16_t> VoiceDecoder::Decode(std::string_view packet) {
    if (packet.empty()) return {};  // the decoder would make up what was lost
    const int count = opus_decode(_work->decoder, reinterpret_cast<const unsigned char*>(packet.data()),
                                  opus_int32(packet.size()), _work->samples.data(), Work::LongestPacket, 0);
    // Errors are negative and give an empty span.
    return std::span(_work->samples).first(size_t(std::max(count, 0)));
}
