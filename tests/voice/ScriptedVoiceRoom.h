#pragma once
// A voice room without a service: it lets the player in, notes what he does, and says what a test wants said.

#include "voice/VoiceRoom.h"

class ScriptedVoiceRoom : public VoiceRoom {
public:
    static inline Ref<ScriptedVoiceRoom> Current;
    static inline Entry entry = Entry::Open;
    static inline int joins = 0;

    static void Open() {
        entry = Entry::Open;
        joins = 0;
        SetOpenerForTest([](const std::string&, Node& parent) -> VoiceRoom& {
            return parent.AddChild("VoiceRoom").Add<ScriptedVoiceRoom>();
        });
    }
    static void Close() { SetOpenerForTest(nullptr); }

    bool hasMic = false, isMuted = false;
    int blocks = 0, loudBlocks = 0;  // of the player's voice

    void OnCreate() override { Current = this; }
    Task<Entry> Join(std::string) override {
        ++joins;
        co_return entry;
    }
    Task<bool> Publish() override {
        hasMic = true;
        co_return true;
    }
    void Speak(Microphone::Block block) override {
        ++blocks;
        loudBlocks += std::ranges::any_of(block, [](int16_t sample) { return sample != 0; });
    }
    void Unpublish() override { hasMic = false; }
    void SetMuted(bool muted) override { isMuted = muted; }
};
