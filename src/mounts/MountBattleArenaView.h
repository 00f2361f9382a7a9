#pragma once
// Replays the arena's fights, which the server has computed, in both pits. It stands on the arena's map and works while
// that is shown.

#include "engine/Node.h"
#include "mounts/MountBattleActor.h"
#include "mounts/MountBattleReplay.h"
#include "protocol/MountBattleArena.h"

class MountBattleArenaView : public Component {
public:
    // What goes on in a pit.
    struct PitRuntime {
        std::string_view key;
        MountBattlePit data;
        Ref<MountBattleActor> a, b;  // none: nobody fights
        double startLocal = 0;       // real time at which the fight begins
        MountBattleReplay::Progress progress;
        double lastBiteSound = -1;

        bool HasFight() const { return a && b && data.IsFight(); }
        float ElapsedMs() const;  // below 0 before the fight
    };
    static const PitRuntime* Find(std::string_view pitKey);  // null away from the arena
    static bool IsMyMountOnPit(std::string_view pitKey);
    static std::string Label(const MountBattleFighter& fighter);

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void ReadMyEntry();
    void Rebuild();
    void Begin(PitRuntime& pit, const MountBattlePit& fight);
    static void End(PitRuntime& pit);
    static void Tick(PitRuntime& pit);
    static void ApplyHit(PitRuntime& pit, const MountBattleReplay::Hit& hit);
    static void ShowResult(PitRuntime& pit);

    std::array<PitRuntime, 2> _pits{{{MountBattleArena::VIEW_WEST}, {MountBattleArena::VIEW_EAST}}};
    std::string _myEntry;  // of the player's own mount; empty: none is registered
    static inline Ref<MountBattleArenaView> _active;
};
