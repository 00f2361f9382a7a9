#pragma once
// A voice room without a service: it lets the player in, notes what he does, and says what a test wants said.

#include "voice/VoiceRoom.h"

class ScriptedVoiceRoom : public VoiceRoom {
public:
    static constexpr const char* Address = "scripted://voice";
    static inline Ref<ScriptedVoiceRoom> Current;
    static inline bool refuses = false;
    static inline int joins = 0;

    static void Open() {
        refuses = false;
        joins = 0;
        SetOpenerForTest([](const std::string& url, Node& parent) -> VoiceRoom* {
            return url == Address ? &parent.AddChild("VoiceRoom").Add<ScriptedVoiceRoom>() : nullptr;
        });
    }
    static void Close() { SetOpenerForTest(nullptr); }

    VoiceMic mic = VoiceMic::None;
    std::vector<std::string> sent;

    void OnCreate() override { Current = this; }
    Task<bool> Join(std::string) override {
        ++joins;
        co_return !refuses;
    }
    bool Publish(VoiceMic now) override {
        mic = now;
        return true;
    }
    void Send(std::string_view packet) override { sent.emplace_back(packet); }
};
