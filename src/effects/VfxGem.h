#pragma once
// A prism gem that grows out of the ground, glitters, and bursts when the blow lands.

#include <optional>

#include "effects/IVfxTelegraph.h"
#include "effects/VfxPixels.h"
#include "engine/Drawing.h"

class VfxGem : public IVfxTelegraph {
public:
    static VfxGem& Play(Node& parent, Vec2 position, float diameter);

    void Impact() override;
    void OnCreate() override;
    void OnFrame() override;

private:
    void Show(const char* set, int frame);

    const VfxAge _age;
    std::optional<VfxAge> _shattering;
    Sprite _shown;
    Ref<SpriteView> _gem;
};
