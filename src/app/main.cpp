// The game's program. `game --help` lists what it can be told.

#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "app/Gallery.h"
#include "app/GameScene.h"
#include "app/LoginScene.h"
#include "app/Panels.h"
#include "app/Script.h"
#include "engine/App.h"
#include "engine/FrameTimes.h"
#include "engine/Scene.h"
#include "session/ApplicationLifecycleHandler.h"
#include "session/EnvironmentConfig.h"
#include "ui/PlayerLocaleSelector.h"
#include "ui/Services.h"
#include "voice/VoiceChatManager.h"

namespace {

constexpr const char* Help = R"(game [options]
  --base URL       the server to play on, such as http://127.0.0.1:2567
  --data DIR       where settings are kept (the system's own place for them)
  --size WxH       the window's size in pixels
  --notch PIXELS   keeps so much free above, as if a camera sat there
  --lang CODE      en or vi
  --headless       no screen and no sound: one pixel for each pixel of the art, shots enlarged
  --script FILE    presses and types by itself, see src/app/Script.h
  --pictures DIR   where a script's shots go
  --tone           speaks 440 Hz into the voice room in place of the microphone
  --times          tells how long the start took and, at the end, which frames were the longest
  --gallery        shows every control on pages instead of the game
)";

// An empty text means that the option was not given. The picture folder is the exception and
// starts as the current one.
struct Options {
    App::Options app;
    std::string base, language, script, pictures = ".";
    bool gallery = false, tone = false;
};

// False when a word is not understood.
bool Read(int count, char** words, Options& options) {
    options.app.device.title = "Emberfallow";
    // Starts at 1, past the program's own name. Options without a value are dealt with first and
    // go on to the next word.
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "--headless") {
            // One word sets two things: neither a screen nor sound.
            options.app.device.headless = options.app.silent = true;
            continue;
        }
        if (word == "--gallery") {
            options.gallery = true;
            continue;
        }
        if (word == "--tone") {
            options.tone = true;
            continue;
        }
        if (word == "--times") {
            // Takes effect while the words are still being read, so that the start of App, which
            // comes later, is measured too.
            FrameTimes::Begin();
            continue;
        }
        // Whatever gets this far needs a value, so a last word without one is refused, known or
        // not.
        if (i + 1 == count) return false;
        const std::string value = words[++i];
        if (word == "--base")
            options.base = value;
        else if (word == "--data")
            options.app.dataFolder = value;
        else if (word == "--lang")
            options.language = value;
        else if (word == "--script")
            options.script = value;
        else if (word == "--pictures")
            options.pictures = value;
        else if (word == "--notch")
            options.app.device.safeArea.top = float(std::atof(value.c_str()));
        else if (word == "--size") {
            // Both numbers must be read: "800x600" gives 2 and is taken, "800" gives 1 and is
            // refused.
            if (std::sscanf(value.c_str(), "%dx%d", &options.app.device.width, &options.app.device.height) != 2)
                return false;
        } else
            return false;
    }
    // Asked after the loop, so that --data wins wherever it stands among the words.
    if (options.app.dataFolder.empty()) options.app.dataFolder = Device::DataFolder();
    return true;
}

}  // namespace

int main(int count, char** words) {
    Options options;
    // Help counts only as the sole word and then ends with status 0. A wrong word prints the same
    // text to stderr and ends with 2.
    if (count == 2 && !std::strcmp(words[1], "--help")) {
        std::fputs(Help, stdout);
        return 0;
    }
    if (!Read(count, words, options)) {
        std::fputs(Help, stderr);
        return 2;
    }
    App app(options.app);
    // Can be asked only once App exists. Headless without having been told so means that no
    // desktop was found, and a player would wait for a window in vain.
    if (Device::IsHeadless() && !options.app.device.headless) {
        std::fputs("The game opens a window, and found no desktop to open it on.\n", stderr);
        return 1;
    }
    StartServices();
    Loop::Kept().AddChild("Lifecycle").Add<ApplicationLifecycleHandler>();
    Loop::Kept().AddChild("VoiceChatManager").Add<VoiceChatManager>().testToneInsteadOfMic = options.tone;
    AddPanels();
    // Language and server are set before a scene is entered, so that the login is built with them.
    if (!options.language.empty()) PlayerLocaleSelector::ApplyLanguage(options.language, true);
    if (!options.base.empty()) EnvironmentConfig::Instance().customBaseDomain = options.base;
    // A scene is entered by its name, so the names must be defined before Enter.
    Scenes::Define({"Login", {}, BuildLogin});
    Scenes::Define({"Game", {}, BuildGame});
    Scenes::Define({"Gallery", {}, BuildGallery});
    Scenes::Enter(options.gallery ? "Gallery" : "Login");
    Loop::RunForApp(CheckGameData());
    Loop::Post([] { Device::SetIcon("ui/crest"); });  // its page is still being read
    if (!options.script.empty()) {
        // An empty component, there only because Script::Play needs an owner. It hangs below
        // Loop::Kept and not in a scene, as a script goes from the login into the game.
        struct Player : Component {};
        Script::Play(Loop::Kept().AddChild("Player").Add<Player>(), options.script, options.pictures, options.base);
    }
    // What the loop returns becomes the program's status, by which a script's success is told.
    return app.Run();
}
