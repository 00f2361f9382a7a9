#pragma once
// A short notice for the player, at the top of the screen. Without words there is none.
//
//     Notify(L10n::Get("msg.rename.success"));

#include "protocol/NetworkEvents.h"

// Of a kind as the server's own notices have them: it shows no difference.
inline void Notify(const std::string& text, const char* kind = "user") {
    if (!text.empty()) NetworkEvents::OnNotifyReceived(kind, text);
}
