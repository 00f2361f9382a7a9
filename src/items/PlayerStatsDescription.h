#pragma once
// What a stat does, in the player's language.

#include "engine/Utf8.h"
#include "items/StatRarity.h"
#include "ui/L10n.h"

struct PlayerStatsDescription {
    static std::string GetDescription(PlayerStatType type) {
        const std::string key = "stat.desc." + Utf8::LowerCase(PlayerStatNames[size_t(type)]);
        return L10n::Get(L10n::HasKey(key) ? key : "stat.desc.none");
    }
};
