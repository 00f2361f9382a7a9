/*
 * Builds a unit's node from its template and keeps figure, mount, overhead and colliders in step
 * as clothes, mount, health and animation change. OnCreate has to run before the rest, since most
 * methods use the figure it makes; overhead, collider, aura and mount are optional and are tested
 * first. What is shown comes from PlayerData(), which may be null, and animations pass through
 * PlayClip, which remembers the current one so that a changed mount can take it up. Health changes
 * meet in UpdateHealth, which sets off OnHealthDepleted once; from then on SetAnimation accepts
 * only Death.
 */
#include "actors/PlayerBase.h"

#include "actors/FigureKinds.h"
#include "actors/PlayerHitboxDetector.h"
#include "actors/Saddle.h"
#include "actors/SickleTrail.h"
#include "effects/VfxAura.h"
#include "effects/VfxMountAnim.h"
#include "engine/Assets.h"
#include "engine/Tween.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"
#include "ui/YSorter.h"
#include "world/OneShotEffect.h"

namespace {

// Places in the unit's own order of drawing.
constexpr int MountOrder = 0, FigureOrder = 1;

// The offset is half the height, so the box stands on the node's position instead of being centred
// on it.
constexpr Hitbox PersonBody{{0.6f, 0.5f}, {0, 0.25f}};

// Leans on the order of PlayerAnimation: whatever is listed from Attack on restarts, whatever
// comes before it carries on. A new value has to be put on the right side of Attack.
bool BeginsAnew(PlayerAnimation animation) { return animation >= PlayerAnimation::Attack; }

// Animations by their clips, on the unit's own feet and in the saddle.
std::string_view ClipOf(PlayerAnimation animation) {
    // Indexed by the enum's value, so the order must match PlayerAnimation. "idle" stands twice
    // because None, the state before anything was played, shows the same clip as Idle.
    constexpr std::string_view Clips[] = {"idle", "idle", "move", "attack", "damaged", "death"};
    return Clips[size_t(animation)];
}
// A rider sits still while the mount does the moving, so Idle, Move and Damaged all become "ride".
std::string_view RidersClipOf(PlayerAnimation animation) {
    if (animation == PlayerAnimation::Death) return "death";
    return animation == PlayerAnimation::Attack ? "ride_attack" : "ride";
}

}  // namespace

UnitTemplate UnitTemplate::Person(std::string_view look) {
    UnitTemplate person;
    person.figure = FigureKinds::Person(look);
    // The template's default body has no size; without this line OnCreate would make no collider
    // and the person would meet nobody.
    person.body = PersonBody;
    return person;
}

void PlayerBase::OnCreate() {
    // Collision code such as TargetOf in PlayerAttack.cpp tells units apart by this tag.
    node.tag = _template.tag;
    _unitRoot = node.AddChild("UnitRoot").Add<Figure>();
    _unitRoot->order = FigureOrder;
    _unitRoot->SetKind(_template.figure);
    _unitRoot->shadow = Sprites::Find(_template.shadow);
    if (_unitRoot->HasPart("R_Weapon")) _unitRoot->node.Add<SickleTrail>(*_unitRoot);

    // A body without size leaves _boxCollider null. That is why mounting checks it before
    // SetBodyBox and TryGetFootprint may return nothing.
    if (_template.body.size.LengthSquared() > 0) {
        _boxCollider = node.Add<Collider>();
        _boxCollider->size = _template.body.size;
        _boxCollider->offset = _template.body.offset;
    }
    if (_template.overheadHeight > 0) {
        _overhead = node.AddChild("Overhead").Add<Overhead>();
        _overhead->SetHeight(_template.overheadHeight);
    }
    if (_template.isSorted) node.Add<YSorter>();
}

// Call it only once there is a record: unlike the single refreshes, it dereferences PlayerData()
// without a test.
void PlayerBase::RefreshAll() {
    const PlayerObject& data = *PlayerData();
    SetNameTagText(data.DisplayNameOrUsername());
    RefreshClanNameTag();
    RefreshNametag();
    RefreshAura();
    RefreshVfxAnim();
    UpdateAttackSpeed(data.atkSpeed);
}

// ---- how it moves

void PlayerBase::Face(float directionX) {
    if (directionX != 0) node.SetMirrored(directionX > 0);
}

void PlayerBase::SetAnimation(PlayerAnimation animation, float animationSpeed) {
    if (_isDead && animation != PlayerAnimation::Death) return;
    // Only the walk is scaled to the mount's stride; an attack keeps its speed, so that the
    // picture still fits the swing's timing.
    if (animation == PlayerAnimation::Move && _mount) animationSpeed *= _mountDefinition->moveAnimSpeedMultiplier;
    PlayClip(animation, animationSpeed);
}

