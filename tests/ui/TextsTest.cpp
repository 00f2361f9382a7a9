// Texts in the player's language, and what the device remembers.

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>
#include <fstream>

#include "engine/App.h"
#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Fonts.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/Text.h"
#include "engine/Utf8.h"
#include "engine/Value.h"
#include "ui/FlatJson.h"
#include "ui/L10n.h"
#include "ui/LocalSettingsCache.h"
#include "ui/Names.h"
#include "ui/PlayerLocaleSelector.h"

namespace {

// The reader takes what it can and stops at the first pair it cannot follow, keeping what came
// before. That is why "c" is missing after the bare number 2, and "b" after its lost colon. Junk
// before the brace and missing or doubled commas are passed over, and a repeated key takes its
// last value.
TEST(FlatJson, ForgivesWhatHandsDoToFiles) {
    const struct {
        // The fourth case is about escapes: a surrogate pair becomes one sign, an unknown or
        // broken escape stays as written, and a string without an end runs to the end of the file.
        const char* json;
        TextTable expected;
    } cases[] = {
        {R"({"a": "1", "_note": "x", "b": 2, "c": "3"})", {{"a", "1"}}},
        {R"(junk {"a":"1" "b":"2",, "a":"3"})", {{"a", "3"}, {"b", "2"}}},
        {R"(no object)", {}},
        {R"({"a": "\u00e9\uD83D\uDE00\n\"", "b": "\uzz\q\\", "c": "open)",
         {{"a", "é😀\n\""}, {"b", R"(\uzz\q\)"}, {"c", "open"}}},
        {R"({"a": "1", "b" "2"})", {{"a", "1"}}},
    };
    for (const auto& c : cases) EXPECT_EQ(ParseFlatJson(c.json), c.expected) << c.json;
}

// A game with texts of its own.
struct Texts : testing::Test {
    // The app looks for its assets from the current folder, so the tests move into this one and go
    // back to the former one afterwards.
    std::filesystem::path folder = std::filesystem::temp_directory_path() / "game-texts-test";
    std::filesystem::path before = std::filesystem::current_path();
    // Optional so that it can start late, after the files are written and the folder is changed,
    // and end before the folder is removed.
    std::optional<App> app;

    Texts() {
        Write("assets/sprites/sprites.json", "{}");
        // "only" is empty in Vietnamese and "empty" is empty in English, to show that an empty
        // text counts as none. "bad" asks for a second argument that is never given.
        Write("assets/Localization/en.json",
              R"({"greeting": "Hello", "gold": "{0} gold", "bad": "{1} gold", "only": "English", "empty": "",
                  "msg.out_of_range1": "Too far", "msg.Not so": "No"})");
        Write("assets/Localization/vi.json",
              R"({"greeting": "Chào", "only": "", "msg.So far": "Xa", "server.far_away.name": "Phương xa"})");
        std::filesystem::current_path(folder);
        app.emplace();
        // Settings go into the test's own folder, so each test starts with none.
        Preferences::Open((folder / "device").string());
    }
    ~Texts() override {
        // The app goes first, while its files still exist, and the folder is left before it is
        // deleted. Label::Resolve is static and would otherwise outlast the test.
        app.reset();
        std::filesystem::current_path(before);
        std::filesystem::remove_all(folder);
        Label::Resolve = {};
    }
    void Write(const char* file, const std::string& text) {
        std::filesystem::create_directories((folder / file).parent_path());
        // The stream is a temporary and closes at the end of the statement, so the file is
        // complete when Write returns.
        std::ofstream(folder / file) << text;
    }
};

