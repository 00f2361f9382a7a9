#pragma once
// Draws in memory what a graphics card would draw, for machines without one and for going without a screen. Upright
// pictures, of which nearly everything here consists, are quick: each of their rows is made once and laid as often as
// the picture is enlarged. Only Painter uses it.

#include <SDL_render.h>

#include <span>

#include "engine/Pages.h"
#include "engine/Painter.h"

class Raster {
public:
    static void Clear(const DrawTarget& target, Colour colour);
    // Quads of four corners each, as SDL_RenderGeometry would take them.
    static void Draw(const DrawTarget& target, const Page& page, std::span<const SDL_Vertex> corners, Blend blend);
};
