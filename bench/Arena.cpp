// Both pits of the mount arena at work, ten blows a second in each, while one of them is watched.

#include <benchmark/benchmark.h>

#include "CrowdedScene.h"
#include "mounts/MountBattleArenaView.h"
#include "mounts/MountBattleBanner.h"
#include "session/MountArenaState.h"

// Builds the state of one pit as the server would tell it, with the pit's name serving both as key
// and as fight id.
static Value FightIn(const char* pit) {
    constexpr int Blows = 2000;
    // One flat list with eight numbers to a blow, 16,000 in all. The first of the eight rises by
    // 100 with each blow, from 0 to 199,900; the second alternates between 0 and 1.
    Value events = Value::List();
    for (int blow = 0; blow < Blows; ++blow)
        for (const int number : {100 * blow, blow % 2, 5, 0, 1, 1, 50, 50}) events.Add(number);
    const Value wolf = Value::Map({{"entryId", "w"}, {"type", "wolf"}, {"maxHp", 100}, {"cycleMs", 200}});
    return Value::Map({{"key", pit},
                       {"phase", "fight"},
                       {"fightId", pit},
                       {"startAt", ServerNowMs()},
                       {"a", wolf},
                       {"b", wolf},
                       {"ev", events},
                       {"endMs", 100 * Blows}});
}

static void BothPitsFight(benchmark::State& state) {
    CrowdedScene scene(0, 0, 0);
    Loop::Root().Find("Game")->Find("Arena")->SetActive(true);
    Value pits = Value::List();
    pits.Add(FightIn("west"));
    pits.Add(FightIn("east"));
    MountBattleState::HandleMountBattleStateRaw(Fields(Value::Map({{"pits", pits}})));
    PanelDirectory::Get<MountBattleBanner>()->Watch("west");
    // Sixty frames go by unmeasured, so that the start of both fights stays out of the result.
    for (int frame = 0; frame < 60; ++frame) scene.Frame();
    for (auto _ : state) scene.Frame();
    // Asked after the last frame, and of the pit that is not watched: without a fight there the
    // figures would mean nothing.
    if (!MountBattleArenaView::Find("east")->HasFight()) state.SkipWithError("nobody fights");
    state.counters["batches"] = scene.Batches();
}
BENCHMARK(BothPitsFight)->Iterations(6000)->Unit(benchmark::kMicrosecond);  // 100 seconds of it
