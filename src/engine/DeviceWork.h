#pragma once
// What Device keeps to itself: Device.cpp has the window and what it shows, DeviceInput.cpp what fingers and keys do.

#include <SDL.h>

#include <chrono>

#include "engine/Device.h"
#include "engine/Painter.h"

struct Device::Work {
    struct Shot {
        std::string file;
        Completion<bool> done;
    };

    static constexpr int Screen = -1;

    Options options;
    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;  // none without a screen or a graphics card
    int target = Screen;               // the page that is drawn on
    SDL_Surface* fitted = nullptr;     // its picture at the screen's size, without a renderer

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
    bool typing = false, keysIgnored = false, closed = false;

    int frameRate = 0;
    std::chrono::steady_clock::time_point nextFrame;

    void OpenWindow();
    void OpenWithoutScreen();
    void RememberSize() const;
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
