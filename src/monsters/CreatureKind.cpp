#include "monsters/CreatureKind.h"

#include "actors/FigureKinds.h"
#include "actors/Player.h"

// The local player strikes what he touches. So it is touched at its body and from wherever it strikes him, or he would
// stand there and take it.
static Hitbox TriggerBox(const Hitbox& body, float attackRange) {
    constexpr float Slack = 0.15f;  // the server has both of them a little elsewhere, and a saddle is higher
    const float across = 2 * (attackRange + Slack);
    const Rect reach = Rect::Around(Player::Reach.offset, Vec2{across, across} - Player::Reach.size);
    const Rect area = Rect::Around(body.offset, body.size).Union(reach);
    return {area.Size(), area.Centre()};
}

void CreatureKind::Read(const Row& in, const std::string& set) {
    int shadow = 0;
    float attackRange = 0;
    in("shadow", shadow)("bar", unit.overheadHeight)("hitbox", static_cast<Hitbox&>(hitbox));
    in("attackRange", attackRange).Optional("speeds", hitbox);

    unit.body = TriggerBox(hitbox, attackRange);
    unit.shadow = "shadow/" + std::to_string(shadow);
    unit.figure = FigureKinds::OfRow(in, set);
    in.NeedsSprite("shadow", unit.shadow);
    in.NeedsSprite("clips", set + "/icon");
    icon = Sprites::Find(set + "/icon");
}
