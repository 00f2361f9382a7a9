#pragma once
// How a piece of an outfit is called, with its level in red: "Helmet: 3". It has markup.

#include <string>

std::string FormatSlotLine(const std::string& slotType, const std::string& value);
