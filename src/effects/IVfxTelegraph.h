#pragma once
// Shows where a blow will land, from the moment it is announced. All that is seen follows from its age and from when it
// landed. So it is whole at any frame rate, and also when the blow lands at once.

#include <optional>

#include "effects/VfxPixels.h"

class IVfxTelegraph : public Component {
public:
    // It lands; only the first time counts.
    void Impact() {
        if (_landed) return;
        _landed.emplace();
        OnImpact();
    }

protected:
    virtual void OnImpact() {}

    const VfxAge _age;
    std::optional<VfxAge> _landed;
};
