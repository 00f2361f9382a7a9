/*
 * Fills two gallery pages with figures on a meadow. Both go through PutOnShow, which hangs a Model
 * on a node of its own; the Model is a PlayerBase that gets its record from here. ShowWorn varies
 * aura, nametags and mounts, ShowAvatars sets each figure beside an avatar rendered from the same
 * tier.
 */
#include "app/WornGallery.h"

#include "actors/FigureKinds.h"
#include "actors/PlayerBase.h"
#include "app/Gallery.h"
#include "engine/Widgets.h"
#include "hud/AvatarSnapshotService.h"

namespace {

// Somebody of no game: his record is the gallery's.
class Model : public PlayerBase {
public:
    // The base is built first and reads the username for the figure's look; only then does the
    // body move the record away.
    explicit Model(PlayerObject record, int tier = 2)
        : PlayerBase(UnitTemplate::Person(FigureKinds::LookOf(record.username))), _tier(tier) {
        _record = std::move(record);
    }
    void OnCreate() override {
        PlayerBase::OnCreate();
        for (const char* type : SkinTypes) SetSpriteFromTexture(type, _tier);
        SetNameTagText(_record->username);
        RefreshClanNameTag();
        RefreshAura();
        RefreshNametag();
        RefreshVfxAnim();
        SetAnimation(PlayerAnimation::Idle);
    }
    void OnEnable() override { Run(Perform()); }

private:
    // Stands, runs on the spot and strikes, again and again.
    Task<> Perform() {
        // Without a vfxAnim this ends at once and the figure stays idle. Else one round takes 4.7
        // seconds: 2 standing, 2 running, 0.7 striking.
        while (_record->vfxAnim > 0) {
            co_await Wait(2);
            SetAnimation(PlayerAnimation::Move);
            co_await Wait(2);
            SetAnimation(PlayerAnimation::Attack);
            VfxAnimHit(node);
            co_await Wait(0.7f);
            SetAnimation(PlayerAnimation::Idle);
        }
    }

    const int _tier;  // of all that it wears
};

Model& PutOnShow(Node& world, Vec2 position, PlayerObject record, int tier = 2) {
    // The name is taken before the record is moved into the Model, so these steps must keep their
    // order.
    Node& place = world.AddChild(record.username);
    place.SetPosition(position);
    return place.Add<Model>(std::move(record), tier);
}

}  // namespace

void ShowWorn(Box& screen) {
    Node& world = AddMeadow(screen);
    constexpr const char* Names[] = {"Blood", "Gold", "Rose", "Leaf"};
    for (int i = 0; i < 4; ++i) {
        const std::string aura = "aura_merit_" + std::to_string(i + 1);
        PutOnShow(world, {-3.1f + 2.1f * float(i), -6.8f}, {.username = Names[i], .clanName = "Oak", .aura = aura});
        const PlayerObject rider{.username = std::string(Names[i]) + " II",
                                 .clanName = "Highlanders",
                                 .aura = aura,
                                 .nametag = i + 1,
                                 .clanNametag = i + 1,
                                 .vfxAnim = 1};
        // Riders stand two by two: i = 0 at the upper left on a horse, i = 3 at the lower right on
        // a tiger, with i / 2 giving 0 above and 1 below.
        PutOnShow(world, {i % 2 == 0 ? -2.1f : 2.1f, i < 2 ? 1.9f : -3.7f}, rider)
            .HandlePlayerEquipMount(i % 2 == 0 ? "horse" : "tiger", i / 2);
    }
}

void ShowAvatars(Box& screen) {
    constexpr const char* Names[] = {"anna", "binh", "chi", "dung", "emma", "giang"};
    constexpr Vec2 Below{0, 156};
    Node& world = AddMeadow(screen);
    for (int i = 0; i < 6; ++i) {
        // Three columns and two rows: i = 4 gives x = 0 and y = -2.4.
        const Vec2 place{float(i % 3 - 1) * 2.6f, i < 3 ? 2.8f : -2.4f};
        PutOnShow(world, place, {.username = Names[i]}, i);
        AvatarData avatar;
        for (const char* type : SkinTypes) avatar.slots.push_back({type, i});
        auto& frame = screen.Layers({.frame = "ui/avatar", .at = At::Centre, .width = 240, .height = 240});
        // From world units to canvas units. The sign of y turns because the world counts upwards
        // and the offset downwards; Below then moves the avatar under its figure.
        frame.offset = Vec2{place.x, -place.y} * PixelsPerUnit * UnitsPerPixel + Below;
        AvatarSnapshotService::RenderInto(avatar, Names[i], frame.Add<AvatarView>({.at = At::Everywhere}));
    }
}
