/*
 * Looks five times a second for what lies near the local player on his clan's land, and shows a
 * button for each kind that it finds. Refresh measures the distances and keeps the ids of what it
 * found. The click handlers from OnCreate read those ids later and open the panel that belongs to
 * them. Off the clan's own land all four buttons are hidden.
 */
#include "clan/ClanNearbyButtons.h"

#include "actors/GamePlayerManager.h"
#include "clan/ClanControlPanelUI.h"
#include "engine/Clock.h"
#include "engine/Contacts.h"
#include "engine/Widgets.h"
#include "garden/GardenPanelUI.h"
#include "land/ClanObjectBase.h"
#include "monsters/ClanPetController.h"
#include "monsters/ClanPetManager.h"
#include "session/ClanZones.h"
#include "ui/PanelDirectory.h"

constexpr float REACH_RADIUS = 1;

// The nearest of those it is shown; of two equally near the later one.
template <class Thing>
struct Nearest {
    const Vec2 from;
    // Starts at the reach, so what is farther away is never found, while a thing at exactly 1
    // still is. Of things at 0.8, 0.6 and 0.6 the third is kept.
    float distance = REACH_RADIUS;
    const Thing* found = nullptr;

    void Consider(const Thing& thing, Vec2 at) {
        const float away = Distance(from, at);
        if (away <= distance) distance = away, found = &thing;
    }
};

Button& ClanNearbyButtons::Add(At corner, const char* name, const char* icon, const char* frame) {
    const ButtonOptions place{.frame = frame, .at = corner, .width = 136, .height = 136, .name = name};
    auto& button = node.Get<Box>()->Button(nullptr, place);
    button.Image(icon);
    button.Hide();
    return button;
}

void ClanNearbyButtons::OnCreate() {
    _building = Add(At::BottomLeft, "nearBuilding", "Icons/Building/main");
    _buildingIcon = _building->node.GetBelow<Image>();
    _pet = Add(At::TopLeft, "nearPet", "Icons/Hud/feed", "ui/avatar");  // for a face
    _petIcon = _pet->node.GetBelow<Image>();
    _garden = Add(At::TopRight, "nearGarden", "Icons/Hud/garden");
    _build = Add(At::TopRight, "nearBuild", "Icons/Hud/build");
    // The handlers read the id at the moment of the tap, so they needn't be set again when another
    // building comes near.
    _building->onClick = [this] { PanelDirectory::Get<ClanControlPanelUI>()->ShowForBuilding(_buildingId); };
    _pet->onClick = [this] { PanelDirectory::Get<ClanControlPanelUI>()->ShowForPet(_petId); };
    _garden->onClick = [this] { PanelDirectory::Get<GardenPanelUI>()->Show(_gardenId); };
    _build->onClick = [] { PanelDirectory::Open("clanBuild"); };
}

void ClanNearbyButtons::OnFrame() {
    constexpr double TICK_INTERVAL = 0.2;
    if (Clock::RealTime() < _nextRefreshAt) return;
    _nextRefreshAt = Clock::RealTime() + TICK_INTERVAL;
    Refresh();
}

void ClanNearbyButtons::Refresh() {
    const Node* player = GamePlayerManager::LocalPlayerTransform();
    const bool isHome = player && ClanZones::IsInOwnZone(player->Position());
    const bool isBuilding = isHome && ClanZones::IsLocalClanBuildMode();
    // The zero position without a player is never measured against, because isHome is false then.
    const Vec2 me = player ? player->Position() : Vec2{};

    Nearest<ClanObjectBase> building{me}, garden{me};
    const ClanObjectBase* around = nullptr;  // the garden in which he stands
    Nearest<ClanPetController> pet{me};
    if (isHome) {
        for (const auto& [id, each] : ClanObjectBase::AllObjects()) {
            if (!each || !each->IsSameClanAsLocal()) continue;
            building.Consider(*each, each->node.Position());
            if (each->ObjectType() != "garden") continue;
            // Whoever stands in a garden is there, in whichever bed.
            const bool isInIt = each->node.Get<Collider>()->Contains(me);
            if (isInIt) around = each.Get();
            // Inside a garden the player's own position is passed, which makes the distance 0, so
            // this garden beats one that he only stands beside. Collapsed gardens are left out,
            // and in build mode all are.
            if (!each->IsCollapsed() && !isBuilding) garden.Consider(*each, isInIt ? me : each->node.Position());
        }
        // A garden's middle may be 3 away while the player stands in it, too far for Consider. It
        // is taken only if no building is within reach, and here a collapsed one counts as well.
        if (!building.found) building.found = around;
        for (const ClanPetController* each : ClanPetManager::AllPets()) {
            const ClanPetData& data = each->Data();
            const bool isAtHome = !data.isWild && !data.remoteMap && data.carriedBy.empty();
            if (isAtHome && each->IsSameClanAsLocal()) pet.Consider(*each, each->MapPosition());
        }
    }
    _pet->Show(pet.found);
    _building->Show(building.found);
    _garden->Show(garden.found);
    _build->Show(isBuilding);
    // The icon is set only when the building changes, not on each pass. With nothing near, the old
    // id stays, but its button is hidden.
    if (building.found && _buildingId != building.found->ObjectId()) {
        _buildingId = building.found->ObjectId();
        _buildingIcon->Set("Icons/Building/" + building.found->ObjectType());
    }
    if (pet.found) {
        _petId = pet.found->Data().id;
        _petIcon->Set(pet.found->PortraitSprite());
    }
    if (garden.found) _gardenId = garden.found->ObjectId();
}
