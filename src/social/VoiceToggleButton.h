#pragma once
// Switches the player's microphone or speaker. Its picture is struck through while that is off, and blinks while the
// voice room is still being joined.

#include <string>

#include "engine/Node.h"

class Image;

class VoiceToggleButton : public Component {
public:
    enum class Kind : uint8_t { Mic, Speaker };
    explicit VoiceToggleButton(Kind kind) : _kind(kind) {}

    void OnCreate() override;
    void OnFrame() override;

private:
    bool IsOn() const;
    void OnClicked();
    std::string Picture() const;
    void Refresh();

    const Kind _kind;
    Ref<Image> _icon;
    bool _isJoining = false;
};
