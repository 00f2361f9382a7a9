#pragma once
// The program as a whole: opens everything in the right order, turns the frames, closes it all again.
//
// A frame: input and inbox, pointer, steps, OnFrame, waits that are due, OnLateFrame, layout, picture, memory.
// Scenes change between frames. Tests own an App without a window and turn its clock by hand.

#include <memory>

#include "engine/Device.h"
#include "engine/Loop.h"

class App {
public:
    struct Options {
        Device::Options device;
        std::string dataFolder;  // where settings stay between runs; empty: nowhere
        bool silent = false;     // no sound device
    };

    App();  // without a window, for tests: held clocks, no pictures, nothing kept on disk
    explicit App(const Options& options);
    ~App();
    App(const App&) = delete;

    bool Frame();  // false once the player closed the window or Quit was called
    int Run();     // frames to the end; the program's status

    // For tests: time passes, then a frame.
    void Turn(double seconds = 1.0 / 60);
    void TurnFor(double seconds);

    static void Quit(int status = 0);

    // A key that no field took: Back and Escape close what is open.
    constinit static inline Event<const KeySample&> OnKey;

private:
    static void FitScreen();
    void DeliverInput();
    void Draw();

    std::unique_ptr<Device> _device;
    std::unique_ptr<Loop> _loop;
    bool _isFirstOfScene = false;  // the next picture must be whole, however long that takes
    static inline std::optional<int> _status;
};
