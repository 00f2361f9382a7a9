#pragma once
// How a failing test shows a value.

#include <ostream>

#include "engine/Value.h"

inline void PrintTo(const Value& value, std::ostream* out) { *out << Json::Write(value); }
