#pragma once
// The icon of a stat ("Health", "atk") or an effect ("poison"), whatever its letters' case.

#include <map>
#include <string>
#include <string_view>

struct Sprite;

class StatIconRegistry {
public:
    static const Sprite* Get(std::string_view key);       // null, and one warning in the log, when there is none
    static const Sprite* GetSmall(std::string_view key);  // the same beside a line of text
    static bool Has(std::string_view key);

    // ---- used nowhere else

    static const std::map<std::string, const Sprite*>& Lookup();  // all of them; keys are in small letters
};
