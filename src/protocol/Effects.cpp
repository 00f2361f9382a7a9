/*
 * Reads one area attack and skips it when the size that its shape is drawn from is missing.
 */
#include "protocol/Effects.h"

void VfxCastMessage::Read(const Fields& in) {
    in("fx", fx)("castId", castId)("type", type)("visual", visual)("shape", shape);
    in("sourceKind", sourceKind)("sourceId", sourceId).Place("x", x, "y", y);
    in("telegraphMs", telegraphMs)("zoneRadius", zoneRadius)("groundRatio", groundRatio);
    in("ringRadius", ringRadius)("ringBand", ringBand)("wave", wave)("poolRadius", poolRadius);
    in("durationMs", durationMs)("anchorId", anchorId);

    struct Zone : Vec2 {
        void Read(const Fields& in) { in.Place("x", x, "y", y); }
    };
    std::vector<Zone> places;
    in("zones", places);
    zones.assign(places.begin(), places.end());

    // A ring needs ringRadius, a pool or storm poolRadius; a disc, a strike and unknown shapes
    // need a zone. A ring with three zones but ringRadius 0 is skipped.
    const bool hasSize = shape == "ring"                       ? ringRadius > 0
                         : shape == "pool" || shape == "storm" ? poolRadius > 0
                                                               : !zones.empty();
    if (!hasSize) throw SkippedRecord();
}
