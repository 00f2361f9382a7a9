#include "engine/Device.h"

#include <SDL.h>
#include <SDL_image.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstring>
#include <thread>

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Pages.h"
#include "engine/Painter.h"

namespace {

constexpr int PhoneWidth = 1080, PhoneHeight = 2400, ScreenPixelsPerArtPixel = 4;
constexpr int HeadlessFrameRate = 60;

// Without one, OpenGL would draw in software as well, but only after loading a compiler for it, and with three times
// the work. Whoever names a driver to SDL gets that one.
bool HasGraphicsCard() {
#ifdef __ANDROID__
    return true;
#else
    if (SDL_GetHint(SDL_HINT_RENDER_DRIVER)) return true;
    for (const char* file : {"/dev/nvidiactl", "/dev/dxg"})
        if (access(file, R_OK | W_OK) == 0) return true;
    constexpr int First = 128, Most = 16;
    for (int number = First; number < First + Most; ++number)
        if (access(("/dev/dri/renderD" + std::to_string(number)).c_str(), R_OK | W_OK) == 0) return true;
    return false;
#endif
}

struct Shot {
    std::string file;
    Completion<bool> done;
};

}  // namespace

struct Device::Work {
    Options options;
    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;  // none without a screen or a graphics card
    SDL_Texture* texture = nullptr;    // drawn on when the screen is no whole multiple
    SDL_Surface* picture = nullptr;    // drawn on without a renderer
    SDL_Surface* fitted = nullptr;     // the same at the screen's size, when that is no whole multiple

    int screenWidth = 0, screenHeight = 0;
    int width = 0, height = 0;  // in art pixels
    int scale = 1;              // target pixels for one art pixel
    int shotScale = 1;

    Painter painter;
    std::vector<Shot> shots;

    std::vector<PointerSample> pointers, injectedPointers;
    std::vector<KeySample> keys, injectedKeys;
    std::vector<PointerSample> pressed;  // the last sample of everything that is down
    std::string composed, clipboard;
    bool typing = false, closed = false;

    int frameRate = 0;
    std::chrono::steady_clock::time_point nextFrame;

    void OpenWindow();
    void OpenWithoutScreen();
    void Measure();
    void MakeTarget();
    void FreeTarget();
    DrawTarget AsTarget() const;
    void Show();
    bool Save(const std::string& file);
    void WaitForNextFrame();

    void Take(const SDL_Event& event);
    void Take(PointerSample sample);
    void Take(KeySample sample);
    void TakeKey(const SDL_Keysym& key);
    void CancelPointers();
    Vec2 FromWindow(float x, float y) const;
};

// ---- opening and closing

Device::Device(const Options& options) : _work(std::make_unique<Work>()) {
    _current = this;
    _work->options = options;
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");  // a picture from memory goes to the window as it is
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");

    if (!options.headless) _work->OpenWindow();
    if (!_work->window) _work->OpenWithoutScreen();
    Pages::SetRenderer(_work->renderer);
    _work->Measure();
}

Device::~Device() {
    Pages::SetRenderer(nullptr);
    _work->FreeTarget();
    if (_work->renderer) SDL_DestroyRenderer(_work->renderer);
    if (_work->window) SDL_DestroyWindow(_work->window);
    SDL_QuitSubSystem(IsHeadless() ? SDL_INIT_EVENTS : SDL_INIT_VIDEO);
    _current = nullptr;
}

