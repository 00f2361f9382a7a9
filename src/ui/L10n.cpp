/*
 * Looks texts up by key in two tables: the current language and English, which stands in for what
 * is missing. LoadLanguage fills both, then tells labels and listeners. Get, GetOrFallback and
 * GetServerMsg load the saved language on first use through EnsureInit. Server messages are tried
 * as a key, then as a key made from their words, and are otherwise shown as they came.
 */
#include "ui/L10n.h"

#include <algorithm>

#include "engine/Assets.h"
#include "engine/Label.h"
#include "engine/Log.h"
#include "engine/Loop.h"
#include "engine/PerLogin.h"
#include "engine/Utf8.h"
#include "ui/FlatJson.h"
#include "ui/LocalSettingsCache.h"

namespace {

struct Texts {
    TextTable english, current;  // `current` is empty while the language is English
    std::string language = "en";
    bool initialized = false;
};
PerRun<Texts> texts;

// English is kept in one table only, so while it is the language, `current` must not be read for
// it.
const TextTable& Current() { return texts->language == "en" ? texts->english : texts->current; }

std::string ReadStreamingAsset(const std::string& file) {
    if (auto text = Assets::Read(file)) return *text;
    Log::Warning("[L10n] Android load failed: no file " + file);
    return {};
}

TextTable LoadJson(const std::string& langCode) {
    const std::string file = "Localization/" + langCode + ".json";
    // The code becomes part of a path, so one that is no plain name reads no file. The table is
    // then empty and lookups fall through to English.
    const std::string json = Assets::IsPlainName(langCode) ? ReadStreamingAsset(file) : "";
    if (json.empty()) Log::Warning("[L10n] Could not load " + file);
    return ParseFlatJson(json);
}

// An empty text counts as missing.
const std::string* FindIn(const TextTable& table, std::string_view key) {
    const auto found = table.find(key);
    return found == table.end() || found->second.empty() ? nullptr : &found->second;
}

const std::string* Find(std::string_view key) {
    // Unlike GetOrFallback this reports nothing, because GetServerMsg tries several keys before a
    // text counts as missing.
    const std::string* text = FindIn(Current(), key);
    return text ? text : FindIn(texts->english, key);
}

// "ui.bag.title" needs a text in every language, "Hello." and "1.5" do not.
bool IsKey(std::string_view words) {
    constexpr std::string_view Signs = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_.";
    // Empty words contain no dot, so the check stops there and back() and words[0] are not
    // reached.
    return words.find_first_not_of(Signs) == words.npos && words.find('.') != words.npos && words.back() != '.' &&
           words[0] >= 'a' && words[0] <= 'z';
}

void TellMissing(std::string_view key) {
    if (IsKey(key)) Log::Missing("[L10n] no text for " + std::string(key) + " in " + texts->language);
}

// " Out-of range(1) " → "out_of_range1"
std::string KeyOf(std::string_view sentence) {
    std::string key = Utf8::LowerCase(Utf8::Trimmed(sentence));
    // These signs vanish while blanks become underscores, so "Gold: not enough" gives
    // "gold_not_enough".
    std::erase_if(key, [](char c) { return std::string_view("(),:").find(c) != std::string_view::npos; });
    std::replace_if(key.begin(), key.end(), [](char c) { return c == ' ' || c == '-' || c == '='; }, '_');
    return key;
}

}  // namespace

// ---- looking up

std::string L10n::Get(std::string_view key) { return GetOrFallback(key, key); }

std::string L10n::GetOrFallback(std::string_view key, std::string_view fallbackText) {
    if (key.empty()) return std::string(fallbackText);
    EnsureInit();
    if (const std::string* text = FindIn(Current(), key)) return *text;
    // Reported even when English can fill in, since the current language still lacks the text.
    TellMissing(key);
    const std::string* english = FindIn(texts->english, key);
    return english ? *english : std::string(fallbackText);
}

std::string L10n::GetServerMsg(std::string_view prefix, std::string_view serverText, std::string_view otherwise) {
    // Silence from the server is answered with the text of `otherwise`; if that is empty too, the
    // result is empty.
    if (serverText.empty()) return Get(otherwise);
    EnsureInit();
    const std::string before = prefix.empty() ? std::string() : std::string(prefix) + ".";
    if (const std::string* text = Find(serverText)) return *text;
    // With the prefix "msg", "Not enough gold" is looked up as "msg.not_enough_gold".
    if (const std::string* text = Find(before + KeyOf(serverText))) return *text;
    // KeyOf changes capitals and some signs, so a key that contains them can only be met in its
    // raw form.
    if (const std::string* text = FindIn(Current(), before + std::string(serverText))) return *text;
    // A sentence is shown as it came, but a code should have had a text.
    TellMissing(IsKey(serverText) ? std::string(serverText) : before + std::string(serverText));
    return std::string(serverText);
}

// Reads the tables as they stand and loads nothing, so a language must have been loaded before.
bool L10n::HasKey(std::string_view key) { return texts->current.contains(key) || texts->english.contains(key); }

// ---- the language

const std::string& L10n::CurrentLanguage() { return texts->language; }

void L10n::EnsureInit() {
    if (!texts->initialized) Init(LocalSettingsCache::Language());
}

void L10n::Init(std::string_view langCode) {
    // Asking again for the language in use does not read its file a second time.
    if (!texts->initialized || langCode != texts->language) LoadLanguage(langCode);
}

std::string L10n::CodeOf(std::string_view langCode) {
    const std::string code = langCode.empty() ? "en" : Utf8::LowerCase(langCode);
    // "VN" and "vn" both become "vi"; other codes are only put in lower case.
    return code == "vn" ? "vi" : code;
}

void L10n::LoadLanguage(std::string_view langCode) {
    const std::string code = CodeOf(langCode);
    // Whoever hears of the change looks texts up, so everything must stand by then.
    texts->initialized = true;
    // With the flag already set, a listener that calls Get does not start another load through
    // EnsureInit.
    texts->language = code;
    // English stays loaded through changes of language. If reading it gave nothing, the next
    // change tries again.
    if (texts->english.empty()) texts->english = LoadJson("en");
    // For English the table is emptied, as Current() then reads the other one.
    texts->current = code == "en" ? TextTable() : LoadJson(code);

    // Labels get their texts through this hook, so it must be set before they are told to look
    // again.
    Label::Resolve = [](const std::string& key) { return Get(key); };
    if (Loop::IsRunning()) Label::LanguageChanged();
    // Comes last, so that listeners who put texts together again find the new language in both
    // tables.
    OnLanguageChanged();
}
