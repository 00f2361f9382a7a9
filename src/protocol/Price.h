#pragma once
// The price of an offer. 0 is free, as is anything below. An offer whose price is no whole number is skipped: it would
// be shown for less than it costs. "1,000" is one; "1.000" may be a thousand or 1.

#include <algorithm>

#include "engine/Numbers.h"
#include "protocol/Fields.h"

inline int PriceIn(const Fields& in, std::string_view key) {
    std::string text = in.Or(key, "");
    std::erase(text, ',');
    int64_t price = 0;
    if (!ParseWhole(text, price)) throw SkippedRecord();
    return std::max(0, Saturated<int>(double(price)));
}