void Device::Work::OpenWindow() {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        Log::Error(std::string("[Device] no screen: ") + SDL_GetError());
        return;
    }
    // Where there is no desktop, SDL goes on with a screen that nobody sees.
    if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && !std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return;
    }
    SDL_StopTextInput();  // SDL begins with it on
    int windowWidth = options.width, windowHeight = options.height;
    if (windowWidth <= 0 || windowHeight <= 0) {
        SDL_Rect usable{0, 0, PhoneWidth, PhoneHeight};
        SDL_GetDisplayUsableBounds(0, &usable);
        const double room = std::min({1.0, usable.w * 0.95 / PhoneWidth, usable.h * 0.92 / PhoneHeight});
        windowWidth = int(PhoneWidth * room), windowHeight = int(PhoneHeight * room);
    }
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, windowWidth,
                              windowHeight, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    const bool drawsInMemory = window && !HasGraphicsCard() && SDL_GetWindowSurface(window);
    if (window && !drawsInMemory)
        renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC | SDL_RENDERER_TARGETTEXTURE);
    if (!renderer && !drawsInMemory) {
        Log::Error(std::string("[Device] no window: ") + SDL_GetError());
        if (window) SDL_DestroyWindow(window);
        window = nullptr;
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
}

void Device::Work::OpenWithoutScreen() {
    options.headless = true;
    frameRate = HeadlessFrameRate;
    SDL_InitSubSystem(SDL_INIT_EVENTS);
}

// Follows the screen's size: how many art pixels it has, and whether they can be drawn on it directly.
void Device::Work::Measure() {
    int newWidth = options.width > 0 ? options.width : PhoneWidth;
    int newHeight = options.height > 0 ? options.height : PhoneHeight;
    if (window) SDL_GetWindowSizeInPixels(window, &newWidth, &newHeight);
    if (newWidth <= 0 || newHeight <= 0) return;  // a minimised window
    screenWidth = newWidth;
    screenHeight = newHeight;

    const double exact =
        ScreenPixelsPerArtPixel * std::sqrt(double(screenWidth) / PhoneWidth * screenHeight / PhoneHeight);
    width = std::max(1, int(std::lround(screenWidth / exact)));
    height = std::max(1, int(std::lround(screenHeight / exact)));
    const int nearest = std::max(1, int(std::lround(exact)));
    const bool isWhole = width * nearest == screenWidth && height * nearest == screenHeight;
    shotScale = scale = isWhole ? nearest : int(std::ceil(exact));

    FreeTarget();
    if (renderer) {
        if (isWhole) return;
        SDL_RendererInfo info{};
        SDL_GetRendererInfo(renderer, &info);
        const int largest = std::min(info.max_texture_width, info.max_texture_height);
        if (largest > 0) scale = std::clamp(scale, 1, std::max(1, largest / std::max(width, height)));
    } else if (!window) {
        scale = 1;
    }
    MakeTarget();
}

static SDL_Surface* MakePicture(int width, int height) {
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGB888);
    SDL_SetSurfaceBlendMode(picture, SDL_BLENDMODE_NONE);
    return picture;
}

void Device::Work::MakeTarget() {
    FreeTarget();
    if (!renderer) {
        picture = MakePicture(width * scale, height * scale);
        if (window && (screenWidth != picture->w || screenHeight != picture->h))
            fitted = MakePicture(screenWidth, screenHeight);
        return;
    }
    texture =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width * scale, height * scale);
    if (texture) SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
}

void Device::Work::FreeTarget() {
    if (texture) SDL_DestroyTexture(std::exchange(texture, nullptr));
    if (picture) SDL_FreeSurface(std::exchange(picture, nullptr));
    if (fitted) SDL_FreeSurface(std::exchange(fitted, nullptr));
}

DrawTarget Device::Work::AsTarget() const {
    return {width * scale, height * scale, texture, picture ? static_cast<uint32_t*>(picture->pixels) : nullptr};
}

// ---- drawing

Painter& Device::BeginDrawing(Colour clear) {
    Work& work = *_current->_work;
    // Small letters are finer than an art pixel, so a shot is drawn as large as on a phone even without a screen.
    const int headlessScale = work.shots.empty() ? 1 : work.shotScale;
    if (!work.window && work.scale != headlessScale) {
        work.scale = headlessScale;
        work.MakeTarget();
    }
    work.painter.Begin(work.AsTarget(), work.scale, &clear);
    return work.painter;
}

