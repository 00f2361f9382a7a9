#pragma once
// What lies on the ground for everybody. Whoever stands on something for a moment picks it up: the server is told when
// that begins and when it is given up, and decides what comes of it.

#include <map>

#include "bag/GroundLootItem.h"

class GroundLootManager : public Component {
public:
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override { StopPickup(); }

    // ---- used nowhere else

    std::vector<Ref<GroundLootItem>> ActiveItems() const;

private:
    struct Lying {
        Ref<GroundLootItem> item;
        double nextStartAt = 0, fullBlockedUntil = 0;  // game time; a full bag leaves other things their chance
        bool isFullTold = false;
    };

    void HandleList(const std::vector<GroundLootData>& items);
    void HandleRemoved(const std::string& id);
    void HandlePickupResult(const std::string& id, bool ok, const std::string& reason);
    void Spawn(const GroundLootData& data, bool isThrown);
    void ClearAll();

    Lying* TopInReach(Vec2 player);
    void StartPickup(const GroundLootItem& item);
    void StopPickup();
    void ForgetPickup();

    static constexpr size_t MostItems = 400;
    std::map<std::string, Lying> _active;  // by id
    Ref<const GroundLootItem> _activePickup;
    float _pickupElapsed = 0;
};
