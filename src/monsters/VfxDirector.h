#pragma once
// Shows the blows that the server announces: a mark on the ground until each lands, what is seen then, and what stays
// there for a while. Its children are all effects that play.

#include <string>

#include "effects/IVfxTelegraph.h"

class MonsterController;
struct VfxCastMessage;
struct VfxHitMessage;

class VfxDirector : public Component {
public:
    static constexpr size_t MAX_ACTIVE_CASTS = 8;  // that wait; one more, and the oldest lands early
    static constexpr size_t MAX_ZONES_PER_CAST = 64;
    // All of these with their impacts, and what lingers. The server may not fill the screen.
    static constexpr size_t MAX_EFFECTS = 2 * MAX_ACTIVE_CASTS * MAX_ZONES_PER_CAST + 64;

    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    struct ActiveCast {
        double impactAt;
        std::string visual;
        float diameter;  // of each zone
        std::vector<Vec2> zones;
        std::vector<Ref<IVfxTelegraph>> telegraphs;
    };
    // It lies under a monster and goes with it.
    struct AnchoredZone {
        Ref<Component> zone;
        std::string anchorId;
        Ref<MonsterController> anchor;
    };

    void HandleCast(const VfxCastMessage& cast);
    void HandleHit(const VfxHitMessage& hit);
    void HandleRoomReconnected();
    void HandleLoadComplete();
    void HandleMapChanged();

    void MarkZones(ActiveCast& cast, const std::vector<Vec2>& zones);
    IVfxTelegraph& Mark(const ActiveCast& cast, Vec2 zone);
    void Await(ActiveCast cast);
    void Impact(const ActiveCast& cast);
    void Linger(Component* zone, const std::string& anchorId);
    bool HasRoom() const { return node.Children().size() < MAX_EFFECTS; }

    std::vector<ActiveCast> _active;  // the oldest first
    std::vector<AnchoredZone> _anchored;
    std::string _mapId;
    bool _awaitsMonsters = false;  // after a lost connection the server tells of them anew
};
