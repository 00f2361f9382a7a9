/*
 * Opens the window, works out how the picture maps onto the screen, and shows or saves each frame.
 * It runs in one of three ways: a window with a renderer, a window whose picture is painted in
 * memory, or no window at all, which is also the way out when opening one fails. Measure sets the
 * art pixel size and scale, and makes an intermediate target where the screen cannot be painted
 * directly. BeginDrawing and EndDrawing then enclose each frame. The static functions reach all of
 * this through _current, so most of them need an open Device.
 */
#include "engine/Device.h"

#include <SDL_image.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <thread>

#include "engine/Clock.h"
#include "engine/DeviceWork.h"
#include "engine/Log.h"
#include "engine/Pages.h"
#include "engine/Preferences.h"

namespace {

constexpr int PhoneWidth = 1080, PhoneHeight = 2400, ScreenPixelsPerArtPixel = 4;
constexpr int HeadlessFrameRate = 60;
// In art pixels: what stands on the screen would overlap on less. No phone or tablet has less, but a window may.
constexpr int LeastWidth = 250, LeastHeight = 440;

// RememberSize writes these and OpenWindow reads them at the next start.
constexpr auto WidthSetting = "window.width", HeightSetting = "window.height";

// Without one, OpenGL would draw in software as well, but only after loading a compiler for it, and with three times
// the work. Whoever names a driver to SDL gets that one.
bool HasGraphicsCard() {
#ifdef __ANDROID__
    return true;
#else
    if (SDL_GetHint(SDL_HINT_RENDER_DRIVER)) return true;
    for (const char* file : {"/dev/nvidiactl", "/dev/dxg"})
        if (access(file, R_OK | W_OK) == 0) return true;
    // Linux numbers its render nodes from 128, so this tries renderD128 to renderD143. A card that
    // the user may not read and write counts as none.
    constexpr int First = 128, Most = 16;
    for (int number = First; number < First + Most; ++number)
        if (access(("/dev/dri/renderD" + std::to_string(number)).c_str(), R_OK | W_OK) == 0) return true;
    return false;
#endif
}

}  // namespace

// ---- opening and closing

Device::Device(const Options& options) : _work(std::make_unique<Work>()) {
    _current = this;
    _work->options = options;
    // SDL reads many of these hints when video, a window or a renderer starts, so they are set
    // before OpenWindow.
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");  // a picture from memory goes to the window as it is
    // With this and the next one off, a finger does not arrive a second time as a mouse, nor the
    // mouse as a finger.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait");
    // Back then arrives as a key instead of leaving the app.
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    // What task bars call the window.
    for (const char* name : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"})
        SDL_setenv(name, options.title.c_str(), false);

    if (!options.headless) _work->OpenWindow();
    // Also taken when OpenWindow failed, since it leaves window null then.
    if (!_work->window) _work->OpenWithoutScreen();
    // Must come before Measure, which may already ask Pages for a target.
    Pages::SetRenderer(_work->renderer);
    _work->Measure();
}

Device::~Device() {
    Pages::SetRenderer(nullptr);
    _work->FreeTarget();
    if (_work->renderer) SDL_DestroyRenderer(_work->renderer);
    if (_work->window) SDL_DestroyWindow(_work->window);
    // IsHeadless looks at _current, and without it would answer true and shut down the wrong
    // subsystem. So _current is cleared last.
    SDL_QuitSubSystem(IsHeadless() ? SDL_INIT_EVENTS : SDL_INIT_VIDEO);
    _current = nullptr;
}

// Ends with a window and a renderer, with a window alone for painting in memory, or with neither
// and video shut down again.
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
        // Preset to the phone's size, in case the display cannot be asked.
        SDL_Rect usable{0, 0, PhoneWidth, PhoneHeight};
        SDL_GetDisplayUsableBounds(0, &usable);
        // Keeps the phone's shape with some room around it. On a usable area of 1920 x 1040 the
        // height decides: 1040 * 0.92 / 2400 = 0.399, which gives a window of 430 x 956.
        const double room = std::min({1.0, usable.w * 0.95 / PhoneWidth, usable.h * 0.92 / PhoneHeight});
        // A size remembered from a larger screen is cut to this one.
        windowWidth = std::min(usable.w, Preferences::GetInt(WidthSetting, int(PhoneWidth * room)));
        windowHeight = std::min(usable.h, Preferences::GetInt(HeightSetting, int(PhoneHeight * room)));
    }
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, windowWidth,
                              windowHeight, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window) SDL_SetWindowMinimumSize(window, LeastWidth, LeastHeight);
    // A window takes either a surface or a renderer, so the surface is asked for only without a
    // card. If there is none, a renderer is tried after all.
    const bool drawsInMemory = window && !HasGraphicsCard() && SDL_GetWindowSurface(window);
    if (window && !drawsInMemory)
        renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC | SDL_RENDERER_TARGETTEXTURE);
    if (!renderer && !drawsInMemory) {
        Log::Error(std::string("[Device] no window: ") + SDL_GetError());
        // A null window is what sends the constructor on to OpenWithoutScreen.
        if (window) SDL_DestroyWindow(window);
        window = nullptr;
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
}

