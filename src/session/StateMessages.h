#pragma once
// All messages that change what the session knows, beside those that only inform (protocol/Messages.h).

#include "protocol/MessageTable.h"

void RegisterStateMessages(const MessageTable& on);
