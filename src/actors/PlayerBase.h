#pragma once
// The base of every figure: the local player, other players, monsters, pets, NPCs and the figures in panels. It keeps
// the server's record of the unit, moves its pictures, dresses and mounts it, and shows name and health over its head.
//
//     class TestNpcController : public PlayerBase {
//     public:
//         TestNpcController() : PlayerBase(UnitTemplate::Person("fair_brown")) {}
//     };
//
// A unit is a node with these children: "UnitRoot" (the figure), "Mount" while it rides, "Overhead". It faces left;
// turned to the right its whole node is mirrored, except for what hangs over its head.

#include <optional>

#include "actors/Constant.h"
#include "actors/MountRegistry.h"
#include "actors/Overhead.h"
#include "actors/Strikeable.h"
#include "engine/Contacts.h"
#include "engine/Figure.h"
#include "protocol/Players.h"

class PlayerHitboxDetector;
class VfxAura;
class VfxMountAnim;
struct PlayerItem;
struct PlayerMount;

enum class PlayerAnimation : uint8_t { None, Idle, Move, Attack, Damaged, Death };

// What a unit is built from.
struct UnitTemplate {
    static UnitTemplate Person(std::string_view look = "fair_brown");

    FigureKind figure;
    std::string tag = Constant::TAG_PLAYER;
    std::string shadow = "shadow/24";  // empty: none
    Hitbox body{{}, {}};               // in which it meets others; of no size: it meets nobody
    float overheadHeight = 1.85f;      // 0: nothing hangs over it
    bool isSorted = true;              // stands among the things of the world
};

// What the server told of a unit's health. Unset and 0: as before.
struct ToldHealth {
    std::optional<float> health;
    float maxHealth = 0;
};

// A set of equipment pictures that is worn: "helmet" at stage 3.
struct EquippedItemData {
    std::string textureName;
    int evolved = 0;
};

class PlayerBase : public Strikeable {
public:
    explicit PlayerBase(UnitTemplate from) : _template(std::move(from)) {}

    // ---- who it is

    // The server's record, null while there is none. Here it is the unit's own; a player's may be kept by the session.
    virtual PlayerObject* PlayerData() { return _record ? &*_record : nullptr; }

    bool IsDead() const override { return _isDead; }

    // Shows what the record has come to say of a player: names, plates, aura, fire and the speed of swings. His health
    // and his place are not its business.
    void RefreshAll();

    // ---- how it moves

    // Looks right for more than 0, left for less; at 0 it stays as it is.
    void Face(float directionX);

    // Idle and Move go on when they are playing already, at the new speed. Attack, Damaged and Death begin anew with
    // every call. The dead only die.
    void SetAnimation(PlayerAnimation animation, float animationSpeed = 1);
    void TriggerIdleAnimation();  // for the revived
    PlayerAnimation CurrentAnimation() const { return _currentAnimation; }

    Figure& UnitRoot() const { return *_unitRoot; }  // its own figure, on foot or in the saddle
    void SetOpacity(float opacity);                  // of the figure and its mount
    void ShowHit() override;                         // a short flash and a spark
    void ShowHealed();                               // lights rise round it

    // ---- what it wears

    // Shows the pictures "ItemTexture/<name>/<name>_<evolved>". Those that are not packaged change nothing.
    void SetSpriteFromTexture(const std::string& textureName, int evolved);
    void RemoveEquippedSprites(const std::string& textureName, int evolved = 0);
    void SetLook(std::string_view look);  // another skin and hair below the same equipment
    // Everything that a player owns: wears what is equipped of it, and nothing else.
    void WearItems(const std::vector<PlayerItem>& items);
    void RefreshAura();  // as the record has it, like all that is refreshed

    // ---- what it rides

    virtual void HandlePlayerEquipMount(const std::string& type, int evolved) { SpawnMount(type, evolved); }
    virtual void HandlePlayerUnEquipMount();
    bool IsMounted() const { return bool(_mount); }
    // Rides the last one that is equipped, or none.
    void RideMounts(const std::vector<PlayerMount>& mounts);
    void RefreshVfxAnim();                // the fire that goes with the mount
    void VfxAnimHit(const Node& target);  // it flares up there: the unit has struck
    bool HasVfxAnim() const { return bool(_vfxAnim); }
    // The box on foot, also of one who rides. None when the unit has no box.
    std::optional<Hitbox> TryGetFootprint() const;

    // ---- what hangs over it

    Overhead* GetOverhead() const { return _overhead.Get(); }
    void SetNameTagText(std::string_view text);
    void RefreshClanNameTag();
    void RefreshNametag();
    void RefreshWorldHealthBar();
    Vec2 PopupAnchor() const;

    // ---- health and blows

    virtual void UpdateHealth(const ToldHealth& told);  // every change of it leads here
    void TakenDamage(float damage);
    void TakeBlow(const PlayerTakenDamageMessage& blow);
    void HealSelf(float amount);
    virtual void OnHealthDepleted();
    virtual void UpdateAttackSpeed(float attackSpeed);

    // What touches its hitbox, if it has one; see PlayerHitboxDetector.
    virtual void OnHitboxEnter(Collider&) {}
    virtual void OnHitboxStay(Collider&) {}
    virtual void OnHitboxExit(Collider*) {}  // null: the other one is gone

    void OnCreate() override;

    // ---- used nowhere else

    const std::vector<EquippedItemData>& EquippedSprites() const { return _equippedItems; }

protected:
    // On foot the figure itself, mounted the mount: what body animations are played on.
    Figure& CharacterAnimator() const { return _mount ? *_mount : *_unitRoot; }

    void SetAttackCycle(float seconds);

    std::optional<PlayerObject> _record;
    Ref<Collider> _boxCollider;
    Ref<PlayerHitboxDetector> _playerHitboxDetector;
    bool _isDead = false;
    PlayerAnimation _currentAnimation = PlayerAnimation::None;

    float _resetAttack = 1;      // seconds from one swing to the next
    float _attackSpeed = 1;      // of the swing's picture
    float _atkHitDelay = 0.85f;  // seconds from a swing's start to its blow

private:
    bool IsRiding(std::string_view type, int evolved) const;
    void SpawnMount(const std::string& type, int evolved);
    void SetBodyBox(const Hitbox& box);
    void PlayClip(PlayerAnimation animation, float speed);
    void Dress();

    const UnitTemplate _template;
    Ref<Figure> _unitRoot, _mount;
    const MountDefinition* _mountDefinition = nullptr;
    Ref<Overhead> _overhead;
    Ref<VfxAura> _aura;
    Ref<VfxMountAnim> _vfxAnim;
    std::vector<EquippedItemData> _equippedItems;
};
