#pragma once
// A fight of the mount arena as plain functions of the time since its start. The server has computed it to its end
// before it begins, so it runs alike at any frame rate, and whoever comes late sees it as it stands.

#include <array>
#include <string>
#include <vector>

#include "protocol/Arena.h"

namespace MountBattleReplay {

// A blow older than this when its turn comes has no number and no sound.
constexpr float LIVE_WINDOW_MS = 600;

// Where a walk has led.
struct Step {
    Vec2 at;
    Vec2 heading;
    bool isMoving = false;
};
Step PointOnPath(const std::vector<Vec2>& path, float distance);

struct Hit {
    bool byB = false;  // b strikes a
    float damage = 0;
    bool isCritical = false;
    float reflected = 0, healed = 0;  // to the one who strikes
    float healthA = 0, healthB = 0;   // after it
    bool isLive = false;
};

// How much of a fight has been shown.
struct Progress {
    size_t nextEvent = 0;
    std::array<size_t, 2> nextSwing{};  // of a and b: the first event whose swing is still to come
    bool isFinished = false;
};

// What has to be shown since the last time.
struct News {
    std::array<bool, 2> swings{};  // a and b begin a blow
    std::vector<Hit> hits;
};
News Advance(const MountBattlePit& pit, float elapsedMs, Progress& progress);

// A fight's clock runs down from here, however long the fight lasts.
constexpr float MAX_FIGHT_MS = 60000;
std::string Mmss(double ms);  // "1:05", begun seconds in full

}  // namespace MountBattleReplay