void Device::EndDrawing() {
    Work& work = *_current->_work;
    work.painter.End();
    const auto shots = std::exchange(work.shots, {});
    std::vector<bool> saved;
    for (auto& shot : shots) saved.push_back(work.Save(shot.file));
    if (work.window) work.Show();
    work.WaitForNextFrame();
    for (size_t i = 0; i < shots.size(); ++i) shots[i].done.Set(saved[i]);
}

void Device::Work::Show() {
    if (renderer) {
        SDL_SetRenderTarget(renderer, nullptr);
        if (texture) SDL_RenderCopy(renderer, texture, nullptr, nullptr);
        SDL_RenderPresent(renderer);
        return;
    }
    SDL_Surface* screen = SDL_GetWindowSurface(window);
    if (!screen) return;  // while it is being resized
    if (fitted) SDL_SoftStretchLinear(picture, nullptr, fitted, nullptr);
    SDL_BlitSurface(fitted ? fitted : picture, nullptr, screen, nullptr);
    SDL_UpdateWindowSurface(window);
}

void Device::Work::WaitForNextFrame() {
    if (frameRate <= 0 || Clock::IsHeld()) return;
    const auto now = std::chrono::steady_clock::now();
    const auto length = std::chrono::nanoseconds(1'000'000'000 / frameRate);
    nextFrame = std::max(nextFrame + length, now);  // after a long frame the beat starts anew
    std::this_thread::sleep_until(nextFrame);
}

Completion<bool> Device::TakeShot(std::string file) {
    Shot shot{std::move(file), {}};
    _current->_work->shots.push_back(shot);
    return shot.done;
}

bool Device::Work::Save(const std::string& file) {
    const DrawTarget target = AsTarget();
    std::vector<uint32_t> pixels = Pages::ReadPixels(target);
    SDL_Surface* drawn = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), target.width, target.height, 32,
                                                            target.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetSurfaceBlendMode(drawn, SDL_BLENDMODE_NONE);
    SDL_Surface* shot =
        SDL_CreateRGBSurfaceWithFormat(0, width * shotScale, height * shotScale, 24, SDL_PIXELFORMAT_RGB24);
    const bool saved = SDL_BlitScaled(drawn, nullptr, shot, nullptr) == 0 && IMG_SavePNG(shot, file.c_str()) == 0;
    if (!saved) Log::Error("[Device] cannot write the picture " + file + ": " + SDL_GetError());
    SDL_FreeSurface(shot);
    SDL_FreeSurface(drawn);
    return saved;
}

// ---- input

bool Device::ReadInput() {
    Work& work = *_current->_work;
    work.pointers.clear();
    work.keys.clear();
    SDL_Event event;
    while (SDL_PollEvent(&event)) work.Take(event);
    for (auto& sample : std::exchange(work.injectedPointers, {})) work.Take(sample);
    for (auto& sample : std::exchange(work.injectedKeys, {})) work.Take(std::move(sample));
    return !work.closed;
}

void Device::Work::Take(const SDL_Event& event) {
    using Phase = PointerSample::Phase;
    switch (event.type) {
        case SDL_QUIT: closed = true; break;

        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            const auto& finger = event.tfinger;
            const Phase phase = event.type == SDL_FINGERDOWN ? Phase::Down
                                : event.type == SDL_FINGERUP ? Phase::Up
                                                             : Phase::Move;
            Take({finger.fingerId, phase, {finger.x * float(width), finger.y * float(height)}, {}});
            break;
        }
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
            Take({PointerSample::Mouse,
                  event.type == SDL_MOUSEBUTTONDOWN ? Phase::Down : Phase::Up,
                  FromWindow(float(event.button.x), float(event.button.y)),
                  {}});
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) break;
            Take({PointerSample::Mouse, Phase::Move, FromWindow(float(event.motion.x), float(event.motion.y)), {}});
            break;
        case SDL_MOUSEWHEEL:
            Take({PointerSample::Mouse,
                  Phase::Wheel,
                  FromWindow(float(event.wheel.mouseX), float(event.wheel.mouseY)),
                  {event.wheel.preciseX, event.wheel.preciseY}});
            break;

        case SDL_KEYDOWN: TakeKey(event.key.keysym); break;
        case SDL_TEXTINPUT:
            composed.clear();
            Take({.text = event.text.text});
            break;
        case SDL_TEXTEDITING: composed = event.edit.text; break;

        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
                Measure();
                OnResize();
            } else if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
                OnFocus(true);
            } else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
                CancelPointers();
                OnFocus(false);
            }
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            CancelPointers();
            OnPause();
            break;
        case SDL_APP_DIDENTERFOREGROUND: OnResume(); break;

        case SDL_RENDER_DEVICE_RESET:
            Pages::SetRenderer(renderer);
            Sprites::Restore();
            Measure();
            break;
        default: break;
    }
}

