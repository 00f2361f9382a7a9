#pragma once
// Voice chat for as long as the player is in the world: members of a clan listen from the start, and microphones are
// closed until their owners open them.

#include "engine/Node.h"

class VoiceSession : public Component {
public:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void SyncRoom();

    bool _loginDefaultsApplied = false;
};
