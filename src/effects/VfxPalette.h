/*
 * Turns lists of hex values into colour tables at compile time. A painter binds one table and
 * picks its shades by index, 0 the darkest and 7 the lightest, so binding another table changes
 * its hue but not its shading.
 */
#pragma once
// Eight colours for each kind of effect, from dark to light.

#include <array>

#include "engine/Geometry.h"

namespace VfxPalette {

using Colours = std::array<Colour, 8>;

// The length is part of the parameter's type: a ninth value would not compile, but a shorter list
// would, with zeros in the missing places at the light end.
constexpr Colours Of(const uint32_t (&rgb)[8]) {
    Colours colours;
    for (size_t i = 0; i < colours.size(); ++i) colours[i] = Colour::Hex(rgb[i]);
    return colours;
}

constexpr Colours Nature = Of({0x0e1422, 0x18302c, 0x2c5e28, 0x60982a, 0x9ecb38, 0xd4ee60, 0xf6fc96, 0xfffce0});
constexpr Colours Void = Of({0x0a0e24, 0x0c2a3a, 0x105250, 0x1a8066, 0x3aba8c, 0x7ae6b0, 0xc2f8ce, 0xfaffee});
constexpr Colours Water = Of({0x0e0a20, 0x122248, 0x184882, 0x2076be, 0x44aee2, 0x86d8f6, 0xc6f2f6, 0xf8fef4});
constexpr Colours Thunder = Of({0x0a081e, 0x1a1242, 0x342076, 0x5e32b0, 0x8e58e4, 0xc08af6, 0xe4c4fa, 0xfcf4fa});
constexpr Colours Blood = Of({0x18061a, 0x3e0a2a, 0x721430, 0xac2832, 0xda503a, 0xf48860, 0xffc494, 0xfff4e0});
constexpr Colours Gold = Of({0x1a0e22, 0x42241e, 0x76461a, 0xb0741e, 0xdca22e, 0xf4ca56, 0xffe896, 0xfffae2});
constexpr Colours Rose = Of({0x1a0a22, 0x40103e, 0x701a5c, 0xaa2c7a, 0xd8549c, 0xf488bc, 0xffbeda, 0xffecf6});
constexpr Colours Leaf = Of({0x0c1626, 0x14362c, 0x1c6430, 0x2c9436, 0x56c642, 0x8ce468, 0xc4f4a0, 0xf0fcdc});
constexpr Colours Fire = Of({0x1c081a, 0x461022, 0x82281c, 0xbe501a, 0xec8e26, 0xffc648, 0xfff0a4, 0xfffeec});

constexpr Colour Dark{0, 6, 3};  // what shades the ground, more or less of it

}  // namespace VfxPalette
