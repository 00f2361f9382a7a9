#pragma once
// All messages that change nothing but what the listeners of NetworkEvents make of them.

#include "protocol/MessageTable.h"

void RegisterMessages(const MessageTable& on);
