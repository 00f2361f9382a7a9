#pragma once
// The colours that panels, texts and markers are made of.

#include "engine/Geometry.h"

namespace Palette {

constexpr Colour Ink = Colour::Hex(0x1d1428);
constexpr Colour Night = Colour::Hex(0x2f2239);
constexpr Colour DarkWood = Colour::Hex(0x3b2030);
constexpr Colour Wood = Colour::Hex(0x633539);
constexpr Colour LightWood = Colour::Hex(0x91563f);
constexpr Colour Earth = Colour::Hex(0xc9a268);
constexpr Colour LightEarth = Colour::Hex(0xe4c690);
constexpr Colour Paper = Colour::Hex(0xf8e9c8);
constexpr Colour Stone = Colour::Hex(0xa3b0ba);
constexpr Colour DarkRed = Colour::Hex(0x6a1d3a);
constexpr Colour Red = Colour::Hex(0xb12d41);
constexpr Colour DarkGreen = Colour::Hex(0x1f5a4b);
constexpr Colour DarkBlue = Colour::Hex(0x263478);

// What a text says by its colour.
constexpr Colour OnPaper = Wood;
constexpr Colour Quiet = LightWood;             // beside something more important, on paper
constexpr Colour Good = Colour::Hex(0x337b4a);  // on paper
constexpr Colour Error = Red;                   // on paper
constexpr Colour OnDark = Paper;
constexpr Colour GoodOnDark = Colour::Hex(0x6fdc5c);
constexpr Colour Danger = Colour::Hex(0xe8533f);  // on dark
constexpr Colour Foe = Colour::Hex(0xff9a6b);     // a boss's name on dark, readable when small
constexpr Colour Gold = Colour::Hex(0xf7c244);
constexpr Colour LightGold = Colour::Hex(0xfff2a6);
constexpr Colour DarkGold = Colour::Hex(0x8a4728);  // amounts of money on paper

}  // namespace Palette