// Mounted, the body clip goes to the mount and the figure gets the matching saddle clip; on foot
// the figure plays the body clip itself. Aura and nametags vanish with Death and return with the
// next other clip.
void PlayerBase::PlayClip(PlayerAnimation animation, float speed) {
    _currentAnimation = animation;
    CharacterAnimator().Play(ClipOf(animation), speed, BeginsAnew(animation));
    if (_mount) _unitRoot->Play(RidersClipOf(animation), speed, BeginsAnew(animation));

    const bool isAlive = animation != PlayerAnimation::Death;
    if (_aura) _aura->node.SetActive(isAlive);
    if (_overhead) _overhead->ShowNametags(isAlive);
}

// Calls PlayClip directly because SetAnimation would refuse Idle while _isDead is set. It does not
// clear that flag; it does switch on the detector that OnHealthDepleted switched off.
void PlayerBase::TriggerIdleAnimation() {
    if (_playerHitboxDetector) _playerHitboxDetector->SetActive(true);
    PlayClip(PlayerAnimation::Idle, 1);
}

void PlayerBase::SetOpacity(float opacity) {
    _unitRoot->tint = White.WithAlpha(opacity);
    if (_mount) _mount->tint = _unitRoot->tint;
}

void PlayerBase::ShowHit() {
    constexpr float FlashSeconds = 0.16f;
    // References are captured because a mount may be destroyed before the flash ends; the
    // animation tests them at each step. The rider is set only when mounted, since on foot the
    // first figure is already the unit's own.
    const Ref<Figure> figure = CharacterAnimator(), rider = _mount ? _unitRoot : Ref<Figure>();
    Animate(
        *this, FlashSeconds,
        [figure, rider](float way) {
            // Fades from 0.8 to nothing: halfway through, the glow is 0.4.
            const Colour glow = White.WithAlpha(0.8f * (1 - way));
            if (figure) figure->glow = glow;
            if (rider) rider->glow = glow;
        },
        {}, _unitRoot.Get());
    const Rect body = CharacterAnimator().VisibleBounds();
    PlayEffect(*node.Parent(), "hit", body.Centre());
}

void PlayerBase::ShowHealed() { PlayEffect(node, "heal", node.Position()); }

// ---- what it wears

void PlayerBase::SetSpriteFromTexture(const std::string& textureName, int evolved) {
    const auto worn = std::ranges::find(_equippedItems, textureName, &EquippedItemData::textureName);
    const bool isNew = worn == _equippedItems.end();
    if (!isNew && worn->evolved == evolved) return;
    // Other players' equipment is named by servers, so the name is checked before it becomes part of a path.
    if (!Assets::IsPlainName(textureName)) return;
    if (Sprites::AllBelow(FigureKinds::EquipmentSet(textureName, evolved) + "/").empty()) return;

    // A new stage replaces the old one in place, so the set keeps its rank in the list. Rank
    // matters, because Dress lets later entries cover earlier ones.
    if (isNew)
        _equippedItems.push_back({textureName, evolved});
    else
        worn->evolved = evolved;
    Dress();
}

void PlayerBase::RemoveEquippedSprites(const std::string& textureName, int) {
    if (std::erase_if(_equippedItems, [&](auto& item) { return item.textureName == textureName; })) Dress();
}

void PlayerBase::WearItems(const std::vector<PlayerItem>& items) {
    const auto isTakenOff = [&](const EquippedItemData& worn) {
        return std::ranges::none_of(items,
                                    [&](auto& item) { return item.isEquipped && item.itemType == worn.textureName; });
    };
    // Taking off compares names only. With "helmet" worn at stage 2 and owned, equipped, at stage
    // 3, the entry survives here and the loop below raises it to 3.
    if (std::erase_if(_equippedItems, isTakenOff)) Dress();
    for (const PlayerItem& item : items)
        if (item.isEquipped) SetSpriteFromTexture(item.itemType, item.evolved);
}

void PlayerBase::SetLook(std::string_view look) {
    if (_unitRoot->PartSet("Head") == FigureKinds::Person(look).set) return;
    // The clip's name is copied before the kind changes, so that the figure can go on with it
    // afterwards. Dress then puts the equipment back over the new look.
    const std::string clip = _unitRoot->Playing();
    _unitRoot->SetKind(FigureKinds::Person(look));
    _unitRoot->Play(clip);
    Dress();
}

