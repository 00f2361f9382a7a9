#pragma once
// The one way to choose a language: loads it and remembers it on the device.

#include <string>
#include <string_view>

#include "engine/Event.h"

class PlayerLocaleSelector {
public:
    // "vn" is accepted for "vi". Without `force` the current language is not loaded again.
    static void ApplyLanguage(std::string_view langCode, bool force);

    // ---- used nowhere else

    static const std::string& CurrentLanguage();
    static constinit inline Event<const std::string&> OnLanguageChanged;  // after the texts have changed
};
