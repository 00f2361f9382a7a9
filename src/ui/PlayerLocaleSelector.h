#pragma once
// The one way to choose a language: loads it, remembers it on the device, and follows what the server keeps of the
// player's settings.

#include <string>
#include <string_view>

#include "engine/Node.h"

class Value;

class PlayerLocaleSelector : public Component {
public:
    // "vn" is accepted for "vi". Without `force` the current language is not loaded again.
    static void ApplyLanguage(std::string_view langCode, bool force);
    static const std::string& CurrentLanguage();

    static constinit inline Event<const std::string&> OnLanguageChanged;  // after the texts have changed

    void OnCreate() override;

private:
    void OnSettingsFromServer(const Value& settings);
};
