#pragma once
// The hedge or the rocks round a map, right outside its edge.

#include "world/FrameView.h"

struct MapLook;

class MapBorderRenderer : public FrameView {
public:
    static constexpr int SORTING_ORDER = -8;  // over the ground, under that of safe zones

    MapBorderRenderer() { order = SORTING_ORDER; }

    // `outerHalf` is half a side of the map.
    void ApplyConfig(const MapLook& look, float outerHalf);
};
