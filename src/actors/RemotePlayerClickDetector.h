#pragma once
// A tap on another player's figure asks for his panel. One that turns into steering does not, and of several figures
// under the finger only the one in front answers.

#include "engine/Node.h"

class RemotePlayer;

class RemotePlayerClickDetector : public Component {
public:
    constinit static inline Event<RemotePlayer&> OnOpenRemotePanel;

    void OnFrame() override;

private:
    Ref<RemotePlayer> _pressed;
};