// A size that somebody asked for, or that fills the screen, says nothing about the next time.
void Device::Work::RememberSize() const {
    if (options.width > 0 || SDL_GetWindowFlags(window) & (SDL_WINDOW_MAXIMIZED | SDL_WINDOW_FULLSCREEN)) return;
    int windowWidth = 0, windowHeight = 0;
    // In the units that SDL_CreateWindow takes, which on a dense display are not the pixels
    // Measure works with.
    SDL_GetWindowSize(window, &windowWidth, &windowHeight);
    Preferences::SetInt(WidthSetting, windowWidth);
    Preferences::SetInt(HeightSetting, windowHeight);
}

void Device::Work::OpenWithoutScreen() {
    options.headless = true;
    // No display sets the pace here, so WaitForNextFrame does.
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

    // The geometric mean of both ratios to the phone. A screen of 1440 x 3200 gives 4 * 1.333 =
    // 5.33, so 270 x 600 art pixels; as 5.33 is not whole, the picture is drawn at 6, as 1620 x
    // 3600, and scaled down.
    const double usual =
        ScreenPixelsPerArtPixel * std::sqrt(double(screenWidth) / PhoneWidth * screenHeight / PhoneHeight);
    // The other two limits keep the least width and height visible. A window of 1000 x 500 would
    // usually get 1.76 and show only 285 rows; 500 / 440 = 1.14 makes it 880 x 440.
    const double exact = std::min({usual, double(screenWidth) / LeastWidth, double(screenHeight) / LeastHeight});
    width = std::max(1, int(std::lround(screenWidth / exact)));
    height = std::max(1, int(std::lround(screenHeight / exact)));
    const int nearest = std::max(1, int(std::lround(exact)));
    const bool isWhole = width * nearest == screenWidth && height * nearest == screenHeight;
    // shotScale keeps this value even where scale is lowered below, so shots keep their size.
    shotScale = scale = isWhole ? nearest : int(std::ceil(exact));

    FreeTarget();
    if (renderer) {
        // Without a target of its own the painter draws straight to the window.
        if (isWhole) return;
        SDL_RendererInfo info{};
        SDL_GetRendererInfo(renderer, &info);
        const int largest = std::min(info.max_texture_width, info.max_texture_height);
        // The longer side must fit into a texture: with a limit of 2048 and 600 rows, at most 3. A
        // limit of 0 is taken as unknown.
        if (largest > 0) scale = std::clamp(scale, 1, std::max(1, largest / std::max(width, height)));
    } else if (!window) {
        scale = 1;
    }
    // A window painted in memory gets a target even at a whole scale, as Show copies from it.
    MakeTarget();
}

void Device::Work::MakeTarget() {
    FreeTarget();
    target = Pages::AddTarget(width * scale, height * scale);
    if (SDL_Texture* texture = Pages::At(target).texture) SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
}

void Device::Work::FreeTarget() {
    // Resetting the field while removing the page lets this be called again without harm.
    if (target != Screen) Pages::Remove(std::exchange(target, Screen));
    // It was made for the old window size; Show makes another when it needs one.
    if (fitted) SDL_FreeSurface(std::exchange(fitted, nullptr));
}

