/*
 * Replays the arena's fights in the world, pit by pit, from the snapshots in MountBattleState.
 * Rebuild compares each pit with the newest snapshot and begins, updates or ends its fight.
 * OnFrame then derives positions and blows from the time since the fight's start, so a viewer who
 * comes late sees the same state as the others. The static queries answer for the view that is
 * enabled, held in _active.
 */
#include "mounts/MountBattleArenaView.h"

#include "actors/DamagePopupSpawner.h"
#include "engine/Clock.h"
#include "items/InventoryController.h"
#include "mounts/MountBattleCamera.h"
#include "protocol/NetworkEvents.h"
#include "session/MountArenaState.h"
#include "session/NetworkSender.h"
#include "session/ServerClock.h"
#include "ui/L10n.h"
#include "ui/SoundManager.h"
#include "world/MapConfig.h"

// Negative until the fight starts: three seconds before, it is -3000. The difference is taken in
// double, and only the small result becomes a float.
float MountBattleArenaView::PitRuntime::ElapsedMs() const { return float((Clock::RealTime() - startLocal) * 1000); }

// ---- for those who show more of it

const MountBattleArenaView::PitRuntime* MountBattleArenaView::Find(std::string_view pitKey) {
    if (!_active) return nullptr;
    const auto found = std::ranges::find(_active->_pits, pitKey, &PitRuntime::key);
    return found == _active->_pits.end() ? nullptr : &*found;
}

bool MountBattleArenaView::IsMyMountOnPit(std::string_view pitKey) {
    const MountBattleSnapshot* snapshot = MountBattleState::Current();
    const MountBattlePit* pit = _active && snapshot ? snapshot->Pit(pitKey) : nullptr;
    if (!pit || !pit->IsFight()) return false;
    const std::string& mine = _active->_myEntry;
    // Without an entry of the player's own, an empty id must not match a fighter whose id is
    // empty.
    return !mine.empty() && (mine == pit->a.entryId || mine == pit->b.entryId);
}

std::string MountBattleArenaView::Label(const MountBattleFighter& fighter) {
    const MountBattleSnapshot* snapshot = MountBattleState::Current();
    return MountBattleState::OwnerMountLabel(snapshot ? snapshot->home : "", fighter.tenant, fighter.owner,
                                             fighter.type);
}

// ---- who fights

void MountBattleArenaView::OnEnable() {
    _active = this;
    Listen(MountBattleState::OnChanged, &MountBattleArenaView::Rebuild);
    Listen(InventoryController::OnInventoryChanged, &MountBattleArenaView::ReadMyEntry);
    // Whatever was said during a cut is lost.
    Listen(NetworkEvents::OnRoomReconnected, [] { NetworkSender::RequestMountBattleState(); });
    ReadMyEntry();
    // Shows what is already known at once; the answer to the request below comes later through
    // OnChanged.
    Rebuild();
    NetworkSender::RequestMountBattleState();
}

void MountBattleArenaView::OnDisable() {
    std::ranges::for_each(_pits, End);
    // Another view may have been enabled before this one was disabled, and its claim must stand.
    if (_active == this) _active = nullptr;
}

void MountBattleArenaView::ReadMyEntry() { _myEntry = InventoryController::MyEntryId(); }

// A pit that the server does not mention stays as it is.
void MountBattleArenaView::Rebuild() {
    const MountBattleSnapshot* snapshot = MountBattleState::Current();
    for (PitRuntime& pit : _pits) {
        const MountBattlePit* now = snapshot ? snapshot->Pit(pit.key) : nullptr;
        // Three cases: a fight begins or goes on, a pit named without a fight is cleared, and
        // without a snapshot all pits are cleared.
        if (now && now->IsFight())
            Begin(pit, *now);
        else if (now || !snapshot)
            End(pit);
    }
    OnFrame();  // nobody is seen where he no longer is
}

// The same fight goes on, by what is known of the server's clock now.
void MountBattleArenaView::Begin(PitRuntime& pit, const MountBattlePit& fight) {
    const bool goesOn = pit.HasFight() && pit.data.fightId == fight.fightId;
    if (!goesOn) End(pit);
    // For a fight that goes on, the data is replaced but the progress is kept, so blows already
    // shown are not played again.
    pit.data = fight;
    // Turns the server's start into local time. With startAt at 10,000 and the server at 4,000 ms,
    // it lies 6 s ahead; for a fight that began 2.5 s ago, it lies 2.5 s back.
    pit.startLocal = Clock::RealTime() + (double(fight.startAt) - double(ServerNowMs())) / 1000;
    if (goesOn) return;

    const auto enter = [&](const MountBattleFighter& fighter, const std::vector<Vec2>& path, bool isA) {
        const Vec2 start = path.empty() ? MapRegistry::GetArena().StartOf(pit.key, isA) : path.front();
        const std::string name = "Mount_" + std::string(pit.key) + (isA ? "_A" : "_B");
        return Ref(MountBattleActor::Create(node, name, fighter, start, Label(fighter)));
    };
    pit.a = enter(fight.a, fight.pathA, true);
    pit.b = enter(fight.b, fight.pathB, false);
    // Only now do both stand in their places, so neither could be turned towards the other before.
    pit.a->FaceTowards(pit.b->node.Position().x);
    pit.b->FaceTowards(pit.a->node.Position().x);
}

