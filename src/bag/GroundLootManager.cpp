/*
 * Mirrors the server's ground loot as nodes in the world and runs the one pickup that can go on at
 * a time. Network events fill and empty _active, and OnFrame picks the topmost thing in reach,
 * tells the server that a pickup has begun and moves the progress bar. The clock alone never
 * finishes a pickup here: it ends by a server event, or when the player dies, leaves its reach or
 * the component is disabled.
 */
#include "bag/GroundLootManager.h"

#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "engine/Clock.h"
#include "hud/HudProgress.h"
#include "protocol/NetworkEvents.h"
#include "protocol/World.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

void GroundLootManager::OnCreate() {
    namespace Events = NetworkEvents;
    Listen(Events::OnGroundLootList, &GroundLootManager::HandleList);
    Listen(Events::OnGroundLootSpawned, [this](const GroundLootData& data) { Spawn(data, true); });
    Listen(Events::OnGroundLootRemoved, [this](const std::string& id, const std::string&) { HandleRemoved(id); });
    Listen(Events::OnGroundLootPickupResult, &GroundLootManager::HandlePickupResult);
    Listen(Events::OnRoomReconnected, &GroundLootManager::ClearAll);
}

// ---- what lies there

void GroundLootManager::HandleList(const std::vector<GroundLootData>& items) {
    // A list replaces what lies here rather than adding to it.
    ClearAll();
    for (const GroundLootData& data : items) Spawn(data, false);
}

void GroundLootManager::Spawn(const GroundLootData& data, bool isThrown) {
    // A repeated id keeps its first node, and beyond 400 things new ones are dropped.
    if (data.id.empty() || _active.contains(data.id) || _active.size() >= MostItems) return;
    Node& place = node.AddChild("GroundLootItem");
    place.SetPosition({data.x, data.y});
    _active[data.id].item = place.Add<GroundLootItem>(data, isThrown);
}

void GroundLootManager::HandleRemoved(const std::string& id) {
    // The extracted entry still holds the item, so a running pickup can be cancelled by its id
    // before the node goes.
    const auto removed = _active.extract(id);
    if (!removed) return;
    if (_activePickup == removed.mapped().item) StopPickup();
    Destroy(removed.mapped().item->node);
}

void GroundLootManager::ClearAll() {
    StopPickup();
    for (const auto& [id, lying] : std::exchange(_active, {})) Destroy(lying.item->node);
}

std::vector<Ref<GroundLootItem>> GroundLootManager::ActiveItems() const {
    std::vector<Ref<GroundLootItem>> items;
    for (const auto& [id, lying] : _active) items.push_back(lying.item);
    return items;
}

// ---- picking up, one thing at a time

void GroundLootManager::OnFrame() {
    const Player* player = GamePlayerManager::LocalPlayer();
    // Reached on every frame while the player is dead, but without a pickup StopPickup does
    // nothing, so the server hears one cancel.
    if (!player || player->IsDead()) return StopPickup();

    const Vec2 feet = player->node.Position();
    if (_activePickup && !_activePickup->IsInReach(feet)) StopPickup();
    if (!_activePickup) {
        const Lying* top = TopInReach(feet);
        // A refused thing on top holds back what lies under it until its time comes; only after a
        // full bag does TopInReach pass over it.
        if (!top || Clock::Time() < top->nextStartAt) return;
        StartPickup(*top->item);
    }
    const GroundLootData& data = _activePickup->Data();
    // With 2 pickupSeconds and 0.5 elapsed this is 0.25. A time of 0 counts as done instead of
    // dividing by zero.
    HudProgress::Show(HudProgress::PickingUp, L10n::Format("ui.groundloot.looting", _activePickup->Name()),
                      data.pickupSeconds > 0 ? _pickupElapsed / data.pickupSeconds : 1);
    _pickupElapsed += Clock::Delta();
}

GroundLootManager::Lying* GroundLootManager::TopInReach(Vec2 player) {
    Lying* top = nullptr;
    for (auto& [id, lying] : _active) {
        const GroundLootItem& item = *lying.item;
        if (item.IsFlying() || Clock::Time() < lying.fullBlockedUntil || !item.IsInReach(player)) continue;
        if (!top || item.IsAbove(*top->item)) top = &lying;
    }
    return top;
}

void GroundLootManager::StartPickup(const GroundLootItem& item) {
    _activePickup = item;
    _pickupElapsed = 0;
    NetworkSender::SendGroundLootPickupStart(item.Data().id);
}

void GroundLootManager::StopPickup() {
    if (!_activePickup) return;
    NetworkSender::SendGroundLootPickupCancel(_activePickup->Data().id);
    ForgetPickup();
}

// Sends no cancel, unlike StopPickup, so it also fits a pickup the server has already refused.
void GroundLootManager::ForgetPickup() {
    _activePickup = nullptr;
    HudProgress::Hide(HudProgress::PickingUp);
}

// When it went well, the thing is removed.
void GroundLootManager::HandlePickupResult(const std::string& id, bool ok, const std::string& reason) {
    constexpr double RETRY_SECONDS = 0.35, FULL_RETRY_SECONDS = 3;
    const auto found = _active.find(id);
    if (ok || found == _active.end()) return;
    Lying& lying = found->second;
    const bool isFull = reason == "full";
    // Refused at 10 s, it may be tried again at 10.35, or at 13 if the bag was full.
    lying.nextStartAt = Clock::Time() + (isFull ? FULL_RETRY_SECONDS : RETRY_SECONDS);
    if (isFull) lying.fullBlockedUntil = lying.nextStartAt;
    if (isFull && !std::exchange(lying.isFullTold, true)) Notify(L10n::Get("msg.bag_full"));
    if (_activePickup == lying.item) ForgetPickup();
}
