#pragma once
// A crackling mark on the ground, and the lightning that strikes there.

#include <optional>

#include "effects/IVfxTelegraph.h"
#include "effects/VfxMotes.h"

class VfxLightningStrike : public IVfxTelegraph {
public:
    static VfxLightningStrike& Play(Node& parent, Vec2 position);

    void Impact() override;
    void OnCreate() override;
    void OnFrame() override;

private:
    const VfxAge _age;
    std::optional<VfxAge> _struck;
    Ref<VfxPicture> _mark, _ground, _sky;
    Ref<VfxLight> _rim;
    Ref<VfxMotes> _motes;
};
