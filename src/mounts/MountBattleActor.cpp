/*
 * Shows one arena mount with its name, health bar and badge, and plays its animations. Create puts
 * it on a node of its own; after that the caller sets its loop, blows and health. A blow
 * interrupts the loop until its time is up, when OnFrame brings back whichever loop was set last.
 */
#include "mounts/MountBattleActor.h"

#include "engine/Clock.h"
#include "engine/Palette.h"
#include "engine/Text.h"

// Of the mount's own tier, else of the youngest. Of a kind that this game does not know there is only a name and a bar.
static const MountDefinition* DefinitionOf(const MountBattleFighter& fighter) {
    const MountDefinition* mount = MountRegistry::GetDefinition(fighter.type, fighter.tier);
    return mount ? mount : MountRegistry::GetDefinition(fighter.type, 0);
}

static UnitTemplate WithoutRider(const MountDefinition* mount) {
    return {.figure = mount ? mount->figure : FigureKind(), .shadow = mount ? "shadow/48" : ""};
}

// Looks the definition up once and passes it on, as both the base and the walking speed need it.
MountBattleActor::MountBattleActor(const MountBattleFighter& fighter) : MountBattleActor(DefinitionOf(fighter)) {}
MountBattleActor::MountBattleActor(const MountDefinition* mount)
    : PlayerBase(WithoutRider(mount)), _moveAnimSpeed(mount ? mount->moveAnimSpeedMultiplier : 1) {}

MountBattleActor& MountBattleActor::Create(Node& parent, std::string name, const MountBattleFighter& fighter,
                                           Vec2 position, std::string_view label) {
    Node& place = parent.AddChild(std::move(name));
    place.SetPosition(position);
    MountBattleActor& actor = place.Add<MountBattleActor>(fighter);
    actor.SetNameTagText(label);
    actor.SetHp(fighter.maxHp, fighter.maxHp);
    return actor;
}

void MountBattleActor::OnCreate() {
    PlayerBase::OnCreate();
    constexpr float Gap = 0.4f;        // from its back to the middle of what hangs over it, in world units
    constexpr float WidestName = 272;  // two that fight stand side by side
    const Rect body = UnitRoot().VisibleBounds();
    // If Bottom() lies 1.5 above the node, the overhead hangs at 1.5 + 0.4 = 1.9. A figure with
    // nothing visible keeps the height it had.
    if (body.height > 0) GetOverhead()->SetHeight(body.Bottom() - node.Position().y + Gap);
    GetOverhead()->StandOut(WidestName);
    _badge = GetOverhead()->Names().Text(
        {.colour = Palette::LightGold, .bold = true, .align = Align::Centre, .wraps = false, .outline = Palette::Ink});
    // First among the names, so that it stands above the mount's own.
    _badge->node.SetSiblingIndex(0);
    _badge->Hide();
    SetAnimation(PlayerAnimation::Idle);
}

// A maximum below 1 is raised to 1, so 0 of 0 is shown as 0 of 1.
void MountBattleActor::SetHp(float hp, float maxHp) { GetOverhead()->SetHealth(hp, std::max(maxHp, 1.0f)); }

void MountBattleActor::FaceTowards(float worldX) {
    constexpr float Beside = 0.01f;
    const float way = worldX - node.Position().x;
    // With both at nearly the same x there is no side to turn to, and the mount keeps its
    // direction.
    if (std::abs(way) > Beside) Face(way);
}

void MountBattleActor::SetLoop(PlayerAnimation loop) {
    _loop = loop;
    // May be called every frame: a running loop is not restarted, and during a blow the new loop
    // is only remembered. It does replace a death, so it must not follow PlayDeath.
    if (CurrentAnimation() != PlayerAnimation::Attack && CurrentAnimation() != loop) PlayLoop();
}

void MountBattleActor::PlayLoop() { SetAnimation(_loop, _loop == PlayerAnimation::Move ? _moveAnimSpeed : 1); }

void MountBattleActor::PlaySwing(float cycleSeconds) {
    constexpr float Shortest = 0.1f, SWING_GRACE = 0.2f;
    cycleSeconds = std::max(cycleSeconds, Shortest);
    SetAnimation(PlayerAnimation::Attack,
                 Constant::AttackAnimationSpeed(cycleSeconds, UnitRoot().ClipLength("attack")));
    // A cycle of 1.5 s holds the attack for 1.7 s. The grace lets the next blow arrive before the
    // mount falls back into its loop for a moment.
    _swingUntil = Clock::Time() + cycleSeconds + SWING_GRACE;
}

void MountBattleActor::PlayDeath() {
    _isDead = true;
    SetAnimation(PlayerAnimation::Death);
}

void MountBattleActor::ShowBadge(std::string_view text) {
    _badge->Set(Literal(text));
    _badge->Show(!text.empty());
}

void MountBattleActor::OnFrame() {
    // Only an attack runs out; a death stays as it is.
    if (CurrentAnimation() == PlayerAnimation::Attack && Clock::Time() >= _swingUntil) PlayLoop();
}
