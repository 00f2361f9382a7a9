/*
 * Opens the engine's parts, turns its frames and closes it again. Run calls Frame until the player
 * closes the window or a status is set; tests call Turn instead, which moves the held clock and
 * then runs the same Frame. Whether `_device` exists decides if input is read, pictures are drawn
 * and sound, fonts and sprites are closed.
 */
#include "engine/App.h"

#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Contacts.h"
#include "engine/Fonts.h"
#include "engine/FrameTimes.h"
#include "engine/Input.h"
#include "engine/Palette.h"
#include "engine/PerLogin.h"
#include "engine/Pointer.h"
#include "engine/Preferences.h"
#include "engine/Scene.h"
#include "engine/Sound.h"
#include "engine/Worker.h"

App::App() : _loop(std::make_unique<Loop>()) {
    // The status is static and outlives an App; one left by an earlier Quit would end this App
    // after its first frame.
    _status.reset();
    Clock::HoldForTest();
    Assets::Open();
    Preferences::Open({});
    Canvas::SetScreen({1080, 2400});
}

App::App(const Options& options) {
    _status.reset();
    Assets::Open();
    Preferences::Open(options.dataFolder);
    FrameTimes::EndPart("settings");
    Sprites::Load(Assets::Path("sprites"));
    Sprites::ReadAhead();  // while the window opens
    FrameTimes::EndPart("sprites");
    _device = std::make_unique<Device>(options.device);
    FrameTimes::EndPart("window");
    _loop = std::make_unique<Loop>();
    Sound::Open(options.silent);
    FrameTimes::EndPart("sound");
    Fonts::Load(Assets::Fonts());
    FrameTimes::EndPart("fonts");
}

// Nodes end while everything they use still stands, then goes what outlived them.
App::~App() {
    EndWork();
    _loop.reset();
    Scenes::Close();
    loginState.ClearAll();
    runState.ClearAll();
    Contacts::Clear();
    Pointer::Clear();
    Preferences::Close();
    // The window itself goes after this body, as a member, so it still stands while fonts and
    // sprites are unloaded.
    if (!_device) return;
    Sound::Close();
    Fonts::Unload();
    Sprites::Unload();
}

bool App::Frame() {
    // A closed window ends the frame at once, whereas Quit lets it finish and counts at the return
    // below.
    if (_device && !Device::ReadInput()) return false;
    _loop->BeginFrame();
    _loop->DeliverInbox();
    FrameTimes::EndPart("network");
    if (_device) DeliverInput();
    FrameTimes::EndPart("input");
    _loop->RunSteps(Contacts::Step);
    FrameTimes::EndPart("steps");
    _loop->RunFrame();
    FrameTimes::EndPart("objects");
    Canvas::SettleAll();
    FrameTimes::EndPart("layout");
    if (_device) Draw();
    _isFirstOfScene = Scenes::Advance();
    FrameTimes::EndPart("scene");
    _loop->FreeMemory();
    FrameTimes::EndPart("memory");
    FrameTimes::EndFrame();
    // Asks whether there is a status, not which one, so Quit(0) ends the program too.
    return !_status;
}

void App::FitScreen() { Canvas::SetScreen(Device::Size() * UnitsPerPixel, Device::SafeArea() * UnitsPerPixel); }

void App::DeliverInput() {
    FitScreen();
    Pointer::Handle(Device::Pointers());
    for (const KeySample& key : Device::Keys())
        Loop::Guard("a key", [&] {
            if (!Input::Handle(key)) OnKey(key);
        });
}

void App::Draw() {
    // The exchange clears the mark, so only one picture for each new scene is asked to be whole.
    Fonts::BeginFrame(std::exchange(_isFirstOfScene, false));
    const Camera* camera = Camera::Main();
    Painter& painter = Device::BeginDrawing(camera ? camera->background : Palette::Ink);
    Camera::DrawAll(painter);
    Canvas::DrawAll(painter);
    FrameTimes::EndPart("picture");
    Device::EndDrawing();
    FrameTimes::EndShowing();
}

int App::Run() {
    FitScreen();
    _isFirstOfScene = Scenes::Advance();  // the first picture already shows the first scene
    FrameTimes::EndPart("scene");
    while (Frame()) continue;
    FrameTimes::Print();
    // Closing the window sets no status, which counts as 0.
    return _status.value_or(0);
}

void App::Turn(double seconds) {
    Clock::Turn(seconds);
    Frame();
}

void App::TurnFor(double seconds) {
    constexpr double frame = 1.0 / 60;
    // The half frame absorbs rounding in the sum: 0.1 seconds are 6 frames, never a seventh.
    for (double passed = 0; passed < seconds - frame / 2; passed += frame) Turn(frame);
}

void App::Quit(int status) { _status = status; }