DrawTarget Device::Work::AsTarget() const {
    return target == Screen ? DrawTarget{width * scale, height * scale} : Pages::At(target).AsTarget();
}

// ---- drawing

Painter& Device::BeginDrawing(Colour clear) {
    Work& work = *_current->_work;
    // Small letters are finer than an art pixel, so a shot is drawn as large as on a phone even without a screen.
    const int headlessScale = work.shots.empty() ? 1 : work.shotScale;
    // A shot asked for before this point is painted at full size. One asked for later in the frame
    // is only enlarged by Save. Without shots the scale falls back to 1.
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
    // Taking the whole list means that a shot requested from now on waits for the next frame.
    const auto shots = std::exchange(work.shots, {});
    std::vector<bool> saved;
    // Saved before Show, because the window's contents cannot be relied on after presenting.
    for (auto& shot : shots) saved.push_back(work.Save(shot.file));
    if (work.window) work.Show();
    work.WaitForNextFrame();
    for (size_t i = 0; i < shots.size(); ++i) shots[i].done.Set(saved[i]);
}

void Device::Work::Show() {
    const DrawTarget drawn = AsTarget();
    if (renderer) {
        SDL_SetRenderTarget(renderer, nullptr);
        // Without a texture the frame was painted on the window itself and only needs presenting.
        if (drawn.texture) SDL_RenderCopy(renderer, drawn.texture, nullptr, nullptr);
        SDL_RenderPresent(renderer);
        return;
    }
    SDL_Surface* screen = SDL_GetWindowSurface(window);
    if (!screen) return;  // while it is being resized
    // Wraps the painted pixels without copying them, so freeing this surface later leaves them
    // alone. The format has no alpha, so the blit copies instead of blending.
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormatFrom(drawn.pixels, drawn.width, drawn.height, 32,
                                                              drawn.width * 4, SDL_PIXELFORMAT_RGB888);
    if (screen->w == drawn.width && screen->h == drawn.height) {
        SDL_BlitSurface(picture, nullptr, screen, nullptr);
    } else {
        if (!fitted) fitted = SDL_CreateRGBSurfaceWithFormat(0, screen->w, screen->h, 32, SDL_PIXELFORMAT_RGB888);
        // The stretch needs the same format on both sides, so it goes to fitted first; the blit
        // then converts to whatever format the window has.
        SDL_SoftStretchLinear(picture, nullptr, fitted, nullptr);
        SDL_BlitSurface(fitted, nullptr, screen, nullptr);
    }
    SDL_FreeSurface(picture);
    SDL_UpdateWindowSurface(window);
}

void Device::Work::WaitForNextFrame() {
    // Also keeps a rate of 0 away from the division below. While a test holds the clock, frames
    // run without waiting.
    if (frameRate <= 0 || Clock::IsHeld()) return;
    const auto now = std::chrono::steady_clock::now();
    const auto length = std::chrono::nanoseconds(1'000'000'000 / frameRate);
    // At 60 a beat is 16.7 ms. After a frame of 40 ms the next beat has already passed, so now is
    // taken and missed frames are not caught up.
    nextFrame = std::max(nextFrame + length, now);  // after a long frame the beat starts anew
    std::this_thread::sleep_until(nextFrame);
}

// Only queues the shot; the result is set at the end of the EndDrawing that writes it.
Completion<bool> Device::TakeShot(std::string file) {
    Work::Shot shot{std::move(file), {}};
    _current->_work->shots.push_back(shot);
    return shot.done;
}

bool Device::Work::Save(const std::string& file) {
    const DrawTarget target = AsTarget();
    std::vector<uint32_t> pixels = Pages::ReadPixels(target);
    SDL_Surface* drawn = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), target.width, target.height, 32,
                                                            target.width * 4, SDL_PIXELFORMAT_RGBA32);
    // A surface with alpha blends by default, which would darken translucent pixels against the
    // empty shot.
    SDL_SetSurfaceBlendMode(drawn, SDL_BLENDMODE_NONE);
    SDL_Surface* shot =
        SDL_CreateRGBSurfaceWithFormat(0, width * shotScale, height * shotScale, 24, SDL_PIXELFORMAT_RGB24);
    const bool saved = SDL_BlitScaled(drawn, nullptr, shot, nullptr) == 0 && IMG_SavePNG(shot, file.c_str()) == 0;
    if (!saved) Log::Error("[Device] cannot write the picture " + file + ": " + SDL_GetError());
    SDL_FreeSurface(shot);
    SDL_FreeSurface(drawn);
    return saved;
}

