#pragma once
// The circle of an invasion boss. It goes with the boss, stays where the boss died for as long as the server says, and
// fades. Whether somebody stands inside is the server's to decide.

#include "engine/PerLogin.h"
#include "ui/CircleZone.h"

class InvasionZone : public Component {
public:
    explicit InvasionZone(float radius) : _radius(radius) {}

    // The boss has died: its circle stays.
    void DetachAndLinger(const std::string& bossId, float seconds);

    // A corpse that lay here before we came. A circle that is there for it already stays as it is.
    static void Linger(Node& parent, const std::string& bossId, Vec2 position, float radius, float seconds);
    static void ClearLingering();

    void OnCreate() override;
    void OnDestroy() override;

private:
    struct Lingering {
        std::string bossId;  // may be empty: then nobody else is the same
        Ref<CircleZone> zone;
    };

    static CircleZone* FindLingering(const std::string& bossId);
    static void Hold(const std::string& bossId, CircleZone& zone, float seconds);

    const float _radius;
    Ref<CircleZone> _zone;  // while the boss lives
    static inline PerLogin<std::vector<Lingering>> _lingering;
};