// Each part shows what was put on last, or else the bare figure.
void PlayerBase::Dress() {
    // All parts are bared first; otherwise a part whose item was just removed would go on showing
    // it.
    for (auto& part : _template.figure.parts) _unitRoot->ResetPart(part);
    for (auto& item : _equippedItems)
        FigureKinds::PutOn(*_unitRoot, FigureKinds::EquipmentSet(item.textureName, item.evolved));
}

void PlayerBase::RefreshAura() {
    const PlayerObject* data = PlayerData();
    if (!data || data->aura.empty()) {
        if (_aura) Destroy(_aura->node);
        return;
    }
    // An aura made while the unit lies dead starts inactive, as PlayClip would have left it.
    if (!_aura) _aura = node.AddChild("Aura", _currentAnimation != PlayerAnimation::Death).Add<VfxAura>();
    _aura->SetAura(data->aura);
    _aura->SetMounted(IsMounted());
}

// ---- what it rides

void PlayerBase::SpawnMount(const std::string& type, int evolved) {
    const MountDefinition* definition = MountRegistry::GetHighestDefinition(type, evolved);
    if (!definition) return HandlePlayerUnEquipMount();
    if (_mount) Destroy(_mount->node);

    _mountDefinition = definition;
    Node& mount = node.AddChild("Mount");
    _mount = mount.Add<Figure>();
    _mount->order = MountOrder;
    _mount->SetKind(definition->figure);
    _mount->shadow = Sprites::Find("shadow/48");
    // SetOpacity reaches only the mount present at the time, so a new one takes over the figure's
    // tint.
    _mount->tint = _unitRoot->tint;
    mount.Add<Saddle>(*_mount, *_unitRoot, definition->seat);
    // The mount brings its own shadow; HandlePlayerUnEquipMount gives the figure's back.
    _unitRoot->shadow = nullptr;

    if (const auto sorter = node.Get<YSorter>()) sorter->SetYSortOffset(definition->sortingYOffset);
    if (_overhead) _overhead->SetHeight(definition->healthbarY);
    if (_boxCollider) SetBodyBox(definition->hitbox);
    if (_playerHitboxDetector) _playerHitboxDetector->ApplyHitboxShape(definition->hitbox);
    if (_aura) _aura->SetMounted(true);
    RefreshVfxAnim();
    // Plays the current animation again, at speed 1, so that the new mount starts with it and the
    // figure changes to its saddle clip.
    PlayClip(_currentAnimation, 1);
}

bool PlayerBase::IsRiding(std::string_view type, int evolved) const {
    // Compares definitions, not stages: two stages that resolve to the same definition count as
    // the same mount, and RideMounts then leaves it alone.
    return _mount && _mountDefinition == MountRegistry::GetHighestDefinition(type, evolved);
}

void PlayerBase::RideMounts(const std::vector<PlayerMount>& mounts) {
    // Searches from the back. If the entry found carries no mount data the unit dismounts, even
    // when an earlier one is equipped too.
    const auto last = std::find_if(mounts.rbegin(), mounts.rend(), [](auto& mount) { return mount.isEquipped; });
    if (last == mounts.rend() || !last->mount) return HandlePlayerUnEquipMount();
    if (!IsRiding(last->mount->type, last->evolved)) HandlePlayerEquipMount(last->mount->type, last->evolved);
}

// Undoes SpawnMount piece by piece; whatever is added there for riding needs its counterpart here.
// The fire hangs below the mount's node and goes with it.
void PlayerBase::HandlePlayerUnEquipMount() {
    if (!_mount) return;
    // The PlayClip at the end relies on _mount reading as empty after this, so that the figure
    // gets its body clips again.
    Destroy(_mount->node);
    _mountDefinition = nullptr;
    _unitRoot->offset = {};
    _unitRoot->shadow = Sprites::Find(_template.shadow);

    if (const auto sorter = node.Get<YSorter>()) sorter->ResetYSortOffset();
    if (_overhead) _overhead->SetHeight(_template.overheadHeight);
    if (_boxCollider) SetBodyBox(_template.body);
    if (_playerHitboxDetector) _playerHitboxDetector->RestoreHitboxShape();
    if (_aura) _aura->SetMounted(false);
    PlayClip(_currentAnimation, 1);
}

void PlayerBase::RefreshVfxAnim() {
    const PlayerObject* data = PlayerData();
    const int set = data && _mount ? data->vfxAnim : 0;
    if (_vfxAnim && _vfxAnim->Set() == set) return;
    if (_vfxAnim) Destroy(_vfxAnim->node);
    // On foot the set is 0, and this relies on HasSet(0) being false, since there is no mount to
    // hang the fire on.
    if (VfxMountAnim::HasSet(set)) _vfxAnim = _mount->node.AddChild("VfxAnim").Add<VfxMountAnim>(*_mount, set);
}