// ---- the screen

Vec2 Device::Size() {
    // Tests without a device see the phone's 270 x 600.
    if (!_current) return Vec2{PhoneWidth, PhoneHeight} / ScreenPixelsPerArtPixel;
    return {float(_current->_work->width), float(_current->_work->height)};
}
int Device::Scale() { return _current ? _current->_work->scale : 1; }
bool Device::IsHeadless() { return !_current || _current->_work->options.headless; }

Insets Device::SafeArea() {
    const Work& work = *_current->_work;
    const Insets& covered = work.options.safeArea;
    const float x = float(work.width) / float(work.screenWidth), y = float(work.height) / float(work.screenHeight);
    // Rounded up, so that nothing ends up partly under a notch: 100 pixels at the top of 3200,
    // with 600 rows, are 18.75 and become 19.
    return {std::ceil(covered.left * x), std::ceil(covered.top * y), std::ceil(covered.right * x),
            std::ceil(covered.bottom * y)};
}

void Device::Resize(int width, int height) {
    Work& work = *_current->_work;
    // A width set here also stops RememberSize from storing the window's size.
    work.options.width = width;
    work.options.height = height;
    if (work.window) {
        SDL_SetWindowSize(work.window, width, height);  // the window tells when it has done so
        return;
    }
    // No window will report the change, so measuring and telling happen at once.
    work.Measure();
    OnResize();
}

void Device::SetIcon(std::string_view sprite) {
    constexpr int Side = 128;
    Work& work = *_current->_work;
    if (!work.window) return;
    const Sprite& icon = Sprites::Get(sprite);
    const int page = Pages::AddTarget(Side, Side);
    // Centres the sprite unscaled: one of 32 x 32 starts at 48. A larger one loses its edges.
    const Vec2 corner = Vec2{float(Side - icon.width), float(Side - icon.height)} / 2;
    const Colour clear = White.WithAlpha(0);
    // Borrows the painter that frames use, so this belongs outside BeginDrawing and EndDrawing.
    work.painter.Begin(Pages::At(page).AsTarget(), 1, &clear);
    work.painter.DrawPart(icon, {0, 0, icon.Size().x, icon.Size().y},
                          {corner.x, corner.y, icon.Size().x, icon.Size().y});
    work.painter.End();
    std::vector<uint32_t> pixels = Pages::ReadPixels(Pages::At(page).AsTarget());
    SDL_Surface* picture =
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), Side, Side, 32, Side * 4, SDL_PIXELFORMAT_RGBA32);
    // SDL keeps its own copy, so the picture and its pixels may go afterwards.
    SDL_SetWindowIcon(work.window, picture);
    SDL_FreeSurface(picture);
    Pages::Remove(page);
}

int Device::RefreshRate() {
    SDL_DisplayMode mode{};
    SDL_Window* window = _current->_work->window;
    // SDL gives a negative index when it cannot tell the display; the first one is asked then.
    if (!window || SDL_GetCurrentDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(window)), &mode) != 0) return 0;
    return mode.refresh_rate;
}

void Device::SetVerticalSync(bool on) {
    // Does nothing without a renderer, as when painting in memory.
    if (SDL_Renderer* renderer = _current->_work->renderer) SDL_RenderSetVSync(renderer, on);
}

void Device::SetFrameRate(int framesPerSecond) { _current->_work->frameRate = framesPerSecond; }

void Device::KeepAwake(bool awake) {
    // Video was never started or is shut down again here, so there is no screen saver to switch.
    if (IsHeadless()) return;
    if (awake)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}
