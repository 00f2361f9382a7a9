#pragma once
// Status effects, and the area attacks that the server lets everyone see.

#include "engine/Event.h"
#include "engine/Geometry.h"
#include "protocol/Fields.h"

struct StatusEffectHitMessage {
    std::string effect;      // "poison" …
    std::string targetKind;  // "player", "monster" or "pet"
    std::string targetId;
    float damage = 0, health = 0, maxHealth = 0;

    void Read(const Fields& in) {
        targetId = in.Required("targetId");
        in("effect", effect)("targetKind", targetKind)("damage", damage)("health", health)("maxHealth", maxHealth);
    }
};

struct StatusEffectStateMessage {
    std::string effect, targetKind, targetId;
    bool active = false;
    float durationMs = 0;

    void Read(const Fields& in) {
        targetId = in.Required("targetId");
        in("effect", effect)("targetKind", targetKind)("active", active)("durationMs", durationMs);
    }
};

struct VfxCastMessage {
    std::string fx, castId, type, visual;
    std::string shape = "disc";  // or "ring", "pool", "storm", "strike"
    std::string sourceKind, sourceId;
    float x = 0, y = 0, telegraphMs = 0, zoneRadius = 0, groundRatio = 0.5f;
    std::vector<Vec2> zones;
    float ringRadius = 0, ringBand = 0;
    int wave = 0;
    float poolRadius = 0, durationMs = 0;
    std::string anchorId;

    void Read(const Fields& in);  // a cast without a size shows nothing and is skipped
};

struct VfxVictim {
    std::string username;
    float damage = 0;
    bool isCrit = false;
    float reflect = 0;

    void Read(const Fields& in) { in("username", username)("damage", damage)("isCrit", isCrit)("reflect", reflect); }
};

struct VfxHitMessage {
    std::string fx, castId, sourceKind, sourceId;
    std::vector<VfxVictim> victims;  // at least one

    void Read(const Fields& in) {
        in("fx", fx)("castId", castId)("sourceKind", sourceKind)("sourceId", sourceId)("victims", victims);
        if (victims.empty()) throw SkippedRecord();
    }
};

// How the game hears of them.
namespace NetworkEvents {
inline constinit Event<const StatusEffectHitMessage&> OnStatusEffectHit;
inline constinit Event<const StatusEffectStateMessage&> OnStatusEffectState;
inline constinit Event<const VfxCastMessage&> OnVfxCast;
inline constinit Event<const VfxHitMessage&> OnVfxHit;
}  // namespace NetworkEvents