void PlayerBase::VfxAnimHit(const Node& target) {
    if (_vfxAnim) _vfxAnim->PlayHit(target);
}

void PlayerBase::SetBodyBox(const Hitbox& box) {
    _boxCollider->size = box.size;
    _boxCollider->offset = box.offset;
}

std::optional<Hitbox> PlayerBase::TryGetFootprint() const {
    // Taken from the template, not from the collider, which has the mount's box while riding.
    return _boxCollider ? std::optional(_template.body) : std::nullopt;
}

// ---- what hangs over it

void PlayerBase::SetNameTagText(std::string_view text) {
    if (_overhead) _overhead->SetName(text);
}

void PlayerBase::RefreshClanNameTag() {
    const PlayerObject* data = PlayerData();
    if (_overhead) _overhead->SetClan(data ? data->clanName : "");
}

void PlayerBase::RefreshNametag() {
    const PlayerObject* data = PlayerData();
    if (!_overhead || !data) return;
    _overhead->SetNametags(data->nametag, data->clanNametag);
    // A refresh can arrive while the unit lies dead; its plates must stay hidden then.
    _overhead->ShowNametags(_currentAnimation != PlayerAnimation::Death);
}

void PlayerBase::RefreshWorldHealthBar() {
    const PlayerObject* data = PlayerData();
    if (_overhead && data) _overhead->SetHealth(data->health, data->maxHealth);
}

Vec2 PlayerBase::PopupAnchor() const {
    constexpr float HeadHeight = 1.6f;
    return _overhead && _overhead->IsWorking() ? _overhead->Top() : node.Position() + Vec2{0, HeadHeight};
}

// ---- health and blows

void PlayerBase::UpdateHealth(const ToldHealth& told) {
    PlayerObject* data = PlayerData();
    if (!data) return;
    if (told.maxHealth > 0) data->maxHealth = told.maxHealth;
    // Health is held at 0 or above but not capped at the maximum. A value above 0 does not revive:
    // _isDead stays set, and it also keeps OnHealthDepleted from running twice.
    data->health = std::max(told.health.value_or(data->health), 0.0f);
    RefreshWorldHealthBar();
    if (data->health <= 0 && !_isDead) OnHealthDepleted();
}

// Nobody lives on with less than 1.
void PlayerBase::TakenDamage(float damage) {
    const PlayerObject* data = PlayerData();
    if (!data || _isDead) return;
    const float left = data->health - damage;
    // With 10 health, a damage of 9 leaves 1 and the unit lives; 9.5 would leave 0.5, which
    // becomes 0 and fells it.
    UpdateHealth({left < 1 ? 0 : left});
}

// One that names no health takes its damage. Nobody falls of that: the server says who does.
void PlayerBase::TakeBlow(const PlayerTakenDamageMessage& blow) {
    const PlayerObject* data = PlayerData();
    if (!data) return;
    // With 10 health and 30 damage, the inner step gives 1. The outer minimum keeps a blow from
    // healing: 0.5 stays 0.5, and the dead stay at 0.
    const float left = std::min(data->health, std::max(data->health - blow.damage, 1.0f));
    UpdateHealth({blow.health.value_or(left), blow.maxHealth});
}

void PlayerBase::HealSelf(float amount) {
    const PlayerObject* data = PlayerData();
    // Capped at the maximum: 90 healed by 20 out of 100 gives 100.
    if (data && !_isDead) UpdateHealth({std::min(data->health + amount, data->maxHealth)});
}

void PlayerBase::OnHealthDepleted() {
    // Plays no death animation itself; it only sets the state that lets nothing but Death through.
    _isDead = true;
    if (PlayerObject* data = PlayerData()) data->health = 0;
    if (_playerHitboxDetector) _playerHitboxDetector->SetActive(false);
}

void PlayerBase::UpdateAttackSpeed(float attackSpeed) { SetAttackCycle(Constant::PlayerAttackCycle(attackSpeed)); }

void PlayerBase::SetAttackCycle(float seconds) {
    // The three values must change together, as the picture's speed and the blow's moment both
    // follow from the cycle. At a hit ratio of 0.85, a cycle of 2 seconds lands its blow after
    // 1.7. Player::TickAttackCycle reads them every time, so a change also affects a swing under
    // way.
    _resetAttack = seconds;
    _attackSpeed = Constant::AttackAnimationSpeed(seconds);
    _atkHitDelay = Constant::ATTACK_HIT_RATIO * seconds;
}
