/*
 * Picks the frame's pictures by the look's border name and builds the frame round a square centred
 * on the node.
 */
#include "world/MapBorderRenderer.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "world/MapConfig.h"

void MapBorderRenderer::ApplyConfig(const MapLook& look, float outerHalf) {
    FrameSprites sprites;
    if (!look.border.empty()) sprites = FrameSprites::Below("border/" + look.border + "/");
    // Twice the half is the full side: 100 gives 200 × 200. Without a border name, all sprites
    // passed are null.
    Build(sprites, Rect::Around({}, Vec2{2, 2} * outerHalf));
    if (Pieces().empty()) return;
    Log::Info(Filled("[MapBorder] Built {0} pieces (frame ngoài) — outerHalf={1} topH={2} botH={3} sideW={4}",
                     Pieces().size(), outerHalf, FrameSprites::SizeOf(sprites.top).y,
                     FrameSprites::SizeOf(sprites.bottom).y,
                     FrameSprites::SizeOf(sprites.left ? sprites.left : sprites.right).x));
}
