/*
 * A round button for the microphone or the speaker, as _kind says. The state itself lies in
 * VoiceChatManager: a click changes it there, and the manager's signals lead to Refresh, which
 * sets the picture and decides whether OnFrame blinks.
 */
#include "social/VoiceToggleButton.h"

#include <cmath>

#include "engine/Widgets.h"
#include "hud/HudPlaces.h"
#include "voice/VoiceChatManager.h"

void VoiceToggleButton::OnCreate() {
    const char* name = _kind == Kind::Mic ? "microphone" : "speaker";
    // The chain ends with Image, so _icon is the picture and not the button; only the picture
    // blinks.
    _icon = HudPlaces::In(HudPlace::Talk)
                .Button([this] { OnClicked(); },
                        {.frame = "ui/round", .commits = true, .once = true, .width = 112, .height = 112, .name = name})
                .Image(Picture());
    Listen(VoiceChatManager::Instance->ControlsChanged, &VoiceToggleButton::Refresh);
    Listen(VoiceChatManager::Instance->StateChanged, [this](VoiceChatManager::State) { Refresh(); });
}

bool VoiceToggleButton::IsOn() const {
    const VoiceChatManager& voice = *VoiceChatManager::Instance;
    return _kind == Kind::Mic ? voice.MicOn() : voice.SpeakerOn();
}

void VoiceToggleButton::OnClicked() {
    VoiceChatManager& voice = *VoiceChatManager::Instance;
    // Told to the manager before the switch, so that it knows the change as the player's own when
    // it makes it.
    voice.MarkUserAction();
    if (_kind == Kind::Mic) {
        voice.SetMicOn(!IsOn());
    } else {
        voice.SetSpeakerOn(!IsOn());
    }
}

std::string VoiceToggleButton::Picture() const {
    const std::string picture = _kind == Kind::Mic ? "Icons/Menu/microphone" : "Icons/Menu/sound";
    return IsOn() ? picture : picture + "_off";
}

void VoiceToggleButton::Refresh() {
    // A control that is off doesn't blink, even while the room is being joined.
    _isJoining = IsOn() && VoiceChatManager::Instance->CurrentState() == VoiceChatManager::State::Connecting;
    _icon->Set(Picture());
    // Blinking may have stopped at a faint moment, and OnFrame no longer touches the opacity then.
    _icon->opacity = 1;
}

void VoiceToggleButton::OnFrame() {
    if (!_isJoining) return;
    constexpr double BlinkSpeed = 6;  // radians a second
    constexpr float BlinkMinAlpha = 0.35f;
    // Shifts the sine from -1..1 to 0..1, so the opacity runs between 0.35 and 1. At a sine of 0
    // the wave is 0.5 and the opacity 0.675; one round takes 2π / 6, about 1.05 seconds.
    const auto wave = float(std::sin(Clock::RealTime() * BlinkSpeed) + 1) / 2;
    _icon->opacity = Lerp(BlinkMinAlpha, 1, wave);
}