// Also called for pits that have no fight, hence the test of each actor. Clearing the progress
// lets the next fight start from its first blow.
void MountBattleArenaView::End(PitRuntime& pit) {
    for (const auto& actor : {pit.a, pit.b})
        if (actor) Destroy(actor->node);
    pit.data = {};
    pit.progress = {};
}

// ---- how they fight

void MountBattleArenaView::OnFrame() {
    // Before the start the mounts just stand there. A finished fight is not ticked again, so
    // ShowResult runs once and its animations are not overwritten by Walk.
    for (PitRuntime& pit : _pits)
        if (pit.HasFight() && pit.ElapsedMs() >= 0 && !pit.progress.isFinished) Tick(pit);
}

// Along its path, then it stands and looks at the other one.
static void Walk(MountBattleActor& actor, const std::vector<Vec2>& path, float speed, float elapsedMs,
                 const MountBattleActor& foe) {
    constexpr float Sideways = 0.05f;
    // The place follows from the whole time, not from the last frame: at speed 2 after 1500 ms it
    // is 3 units along the path. A corrected start time thus moves the mount to the right spot.
    const auto step = MountBattleReplay::PointOnPath(path, speed * elapsedMs / 1000);
    if (!path.empty()) actor.node.SetPosition(step.at);
    actor.SetLoop(step.isMoving ? PlayerAnimation::Move : PlayerAnimation::Idle);
    if (!step.isMoving)
        actor.FaceTowards(foe.node.Position().x);
    else if (std::abs(step.heading.x - step.at.x) > Sideways)
        actor.FaceTowards(step.heading.x);
}

void MountBattleArenaView::Tick(PitRuntime& pit) {
    const float elapsedMs = pit.ElapsedMs();
    const MountBattlePit& fight = pit.data;
    Walk(*pit.a, fight.pathA, fight.a.speed, elapsedMs, *pit.b);
    Walk(*pit.b, fight.pathB, fight.b.speed, elapsedMs, *pit.a);
    // Advance moves pit.progress on and returns only what has happened since the last call, so
    // each swing and hit is handled once.
    const MountBattleReplay::News news = MountBattleReplay::Advance(fight, elapsedMs, pit.progress);
    if (news.swings[0]) pit.a->PlaySwing(fight.a.cycleMs / 1000);
    if (news.swings[1]) pit.b->PlaySwing(fight.b.cycleMs / 1000);
    for (const MountBattleReplay::Hit& hit : news.hits) ApplyHit(pit, hit);
    if (pit.progress.isFinished) ShowResult(pit);
}

static void PlayBite(double& last) {
    constexpr double BITE_SOUND_GAP = 0.18;
    // `last` belongs to the pit, so quick blows there share one sound within 0.18 s.
    if (Clock::RealTime() - last < BITE_SOUND_GAP) return;
    last = Clock::RealTime();
    SoundManager::PlayRandomSound({"combat1", "combat2", "combat3", "combat4"}, SoundManager::LoudSfxScale);
}

void MountBattleArenaView::ApplyHit(PitRuntime& pit, const MountBattleReplay::Hit& hit) {
    // The bars follow every hit, but one that is not live stops here, without sound or numbers.
    pit.a->SetHp(hit.healthA, pit.data.a.maxHp);
    pit.b->SetHp(hit.healthB, pit.data.b.maxHp);
    if (!hit.isLive) return;
    if (MountBattleCamera::ActiveView() == pit.key) PlayBite(pit.lastBiteSound);
    MountBattleActor &attacker = hit.byB ? *pit.b : *pit.a, &defender = hit.byB ? *pit.a : *pit.b;
    DamagePopupSpawner::ShowDamage(&defender, hit.damage, hit.isCritical);
    // Reflected damage and healing both appear over the attacker. Amounts below 1, such as 0.4,
    // are left out.
    if (hit.reflected >= 1) DamagePopupSpawner::ShowReflect(&attacker, hit.reflected);
    if (hit.healed >= 1) DamagePopupSpawner::ShowLifesteal(&attacker, hit.healed);
}

void MountBattleArenaView::ShowResult(PitRuntime& pit) {
    const bool aWins = pit.data.winner == 0;
    MountBattleActor &winner = aWins ? *pit.a : *pit.b, &loser = aWins ? *pit.b : *pit.a;
    // Has to come before PlayDeath, because SetLoop would replace the death with standing. A loser
    // who was not knocked out stays on its feet.
    for (MountBattleActor* fighter : {&winner, &loser}) fighter->SetLoop(PlayerAnimation::Idle);
    if (pit.data.ko) loser.PlayDeath();
    winner.ShowBadge(L10n::Get("mb.result.win"));
}
