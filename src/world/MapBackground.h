#pragma once
// The ground of a map, and a band of it beyond the map's edges, so that nobody ever sees where the world ends.

#include "world/GroundGrid.h"

struct MapLook;

class MapBackground : public GroundGrid {
public:
    static constexpr float tileWorldSize = 4, edgeMarginWorld = 50;
    static constexpr int tileSortingOrder = -9;

    static constinit inline Ref<MapBackground> Instance;  // of the playing field

    MapBackground() { order = tileSortingOrder; }

    // Without pictures the ground stays as it is.
    void ApplyConfig(const MapLook& look, float mapSize);
    // A map has been laid. There is nothing else to wait for: each camera gets the ground that it sees, in every frame.
    bool IsReady() const { return _isReady; }

private:
    bool _isReady = false;
};
