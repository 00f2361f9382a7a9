#pragma once
// One pet on the map, of a clan or wild. How it is, where it goes and whom it fights, the server says.

#include "monsters/ClanPetKind.h"
#include "monsters/Creature.h"
#include "protocol/ClanPets.h"

class Box;
class Image;

class ClanPetController : public Creature {
public:
    explicit ClanPetController(const ClanPetKind& kind) : Creature(kind), _kind(kind) {}

    void Initialize(const ClanPetData& data);
    void ApplyUpdate(const ClanPetData& data);  // of the same pet

    // As the server last told of all of it. Its health now is in PlayerData().
    const ClanPetData& Data() const { return _data; }
    const std::string& Name() const { return _record->username; }
    const Sprite* PortraitSprite() const { return _kind.icon; }

    bool IsSameClanAsLocal() const;
    bool IsDowned() const;  // lies in its territory and waits to be revived

    // A pet may be on another map than the player. Then it stands in the view of that one, far away.
    Vec2 ToWorld(Vec2 onItsMap) const;
    Vec2 MapPosition() const;

    // ---- as the server says

    void UpdateHealth(const ToldHealth& told) override;
    void RefreshHealthBarColor();  // whose it is, and how it is minded
    void Die();
    // A wild one is on players' ropes, or free again. Meanwhile it may want to eat, food of this tier.
    void SetBeingCaptured(bool isBeingCaptured, bool isHungry = false, int food = -1);

    // ---- the local player and it

    bool CannotAttackPvP() override;
    void RequestTakeDamage(bool isPartialContact) override;

    void OnCreate() override;

    // ---- used nowhere else

    // Carried, and follows, or on players' ropes: it fights nobody, and nobody fights it.
    bool IsPeaceful() const;

private:
    void ShowName();
    void ShowState();
    void ShowFood();
    void Stand() override;

    const ClanPetKind& _kind;
    ClanPetData _data;
    bool _isBeingCaptured = false;

    Ref<Box> _hungry;  // over its name, like the next ones
    Ref<Image> _food, _downed, _overflow, _buildWaiting;
};
