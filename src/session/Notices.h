#pragma once
// What the server tells the player in so many words, shown as a toast.

#include <string>

#include "protocol/MessageTable.h"

void RegisterNotices(const MessageTable& on);

// Why the server is going down.
std::string MaintenanceKickText(const Fields& in);
