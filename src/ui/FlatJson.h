#pragma once
// Reads the files of texts: one JSON object that joins keys to texts and holds nothing else.
//
// It forgives what people do to such files by hand. A missing comma does no harm; from the first thing that it
// cannot understand on, the rest is dropped and what came before is kept.

#include <map>
#include <string>
#include <string_view>

using TextTable = std::map<std::string, std::string, std::less<>>;

// Keys that begin with "_" are comments.
TextTable ParseFlatJson(std::string_view json);
