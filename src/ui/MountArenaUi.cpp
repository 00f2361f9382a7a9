/*
 * Finds a stat's text by lower-cased key, otherwise returns the key.
 */
#include "ui/MountArenaUi.h"

#include "engine/Utf8.h"
#include "ui/L10n.h"

std::string MountArenaUi::StatName(std::string_view key) {
    return L10n::GetOrFallback("stat." + Utf8::LowerCase(key), key);
}
