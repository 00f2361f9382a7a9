#pragma once
// A building of a clan, an "object" to the server, as it stands on the map. It mirrors the server's record: how it
// looks, how healthy it is, whether it has collapsed, what protects it. The local player's blows only ask the server;
// everything else comes from there.
//
// A redraw of its clan's land replaces it. Who wants to speak of it later keeps its id:
//
//     if (ClanObjectBase* building = ClanObjectBase::Find(objectId)) …

#include <map>

#include "actors/Strikeable.h"
#include "land/BuildingKind.h"
#include "protocol/ClanTerritory.h"

class Bar;
class ClanDecayCountdown;
class Element;
class Scenery;
class WorldCanvas;

class ClanObjectBase : public Strikeable {
public:
    explicit ClanObjectBase(const BuildingKind& kind) : _kind(kind) {}

    static ClanObjectBase* Find(const std::string& id);  // null when no such building stands on this map
    static const std::map<std::string, Ref<ClanObjectBase>>& AllObjects() { return _registry; }

    constinit static inline Event<const ClanObjectBase&> OnHealthChanged;  // a blow or a heal

    // ---- what it is, as last told

    const std::string& ObjectId() const { return _data.id; }
    const std::string& ObjectType() const { return _data.type; }
    const std::string& OwnerClanId() const { return _clanId; }
    const ClanObjectData& Data() const { return _data; }  // its health apart
    Vec2 MapPosition() const { return {_data.x, _data.y}; }
    bool IsMainObject() const;
    int Health() const { return _health; }
    int MaxHealth() const { return _maxHealth; }

    bool IsCollapsed() const { return _isCollapsed; }
    bool IsSameClanAsLocal() const;

    const Sprite* CurrentSprite() const;

    // ---- as the server says

    void Init(const ClanObjectData& data, const std::string& clanId, const std::string& clanName);
    void ApplyServerUpdate(const ClanObjectData& data);
    void OnDamaged(float newHealth, float damage, bool isCrit);
    void OnHealed(float newHealth, float heal);
    void OnRestored(float health, float maxHealth);
    void SetCollapsed(bool collapsed, int64_t decayDeadlineMs);
    void ApplySkin(const std::string& skin);
    void ClearJustBuilt() { _data.justBuilt = false; }
    void RefreshHealthBarColor();
    void RefreshRaidShield();
    void RefreshUpkeepDecay();

    // ---- struck by the local player

    bool IsDead() const override { return !IsAttackable(); }
    bool CannotAttackPvP() override { return IsRaidShielded() || IsSameClanAsLocal(); }
    bool IsRooted() const override { return true; }
    void RequestTakeDamage(bool isPartialContact) override;

    void OnCreate() override;
    void OnDestroy() override;

    // ---- used nowhere else

    bool IsAttackable() const { return !_isCollapsed; }
    bool IsRaidShielded() const;

protected:
    const BuildingKind& Kind() const { return _kind; }
    virtual void OnCollapsedChanged(bool /*collapsed*/) {}

private:
    void SetHealth(int health, int maxHealth);
    void RefreshVisualSprite();
    void ShowRepairCountdown();
    void ShowCountdown(int64_t deadlineMs, bool isUpkeep, const char* hintKey);

    const BuildingKind& _kind;
    ClanObjectData _data;
    std::string _clanId, _clanName;
    int _health = 0, _maxHealth = 1;
    bool _isCollapsed = false;
    int64_t _decayDeadlineMs = 0;  // of one that has collapsed

    Ref<Scenery> _visual;
    Ref<WorldCanvas> _above;
    Ref<Bar> _healthBar;
    Ref<Element> _raidShieldIcon;
    Ref<ClanDecayCountdown> _countdown;

    static inline std::map<std::string, Ref<ClanObjectBase>> _registry;  // by id
};
