#include "engine/App.h"

#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Contacts.h"
#include "engine/Fonts.h"
#include "engine/Input.h"
#include "engine/Palette.h"
#include "engine/PerLogin.h"
#include "engine/Pointer.h"
#include "engine/Preferences.h"
#include "engine/Scene.h"
#include "engine/Sound.h"

App::App() : _loop(std::make_unique<Loop>()) {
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
    _device = std::make_unique<Device>(options.device);
    _loop = std::make_unique<Loop>();
    Sound::Open(options.silent);
    Sprites::Load(Assets::Path("sprites"));
    Fonts::Load(Assets::Fonts());
}

// Threads stop first, then nodes end while everything they use still stands, then what outlived them.
App::~App() {
    _loop.reset();
    Scenes::Close();
    loginState.ClearAll();
    runState.ClearAll();
    Contacts::Clear();
    Preferences::Close();
    if (!_device) return;
    Sound::Close();
    Fonts::Unload();
    Sprites::Unload();
}

bool App::Frame() {
    if (_device && !Device::ReadInput()) return false;
    _loop->BeginFrame();
    _loop->DeliverInbox();
    if (_device) DeliverInput();
    _loop->RunSteps(Contacts::Step);
    _loop->RunFrame();
    Canvas::SettleAll();
    if (_device) Draw();
    Scenes::Advance();
    _loop->FreeMemory();
    return !_status;
}

void App::DeliverInput() {
    const Insets safe = Device::SafeArea();
    Canvas::SetScreen(Device::Size() * UnitsPerPixel, {safe.left * UnitsPerPixel, safe.top * UnitsPerPixel,
                                                       safe.right * UnitsPerPixel, safe.bottom * UnitsPerPixel});
    Pointer::Handle(Device::Pointers());
    for (const KeySample& key : Device::Keys())
        if (!Input::Handle(key)) OnKey(key);
}

void App::Draw() {
    Fonts::BeginFrame();
    Painter& painter = Device::BeginDrawing(Palette::Ink);
    Camera::DrawAll(painter);
    Canvas::DrawAll(painter);
    Device::EndDrawing();
}

int App::Run() {
    while (Frame()) continue;
    return _status.value_or(0);
}

void App::Turn(double seconds) {
    Clock::Turn(seconds);
    Frame();
}

void App::TurnFor(double seconds) {
    constexpr double frame = 1.0 / 60;
    for (double passed = 0; passed < seconds - frame / 2; passed += frame) Turn(frame);
}

void App::Quit(int status) { _status = status; }
