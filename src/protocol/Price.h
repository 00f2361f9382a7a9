#pragma once
// The price of an offer. 0 is free, as is anything below. An offer whose price is no whole number is skipped: it would
// be shown for less than it costs. "1,000" and "250.00" are; "1.000" may be a thousand or 1.

#include <algorithm>

#include "engine/Numbers.h"
#include "protocol/Fields.h"

inline int PriceIn(const Fields& in, std::string_view key) {
    std::string text = in.Or(key, "");
    std::erase(text, ',');
    const std::string_view decimals = std::string_view(text).substr(std::min(text.find('.'), text.size()));
    double price = 0;
    const bool isWhole = ParseNumber(text, price) && price == std::trunc(price) && decimals.size() < 4;
    if (!isWhole) throw SkippedRecord();
    return std::max(0, Saturated<int>(price));
}
