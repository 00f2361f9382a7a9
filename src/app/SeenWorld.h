#pragma once
// What the player is shown of the world, for a practice server to compare with what is true (practice/tests/truth.mjs).

#include "engine/Value.h"

// Nil before the player is known.
Value DescribeSeenWorld();
