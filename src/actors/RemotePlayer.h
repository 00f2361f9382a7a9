#pragma once
// The figure of another player: it walks, strikes, dies and dresses as the server tells, all of it a short time later,
// so that a bad line is not seen. GamePlayerManager makes it and tells it what concerns it.

#include <memory>

#include "actors/AttackReplay.h"
#include "actors/MoveTimeline.h"
#include "actors/PlayerBase.h"
#include "protocol/Items.h"
#include "protocol/Mounts.h"

class RemotePlayer : public PlayerBase {
public:
    explicit RemotePlayer(std::shared_ptr<PlayerObject> player);

    const std::string& Username() const { return _player->username; }
    PlayerObject* PlayerData() override { return _player.get(); }

    // ---- coming and going

    void Initialize(std::shared_ptr<PlayerObject> player);  // has just come, for the first time or again
    void UpdateFromServerData();                            // all of the record has come anew
    void Park();                                            // has left, and may come back

    // ---- moving

    void UpdateMovement(const PlayerMoveMessage& message);
    void ApplyStop(const PlayerStopMessage& message);
    void ApplyTeleport(Vec2 position);
    bool PauseMovement = false;  // it stays where it is

    // ---- striking

    void UpdateAttack(float cycleSeconds);
    void ApplyStopAttack();
    double LastSwingAt() const { return _lastSwingAt; }  // game time
    bool CannotAttackPvP() override;
    void RequestTakeDamage(bool isPartialContact) override;

    // ---- health

    void UpdateHealth(const ToldHealth& told) override;
    void OnHealthDepleted() override;
    void UpdateStats(const PlayerStatsUpdateMessage& message);
    void HandleRemoteRespawn(float newHealth, Vec2 position);
    void RefreshHealthBarColor();  // whether it is of the local player's clan

    // ---- what it wears and rides

    void LoadItemData(const std::vector<PlayerItem>& items);
    void LoadMountData(const std::vector<PlayerMount>& mounts);
    void UpdateRemotePlayerItem(const PlayerEquipInforMessage& message);  // a single change
    const std::vector<PlayerItem>& EquippedItems() const { return _cachedItems; }
    const std::vector<PlayerMount>& EquippedMounts() const { return _cachedMounts; }
    Event<> OnEquipmentChanged;

    bool IsUnderFinger(Vec2 world) const;

    void OnFrame() override;

private:
    float ReferenceSpeed();
    void PushReport(const MoveTimeline::Report& report);
    void ReplayAttack();
    void FollowMotion();
    void Revive();

    void HideUntilEquipped();
    void RevealIfHidden();
    void SetRenderingSuppressed(bool suppressed);
    void EquipmentReceived();
    void UpdateItemCache(const PlayerEquipInforMessage& message);
    void UpdateMountCache(const PlayerEquipInforMessage& message);

    std::shared_ptr<PlayerObject> _player;  // the session's record of him
    MoveTimeline _motion;
    AttackReplay _attack;
    double _lastSwingAt = -1e9;

    bool _equipReceived = false;  // it is known what it wears
    bool _hiddenUntilEquipped = false;
    std::vector<PlayerItem> _cachedItems;
    std::vector<PlayerMount> _cachedMounts;
};