void Device::Work::Take(PointerSample sample) {
    using Phase = PointerSample::Phase;
    const auto same = [&](const PointerSample& other) { return other.id == sample.id; };
    const auto known = std::find_if(pressed.begin(), pressed.end(), same);
    if (sample.phase == Phase::Down) {
        if (known == pressed.end()) pressed.push_back(sample);
    } else if (sample.phase == Phase::Up || sample.phase == Phase::Cancel) {
        if (known == pressed.end()) return;  // it was cancelled before
        pressed.erase(known);
    } else if (known != pressed.end()) {
        known->position = sample.position;
    }
    pointers.push_back(sample);
}

// Whatever is pressed when the game loses the screen would never be let go.
void Device::Work::CancelPointers() {
    for (PointerSample sample : std::vector(pressed)) {
        sample.phase = PointerSample::Phase::Cancel;
        Take(sample);
    }
}

Vec2 Device::Work::FromWindow(float x, float y) const {
    int windowWidth = 1, windowHeight = 1;
    if (window) SDL_GetWindowSize(window, &windowWidth, &windowHeight);
    return {x * float(width) / float(windowWidth), y * float(height) / float(windowHeight)};
}

void Device::Work::Take(KeySample sample) {
    if (!sample.text.empty() && !typing) return;
    keys.push_back(std::move(sample));
}

void Device::Work::TakeKey(const SDL_Keysym& pressedKey) {
    const bool command = pressedKey.mod & (KMOD_CTRL | KMOD_GUI);
    const auto key = [&] {
        switch (pressedKey.sym) {
            case SDLK_RETURN:
            case SDLK_KP_ENTER: return Key::Enter;
            case SDLK_ESCAPE: return Key::Escape;
            case SDLK_AC_BACK: return Key::Back;
            case SDLK_TAB: return Key::Tab;
            case SDLK_BACKSPACE: return Key::Backspace;
            case SDLK_DELETE: return Key::Delete;
            case SDLK_LEFT: return Key::Left;
            case SDLK_RIGHT: return Key::Right;
            case SDLK_UP: return Key::Up;
            case SDLK_DOWN: return Key::Down;
            case SDLK_HOME: return Key::Home;
            case SDLK_END: return Key::End;
            case SDLK_a: return command ? Key::SelectAll : Key::None;
            case SDLK_c: return command ? Key::Copy : Key::None;
            case SDLK_x: return command ? Key::Cut : Key::None;
            case SDLK_v: return command ? Key::Paste : Key::None;
            default: return Key::None;
        }
    }();
    // While an input method composes, the keys are its own.
    if (key != Key::None && composed.empty()) Take({.key = key, .shift = (pressedKey.mod & KMOD_SHIFT) != 0});
}

const std::vector<PointerSample>& Device::Pointers() { return _current->_work->pointers; }
const std::vector<KeySample>& Device::Keys() { return _current->_work->keys; }
const std::string& Device::ComposedText() { return _current->_work->composed; }
void Device::Inject(PointerSample sample) { _current->_work->injectedPointers.push_back(sample); }
void Device::Inject(KeySample sample) { _current->_work->injectedKeys.push_back(std::move(sample)); }