TEST_F(Texts, AreLookedUpInTheLanguageThenInEnglishThenGivenBack) {
    EXPECT_EQ(L10n::Get(""), "");
    EXPECT_FALSE(L10n::HasKey("greeting"));  // asking alone reads no file
    // The country's code is accepted for the language, and so is a different case, as with "Vn"
    // further down.
    L10n::LoadLanguage("VN");
    EXPECT_EQ(L10n::CurrentLanguage(), "vi");
    EXPECT_EQ(L10n::Get("greeting"), "Chào");
    EXPECT_EQ(L10n::Get("only"), "English");
    // There is no text in either language, so the key itself comes back.
    EXPECT_EQ(L10n::Get("empty"), "empty");
    EXPECT_EQ(L10n::GetOrFallback("empty", "none"), "none");
    // HasKey asks whether there is an entry, not whether it has words in it.
    EXPECT_TRUE(L10n::HasKey("empty"));
    EXPECT_EQ(L10n::Format("gold", 5), "5 gold");
    // A placeholder without an argument leaves the whole pattern as it was, instead of failing.
    EXPECT_EQ(L10n::Format("bad", 5), "{1} gold");

    EXPECT_EQ(L10n::GetServerMsg("msg", "greeting"), "Chào");
    // Server words are made into a key: trimmed, in small letters, with spaces and hyphens as
    // underscores and the brackets dropped. This gives msg.out_of_range1.
    EXPECT_EQ(L10n::GetServerMsg("msg", " Out-of range(1) "), "Too far");
    EXPECT_EQ(L10n::GetServerMsg("msg", "So far"), "Xa");
    // Words without a translation come back untouched, with their spaces.
    EXPECT_EQ(L10n::GetServerMsg("msg", " So good "), " So good ");

    // The name is turned into a key in the same manner, here server.far_away.name.
    EXPECT_EQ(Names::Given("server", "Far away"), "Phương xa");
    EXPECT_EQ(Names::Given("server", "Bến Thành"), "Bến Thành");  // its owner's own word

    EXPECT_EQ(L10n::GetServerMsg("msg", "Not so"), "Not so");  // as it stands only in the language itself
    L10n::LoadLanguage("en");
    EXPECT_EQ(L10n::GetServerMsg("msg", "Not so"), "No");

    L10n::LoadLanguage("../../vi");  // a server's word is no way to another folder
    EXPECT_EQ(L10n::Get("greeting"), "Hello");
}

TEST_F(Texts, TheLogNamesEachMissingKeyOnce) {
    L10n::LoadLanguage("vi");
    std::string told;
    // The listener writes into a local string, so it is taken off again before the test ends.
    Log::SetListener([&](Log::Level, std::string_view line) { told += std::string(line) + "; "; });
    // What has spaces, ends in a dot or is a number does not look like a key and is not reported.
    // "greeting" has a text, and the repeated key is told once.
    for (const char* words : {"ui.bag.title", "ui.bag.title", "Hello.", "1.5", "e.g. this", "greeting"})
        L10n::Get(words);
    L10n::Get("msg.out_of_range1");  // there is only an English one
    // A bare word is reported with the prefix, as msg.bag_full, and one with a dot of its own as
    // it stands. The sentence is no key, and "So far" has a text.
    for (const char* words : {"bag_full", "clan.full", "The bag is full.", "So far"}) L10n::GetServerMsg("msg", words);
    Log::SetListener({});
    EXPECT_EQ(told,
              "[L10n] no text for ui.bag.title in vi; [L10n] no text for msg.out_of_range1 in vi; "
              "[L10n] no text for msg.bag_full in vi; [L10n] no text for clan.full in vi; ");
}

TEST_F(Texts, ControlsOnTheScreenFollowTheLanguageAndListenersMayLookTextsUp) {
    struct Panel : Component {
        std::string title;
        void OnCreate() override {
            // The lookup happens inside the notification, so the new language must already be in
            // place when listeners are told.
            Listen(L10n::OnLanguageChanged, [this] { title = L10n::Get("greeting"); });
        }
    };
    Canvas& canvas = Loop::Root().AddChild("Canvas").Add<Canvas>();
    Panel& panel = canvas.node.Add<Panel>();
    Text &text = canvas.Text("greeting"), &hidden = canvas.Text("greeting");
    hidden.Hide();
    // The first loading counts as a change of language too, which is how the panel gets its title.
    L10n::EnsureInit();
    EXPECT_EQ(text.ShownText() + panel.title, "HelloHello");
    PlayerLocaleSelector::ApplyLanguage("vi", false);
    // The hidden text has changed along with the others, so it is right whenever it is shown
    // again.
    EXPECT_EQ(text.ShownText() + hidden.ShownText() + panel.title, "ChàoChàoChào");
}

TEST_F(Texts, SettingsSurviveARestart) {
    EXPECT_EQ(LocalSettingsCache::Language(), "en");
    EXPECT_EQ(LocalSettingsCache::SoundVolume(), 0.5f);
    // Reading a default stores nothing, so the three questions above leave the device without
    // settings.
    EXPECT_FALSE(LocalSettingsCache::HasAnySettingCached());
    // Volumes are kept between 0 and 1: 1.7 becomes 1, and -0.3 becomes 0.
    LocalSettingsCache::SetSoundVolume(1.7f);
    LocalSettingsCache::SetMusicVolume(-0.3f);
    PlayerLocaleSelector::ApplyLanguage("Vn", false);
    LocalSettingsCache::SetUsername("mai");
    Preferences::SaveNow();

    Preferences::Open((folder / "device").string());  // as after a crash: nothing was closed
    EXPECT_EQ(LocalSettingsCache::SoundVolume(), 1);
    EXPECT_EQ(LocalSettingsCache::MusicVolume(), 0);
    EXPECT_EQ(LocalSettingsCache::Language(), "vi");
    // A user name alone is enough. No password was ever stored here.
    EXPECT_TRUE(LocalSettingsCache::HasCachedCredentials());
}

