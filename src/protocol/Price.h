#pragma once
// The price of an offer. 0 is free, as is anything below. An offer whose price is missing or unreadable is skipped: it
// would be shown as free, and cost what it costs.

#include <algorithm>

#include "protocol/Fields.h"

inline int PriceIn(const Fields& in, std::string_view key) {
    const int price = in.Or(key, 0);
    const bool isKnown = price != 0 || in.Amount({key}) == 0;
    if (!isKnown) throw SkippedRecord();
    return std::max(0, price);
}
