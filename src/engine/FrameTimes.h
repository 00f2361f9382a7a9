#pragma once
// Where the time of the frames goes: `game --times` prints how long the start took and, at the end, the longest frames
// with what happened in them.
//
// A frame is told part by part, in the order of App::Frame. Showing the picture is no part of it: that waits for the
// display, or draws in software.

#include <string_view>

class FrameTimes {
public:
    static void Begin();  // from here on; what comes before the first picture is the start

    // What went on since the last part belongs to this one. The name must outlive the program's end: a literal.
    static void EndPart(const char* name);
    static void EndShowing();
    static void EndFrame();
    // What the player does next. A long frame is told with the last such note.
    static void Note(std::string_view what);

    static void Print();

private:
    static inline bool _on = false;
};
