#pragma once
// A button that looks into a pit of the arena. It is lit while that pit is on the screen or the player's own mount
// fights there; that has a beating badge, too.

#include "engine/Button.h"

class MountBattleViewButton : public Component {
public:
    static Button& In(Box& box, std::string_view pitKey, ButtonOptions options);

    explicit MountBattleViewButton(std::string_view pitKey) : _pitKey(pitKey) {}

    void OnCreate() override;
    void OnFrame() override;

private:
    const std::string_view _pitKey;
    Ref<Image> _icon;
    Ref<Text> _badge;
};
