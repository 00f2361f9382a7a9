#pragma once
// What nearly every file needs, read once for all of them: the standard library and nodes.

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/Node.h"
#include "engine/Value.h"
