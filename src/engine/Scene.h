#pragma once
// Scenes: the whole of what is on the screen, one at a time. A scene is prepared (its assets load, a piece a
// frame) while the old one goes on, and is entered between two frames. Nodes under Loop::Kept() survive.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Event.h"

class Node;

class Scenes {
public:
    struct Plan {
        std::string name;
        std::vector<std::function<void()>> loading;  // short pieces of work, one a frame
        std::function<void(Node& root)> build;
    };

    static void Define(Plan plan);
    static const std::string& Current();
    static Node& Root();  // of the current scene

    // Loads, then enters as soon as it can.
    static void Enter(std::string_view name);

    // Loads and waits for Release, however long that takes. Preparing the scene again keeps what is there.
    static void Prepare(std::string_view name);
    static bool IsPrepared(std::string_view name);
    static float Progress();  // of the loading, 0 to 1
    static void Release();    // enters the prepared scene as soon as its loading is done

    static inline constinit Event<const std::string&> OnEntered;  // after everything in it was switched on

    // App calls these between frames and at its end.
    static bool Advance();  // true when another scene has begun
    static void Close();
};
