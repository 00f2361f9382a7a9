// Preloaded into the guest, whose library would else find no way on a machine without a network.

#include "voice/OnlyLoopback.h"

[[maybe_unused]] static const bool isOn = (OnlyLoopback::Set(true), true);
