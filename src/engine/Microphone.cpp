/*
 * Opens the system's recording device on a worker thread and passes what it hears on in blocks of
 * fixed size. Leave and device are checked first, so a failure carries its own reason in
 * NoMicrophone. Opening and starting are separate: the device stays paused until it has a
 * receiver.
 */
#include "engine/Microphone.h"

#include <SDL.h>

#include <string_view>

#include "engine/Worker.h"

namespace {

Microphone::Opener openerForTest;

class DeviceMicrophone final : public Microphone {
public:
    // Blocks its thread until the system has opened it.
    DeviceMicrophone() {
        SDL_AudioSpec wanted{};
        wanted.freq = Rate;
        wanted.format = AUDIO_S16SYS;
        wanted.channels = 1;
        wanted.samples = BlockSamples;
        wanted.userdata = this;
        // SDL takes a plain function pointer, so the lambda can't capture and gets the object
        // through userdata. The size counts bytes, two to a sample: 960 bytes are 480 samples.
        wanted.callback = [](void* self, uint8_t* bytes, int size) {
            static_cast<DeviceMicrophone*>(self)->Deliver({reinterpret_cast<int16_t*>(bytes), size_t(size) / 2});
        };
        SDL_AudioSpec got;
        // The 1 asks for recording; the last 0 allows no other format, so SDL converts to the
        // wanted one.
        _device = SDL_OpenAudioDevice(nullptr, 1, &wanted, &got, 0);
        if (_device == 0) throw NoMicrophone(NoMicrophone::Why::Failed, SDL_GetError());
    }
    ~DeviceMicrophone() override { SDL_CloseAudioDevice(_device); }

    void Start(Take take) override {
        // Must be set before the device runs, since its thread calls _take from then on.
        _take = std::move(take);
        SDL_PauseAudioDevice(_device, 0);
    }

private:
    void Deliver(std::span<const int16_t> samples) {
        for (; samples.size() >= BlockSamples; samples = samples.subspan(BlockSamples))
            _take(samples.first<BlockSamples>());
    }

    SDL_AudioDeviceID _device = 0;
    Take _take;
};

bool IsAllowed() {
#ifdef __ANDROID__
    return SDL_AndroidRequestPermission("android.permission.RECORD_AUDIO");  // waits for the player's answer
#else
    return true;
#endif
}

// Without a sound device there is one that hears nothing.
bool IsThere() {
    const char* driver = SDL_GetCurrentAudioDriver();
    // SDL may answer -1 when it can't list the devices; that passes, and opening decides.
    return driver && std::string_view(driver) != "dummy" && SDL_GetNumAudioDevices(1) != 0;
}

}  // namespace

void Microphone::SetOpenerForTest(Opener opener) { openerForTest = std::move(opener); }

Task<std::unique_ptr<Microphone>> Microphone::Open() {
    if (openerForTest) co_return co_await openerForTest();
    co_return co_await OnWorker([]() -> std::unique_ptr<Microphone> {
        if (!IsAllowed()) throw NoMicrophone(NoMicrophone::Why::NotAllowed);
        if (!IsThere()) throw NoMicrophone(NoMicrophone::Why::NotThere);
        return std::make_unique<DeviceMicrophone>();
    });
}
