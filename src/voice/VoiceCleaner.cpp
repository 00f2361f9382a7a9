#include "voice/VoiceCleaner.h"

#include <speex/speex_echo.h>
#include <speex/speex_preprocess.h>

#include "voice/VoicePlayoutTap.h"

static constexpr int Block = Microphone::BlockSamples, Rate = Microphone::Rate;

struct VoiceCleaner::Work {
    static constexpr int LongestEcho = Rate / 5;  // samples

    SpeexEchoState* echo = speex_echo_state_init(Block, LongestEcho);
    SpeexPreprocessState* noise = speex_preprocess_state_init(Block, Rate);
    std::array<int16_t, Block> played{}, cleaned{};
    bool isPlaying = false;

    Work() {
        int rate = Rate;
        speex_echo_ctl(echo, SPEEX_ECHO_SET_SAMPLING_RATE, &rate);
        speex_preprocess_ctl(noise, SPEEX_PREPROCESS_SET_ECHO_STATE, echo);
    }
    ~Work() {
        speex_preprocess_state_destroy(noise);
        speex_echo_state_destroy(echo);
    }

    // What was played at the time of this block. The loudspeaker takes its blocks in a rhythm of its own, so a little
    // is kept in hand; that is still earlier than it comes back through the air.
    void FollowLoudspeaker() {
        constexpr size_t InHand = 2 * Block, TooLate = 8 * Block;
        auto& sound = VoicePlayoutTap::Sound;
        const size_t there = sound.Size();
        if (there > TooLate) sound.Skip(there - InHand);
        if (!isPlaying) isPlaying = there >= InHand;
        const size_t count = isPlaying ? sound.Read(played) : 0;
        if (count < played.size()) isPlaying = false;
        std::fill(played.begin() + std::ptrdiff_t(count), played.end(), int16_t(0));
    }
};

VoiceCleaner::VoiceCleaner() : _work(std::make_unique<Work>()) {}
VoiceCleaner::~VoiceCleaner() = default;

Microphone::Block VoiceCleaner::Clean(Microphone::Block block) {
    Work& work = *_work;
    work.FollowLoudspeaker();
    speex_echo_cancellation(work.echo, block.data(), work.played.data(), work.cleaned.data());
    speex_preprocess_run(work.noise, work.cleaned.data());
    return work.cleaned;
}
