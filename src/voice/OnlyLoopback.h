#pragma once
// The voice service's library never talks over the loopback, where a practice server sits. With this on it sees that as
// the only network there is.

namespace OnlyLoopback {
void Set(bool on);
}  // namespace OnlyLoopback
