#pragma once
// A shield over a player who cannot be struck now: shielded, or in a safe or invasion zone.

#include "engine/Node.h"

class Image;
class PlayerBase;

class PlayerShieldOverhead : public Component {
public:
    explicit PlayerShieldOverhead(PlayerBase& unit) : _unit(unit) {}

    void OnCreate() override;
    void OnEnable() override;

private:
    Task<> Watch();
    void SyncFromCache();

    const Ref<PlayerBase> _unit;
    Ref<Image> _shieldIcon;
};
