#pragma once
// A short notice for the player, at the top of the screen. Without words there is none.
//
//     Notify(L10n::Get("msg.rename.success"));

#include "protocol/NetworkEvents.h"

inline void Notify(const std::string& text) {
    if (!text.empty()) NetworkEvents::OnNotifyReceived("user", text);
}