// ---- the keyboard

void Device::StartTyping(const Rect& field) {
    Work& work = *_current->_work;
    work.typing = true;
    work.composed.clear();
    if (!work.window) return;
    int windowWidth = 0, windowHeight = 0;
    SDL_GetWindowSize(work.window, &windowWidth, &windowHeight);
    const float x = float(windowWidth) / float(work.width), y = float(windowHeight) / float(work.height);
    const SDL_Rect place{int(field.x * x), int(field.y * y), int(field.width * x), int(field.height * y)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
}

void Device::StopTyping() {
    Work& work = *_current->_work;
    work.typing = false;
    work.composed.clear();
    if (work.window) SDL_StopTextInput();
}

bool Device::IsTyping() { return _current->_work->typing; }

Vec2 Device::HeldDirection() {
    if (!IsOpen() || IsTyping()) return {};
    const uint8_t* held = SDL_GetKeyboardState(nullptr);
    const auto either = [held](SDL_Scancode arrow, SDL_Scancode letter) { return float(held[arrow] || held[letter]); };
    return Vec2{either(SDL_SCANCODE_RIGHT, SDL_SCANCODE_D) - either(SDL_SCANCODE_LEFT, SDL_SCANCODE_A),
                either(SDL_SCANCODE_UP, SDL_SCANCODE_W) - either(SDL_SCANCODE_DOWN, SDL_SCANCODE_S)}
        .Normalized();
}

std::string Device::Clipboard() {
    if (IsHeadless()) return _current->_work->clipboard;
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Device::SetClipboard(const std::string& text) {
    _current->_work->clipboard = text;
    if (!IsHeadless()) SDL_SetClipboardText(text.c_str());
}

// ---- the screen

Vec2 Device::Size() {
    if (!_current) return Vec2{PhoneWidth, PhoneHeight} / ScreenPixelsPerArtPixel;
    return {float(_current->_work->width), float(_current->_work->height)};
}
Vec2 Device::ScreenSize() { return {float(_current->_work->screenWidth), float(_current->_work->screenHeight)}; }
int Device::Scale() { return _current ? _current->_work->scale : 1; }
bool Device::IsHeadless() { return !_current || _current->_work->options.headless; }

Insets Device::SafeArea() {
    const Work& work = *_current->_work;
    const Insets& covered = work.options.safeArea;
    const float x = float(work.width) / float(work.screenWidth), y = float(work.height) / float(work.screenHeight);
    return {std::ceil(covered.left * x), std::ceil(covered.top * y), std::ceil(covered.right * x),
            std::ceil(covered.bottom * y)};
}

void Device::Resize(int width, int height) {
    Work& work = *_current->_work;
    work.options.width = width;
    work.options.height = height;
    if (work.window) {
        SDL_SetWindowSize(work.window, width, height);  // the window tells when it has done so
        return;
    }
    work.Measure();
    OnResize();
}

int Device::RefreshRate() {
    SDL_DisplayMode mode{};
    SDL_Window* window = _current->_work->window;
    if (!window || SDL_GetCurrentDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(window)), &mode) != 0) return 0;
    return mode.refresh_rate;
}

void Device::SetVerticalSync(bool on) {
    if (SDL_Renderer* renderer = _current->_work->renderer) SDL_RenderSetVSync(renderer, on);
}

void Device::SetFrameRate(int framesPerSecond) { _current->_work->frameRate = framesPerSecond; }

void Device::KeepAwake(bool awake) {
    if (IsHeadless()) return;
    if (awake)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

// ---- the game itself

// Tests without a device ask for these, too.
static const Device::Options usual;

const std::string& Device::AppIdentifier() { return (_current ? _current->_work->options : usual).identifier; }
const std::string& Device::AppVersion() { return (_current ? _current->_work->options : usual).version; }
