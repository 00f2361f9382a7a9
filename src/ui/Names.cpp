#include "ui/Names.h"

#include "engine/Utf8.h"
#include "ui/L10n.h"

std::string Names::Thing(std::string_view kind, std::string_view type) {
    return L10n::GetOrFallback(Filled("{0}.{1}.name", kind, type), type);
}

std::string Names::Monster(std::string_view id, std::string_view serverName) {
    return L10n::GetOrFallback("monster." + std::string(id), serverName);
}

std::string Names::Stat(std::string_view key) { return L10n::GetOrFallback("stat." + Utf8::LowerCase(key), key); }