TEST_F(Texts, APlayerLearnsThatTheDeviceDoesNotKeepHisSettings) {
    const auto device = folder / "device";
    int refusals = 0;
    const auto listener = Preferences::OnRefused.Subscribe([&] { ++refusals; });
    std::filesystem::create_directories(device / "settings.json.new");  // so that no file can be written there
    LocalSettingsCache::SetSoundVolume(0.25f);
    EXPECT_FALSE(Preferences::SaveNow());
    LocalSettingsCache::SetMusicVolume(0.75f);
    EXPECT_FALSE(Preferences::SaveNow());
    EXPECT_EQ(refusals, 1);  // once, not for each setting
    // What could not be written still holds for as long as the game runs.
    EXPECT_EQ(LocalSettingsCache::SoundVolume(), 0.25f);

    std::filesystem::remove(device / "settings.json.new");
    // Once the obstacle is gone, the next save writes what was refused before, without the
    // settings being made again.
    EXPECT_TRUE(Preferences::SaveNow());
    Preferences::Open(device.string());
    EXPECT_EQ(LocalSettingsCache::SoundVolume(), 0.25f);
    EXPECT_FALSE(Preferences::WereDamaged());

    // Cut off in the middle of a number, as by an interrupted write. The settings fall back to
    // their defaults, and the broken file is kept under another name.
    Write("device/settings.json", R"({"setting.soundVolume": 0.)");
    Preferences::Open(device.string());
    EXPECT_TRUE(Preferences::WereDamaged());
    EXPECT_EQ(LocalSettingsCache::SoundVolume(), 0.5f);
    EXPECT_TRUE(std::filesystem::exists(device / "settings.damaged.json"));

    // What has no end is no settings file either.
    std::filesystem::remove(device / "settings.json");
    // Opening a pipe for reading normally waits until somebody writes to it. The game must not
    // hang on that, but report damage and still be able to save.
    mkfifo((device / "settings.json").c_str(), 0600);
    Preferences::Open(device.string());
    EXPECT_TRUE(Preferences::WereDamaged());
    EXPECT_TRUE(Preferences::SaveNow());

    // Whole, but with something in it that the game never wrote.
    const std::string strange = std::string(200000, '[') + std::string(200000, ']');
    // Valid JSON, but 200000 levels deep: a reader that calls itself for each level would run out
    // of stack. The settings beside it must survive both reading and saving.
    Write("device/settings.json", R"({"setting.soundVolume": 0.25, "strange": )" + strange + "}");
    Preferences::Open(device.string());
    LocalSettingsCache::SetMusicVolume(0.75f);
    EXPECT_TRUE(Preferences::SaveNow());
    EXPECT_EQ(LocalSettingsCache::SoundVolume(), 0.25f);
    listener->End();
}

TEST(CachedPassword, IsKeptEncryptedAndReadsAsNoneWhenItCannotBeRead) {
    App app;
    LocalSettingsCache::SaveCredentials("mai", "mật khẩu");
    EXPECT_EQ(LocalSettingsCache::Password(), "mật khẩu");
    // The stored form must not show even a part of the password in plain letters.
    EXPECT_EQ(Preferences::GetText("auth.password").find("mật"), std::string::npos);
    // Something that was never encrypted here reads as no password, not as an error.
    Preferences::SetText("auth.password", "from another device");
    EXPECT_EQ(LocalSettingsCache::Password(), "");
    // An empty password removes the stored one but keeps the name, which still counts as
    // credentials.
    LocalSettingsCache::SaveCredentials("mai", "");
    EXPECT_FALSE(Preferences::Has("auth.password"));
    EXPECT_TRUE(LocalSettingsCache::HasCachedCredentials());
    LocalSettingsCache::ClearCredentials();
    EXPECT_FALSE(LocalSettingsCache::HasCachedCredentials());
}

TEST(Fonts, HaveEverySignOfEveryText) {
    App app;
    Fonts::Load(Assets::Fonts());
    for (const char* language : {"en", "vi"}) {
        const auto table = ParseFlatJson(Assets::Read("Localization/" + std::string(language) + ".json").value());
        // The reader forgives broken files by returning less, so a small table would let the loop
        // below pass without checking much.
        EXPECT_GT(table.size(), 50u);
        for (const auto& [key, text] : table)
            for (const char32_t sign : Utf8::Decoded(text))
                EXPECT_TRUE(sign < ' ' || Fonts::Has(sign)) << key << ": " << text;
    }
    Fonts::Unload();
}

}  // namespace
