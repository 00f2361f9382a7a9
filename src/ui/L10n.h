#pragma once
// The game's texts in the player's language, by key.
//
//     box.Text("ui.giftcode.hint");                                    // a control looks its key up by itself
//     _level->Set(L10n::Format("ui.mount.level", mount.level));        // a text with something in it
//     Notify(L10n::GetServerMsg("msg", answer.message));
//
// Controls follow a change of language by themselves. Whoever puts a text together while it is shown listens to
// OnLanguageChanged and does it again.

#include <string>
#include <string_view>

#include "engine/Event.h"
#include "engine/Numbers.h"

class L10n {
public:
    // In the current language, else in English, else the key itself.
    static std::string Get(std::string_view key);
    static std::string GetOrFallback(std::string_view key, std::string_view fallbackText);

    // "{0} of {1}" filled in; a template that does not fit its arguments comes back as it stands.
    template <class... Arguments>
    static std::string Format(std::string_view key, const Arguments&... arguments) {
        return Filled(Get(key), arguments...);
    }

    // What the server said is a key, an English sentence that has a key made of its words, or shown as it came. Should
    // it have said nothing, there is the text of another key.
    static std::string GetServerMsg(std::string_view prefix, std::string_view serverText,
                                    std::string_view otherwise = {});

    static bool HasKey(std::string_view key);

    // ---- the language: "en" or "vi"

    static const std::string& CurrentLanguage();
    static std::string CodeOf(std::string_view langCode);  // as files are named: "vi" for "VN", "en" for ""
    static void LoadLanguage(std::string_view langCode);
    static void EnsureInit();  // with the saved language, unless one was loaded before

    static constinit inline Event<> OnLanguageChanged;

    // ---- used nowhere else

    static void Init(std::string_view langCode);
};
