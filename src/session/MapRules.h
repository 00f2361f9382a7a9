#pragma once
// What holds on the map where the player is.

#include "engine/Event.h"
#include "engine/PerLogin.h"
#include "protocol/World.h"

class MapRules {
public:
    static const MapRuleSet& Current() { return *_current; }
    static constinit inline Event<> OnChanged;

    static void Apply(const MapRuleSet& rules) {
        *_current = rules;
        OnChanged();
    }
    static void Clear() { Apply({}); }

private:
    static inline PerLogin<MapRuleSet> _current;
};
