#pragma once
// What holds on the map where the player is, and how a map is described to players.

#include <array>
#include <string>

#include "engine/Event.h"
#include "engine/PerLogin.h"
#include "protocol/World.h"

struct MapInfoDto;

class MapRules {
public:
    static const MapRuleSet& Current() { return *_current; }
    static constinit inline Event<> OnChanged;

    static void Apply(const MapRuleSet& rules) {
        *_current = rules;
        OnChanged();
    }
    static void Clear() { Apply({}); }

    static std::string DisplayName(const MapInfoDto& map);

    // Who fights, what is lost, clan land, size, shields, wild pets. Some may be empty.
    static constexpr size_t INFO_SLOT_COUNT = 6;
    static std::array<std::string, INFO_SLOT_COUNT> BuildInfoTags(const MapInfoDto& map);

private:
    static inline PerLogin<MapRuleSet> _current;
};
