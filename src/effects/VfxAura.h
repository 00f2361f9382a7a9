#pragma once
// A ring of light on the ground round a figure, on which runes ride. The first rank is the richest; with all but the
// fourth, sparks circle the figure and rise, behind it and before it.
//
//     VfxAura& aura = unit.node.AddChild("Aura").Add<VfxAura>();
//     aura.SetAura("aura_merit_1");

#include "effects/VfxFrames.h"

class VfxAura : public Component {
public:
    void SetAura(const std::string& id);  // one that is unknown is not seen
    void SetMounted(bool mounted);        // a rider's is larger

    void OnCreate() override;
    void OnFrame() override;

private:
    void Rebuild();
    void AddPart(VfxFrames frames, int order, bool onGround);

    std::string _id;
    bool _mounted = false;
    const VfxAge _age;
    std::vector<Ref<VfxPicture>> _parts;
};
