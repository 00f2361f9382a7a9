#pragma once
// A prism gem that grows out of the ground, glitters, and bursts when the blow lands.

#include "effects/IVfxTelegraph.h"
#include "engine/Drawing.h"

class VfxGem : public IVfxTelegraph {
public:
    static VfxGem& Play(Node& parent, Vec2 position, float diameter);

    void OnCreate() override;
    void OnFrame() override;

private:
    void OnImpact() override;
    void Show(const char* set, int frame);

    Sprite _shown;
    Ref<SpriteView> _gem;
};
