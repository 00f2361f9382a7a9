#pragma once
// Joins the game's room while the login form still stands, so that the player's data comes in behind the loading
// screen. The scene "Game" then takes the room over instead of joining again.

#include <memory>
#include <string>
#include <utility>

#include "engine/Event.h"
#include "engine/PerLogin.h"
#include "engine/Task.h"

class Room;
class Value;

// One attempt.
struct Preload {
    std::shared_ptr<Room> room;
    bool isPreloaded = false;
    double lastStep = 0;
    std::shared_ptr<TaskRun> joining, watching;
};

class DataPreloader {
public:
    static constexpr double LongestStep = 30;  // seconds without any progress

    // Calls back with one of the two, unless another attempt or Clear comes first.
    static void Connect(const std::string& accessToken);
    static constinit inline Event<> OnPreloadComplete;
    static constinit inline Event<const std::string&> OnPreloadFailed;

    // The joined room, and whether all data has come. Whoever takes it over holds it, then clears it here: a room that
    // nobody holds is left.
    static const std::shared_ptr<Room>& CachedRoom() { return _preload->room; }
    static bool IsPreloaded() { return _preload->isPreloaded; }
    static void Clear();

    // ---- used nowhere else

    static constinit inline Event<const std::string&, float> OnPreloadStep;  // a key of the texts, from 0 to 1

    // "step" and "progress" of a message; an empty step when it has none.
    static std::pair<std::string, float> ParseProgress(const Value& raw);

private:
    static Task<> Join(std::string accessToken);
    static Task<> WatchSteps();
    static void TakeIn(std::shared_ptr<Room> room);
    static bool IsRoomLoading() { return _preload->room && !_preload->isPreloaded; }
    static void Step(const std::string& key, float progress);
    static void Fail(const std::string& message);

    static void HandleProgress(const Value& raw);
    static void HandleLoadComplete();

    static inline PerRun<Preload> _preload;
};
