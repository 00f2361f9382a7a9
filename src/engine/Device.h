#pragma once
// The device that the game runs on: its window, what fingers and keys do, the screen to draw on, and what the
// system says about itself. App owns the only one; all others use the static functions.
//
// Sizes and positions are art pixels from the screen's upper left. One art pixel is four canvas units; how many
// real pixels it covers follows from the screen: 4 · √(width/1080 · height/2400), less in a window that is far wider or
// narrower than a phone or tablet. Where that is no whole number, the picture is drawn at the next whole one and scaled
// down smoothly.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Event.h"
#include "engine/Geometry.h"
#include "engine/Task.h"

class Painter;

// Something that a finger or the mouse did. Touches never also arrive as a mouse.
struct PointerSample {
    enum class Phase : uint8_t { Down, Move, Up, Cancel, Wheel };
    static constexpr int64_t Mouse = -1;

    int64_t id = Mouse;  // a finger keeps its number from Down to Up
    Phase phase = Phase::Move;
    Vec2 position;
    Vec2 wheel;  // notches: to the right and up
};

enum class Key : uint8_t {
    None,
    Enter,
    Escape,
    Back,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    SelectAll,
    Copy,
    Cut,
    Paste
};

// A key that went down (or repeats), or text that was typed, in the order in which they came.
struct KeySample {
    Key key = Key::None;
    std::string text;  // UTF-8; empty for a key
    bool shift = false;
};

class Device {
public:
    struct Options {
        bool headless = false;      // no screen: one pixel for each art pixel, only shots are enlarged
        int width = 0, height = 0;  // in real pixels; 0: as the player left it, at first a phone's shape
        std::string title = "Game";
        Insets safeArea;  // in real pixels, to try a notch on a screen that has none
    };

    explicit Device(const Options& options);
    ~Device();
    Device(const Device&) = delete;
    static bool IsOpen() { return _current != nullptr; }  // tests go without one

    // ---- a frame: App reads the input first and draws last

    static bool ReadInput();  // false once the player closed the window
    static Painter& BeginDrawing(Colour clear);
    static void EndDrawing();  // shows the picture; waits when the frame rate asks for it

    // ---- input of this frame

    static const std::vector<PointerSample>& Pointers();
    static const std::vector<KeySample>& Keys();
    // Where the arrow keys or W, A, S and D point while they are held, at most 1 long. Nowhere while a text is typed.
    static Vec2 HeldDirection();
    static const std::string& ComposedText();  // what an input method is still working on
    // Scripts press and type through here; it arrives with the next ReadInput like a player's own.
    static void Inject(PointerSample sample);
    static void Inject(KeySample sample);

    // The on-screen keyboard, where there is one; typed text arrives only in between.
    static void StartTyping(const Rect& field);
    static void StopTyping();
    static bool IsTyping();
    // For a prompt that lets nothing through: no key arrives, and none counts as held.
    static void IgnoreKeys(bool ignored);
    static std::string Clipboard();
    static void SetClipboard(const std::string& text);

    // ---- the screen

    static Vec2 Size();        // whole art pixels
    static Insets SafeArea();  // what notches and rounded corners cover
    static int Scale();        // pixels drawn for each art pixel
    static bool IsHeadless();
    static void Resize(int width, int height);     // the window, in real pixels
    static void SetIcon(std::string_view sprite);  // of the window, where the desktop lists what runs

    static int RefreshRate();  // of the display, 0 if unknown
    static void SetVerticalSync(bool on);
    static void SetFrameRate(int framesPerSecond);  // 0: as fast as the display goes

    // Writes the next finished frame as a PNG; false if that failed.
    static Completion<bool> TakeShot(std::string file);

    // ---- what happens to the program

    constinit static inline Event<> OnPause;  // the last moment to send or save something
    constinit static inline Event<> OnResume;
    constinit static inline Event<bool> OnFocus;
    constinit static inline Event<> OnResize;  // the size or the safe area is another

    static void KeepAwake(bool awake);

    // ---- what the system says

    static std::string Id();  // the same in every run on this device
    static std::string Model();
    static std::string System();
    static std::string DataFolder();  // where the system wants an app to keep what it saves; empty: nowhere
    static std::string AppIdentifier();
    static std::string AppVersion();
    // Opens a web or store page outside the game; any other kind of address is refused.
    static bool OpenAddress(const std::string& address);

private:
    struct Work;
    std::unique_ptr<Work> _work;
    static inline Device* _current = nullptr;
};
