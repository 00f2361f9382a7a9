#include "clan/ClanNearbyButtons.h"

#include "actors/GamePlayerManager.h"
#include "clan/ClanControlPanelUI.h"
#include "engine/Clock.h"
#include "engine/Widgets.h"
#include "garden/GardenPanelUI.h"
#include "land/ClanObjectBase.h"
#include "monsters/ClanPetController.h"
#include "monsters/ClanPetManager.h"
#include "session/ClanZones.h"
#include "ui/PanelDirectory.h"

constexpr const char* GARDEN = "garden";
constexpr float REACH_RADIUS = 1;

// The nearest one within reach that belongs to the player's clan; of two equally near the later one. Null if none is.
template <class Fits>
static const ClanObjectBase* FindNearest(Vec2 me, Fits fits) {
    float nearest = REACH_RADIUS;
    const ClanObjectBase* found = nullptr;
    for (const auto& [id, building] : ClanObjectBase::AllObjects()) {
        if (!building || !building->IsSameClanAsLocal() || !fits(*building)) continue;
        const float distance = Distance(me, building->node.Position());
        if (distance <= nearest) nearest = distance, found = building.Get();
    }
    return found;
}

// The same of its pets that nobody has along.
static const ClanPetController* FindNearestPet(Vec2 me) {
    float nearest = REACH_RADIUS;
    const ClanPetController* found = nullptr;
    for (const ClanPetController* pet : ClanPetManager::AllPets()) {
        const ClanPetData& data = pet->Data();
        if (data.isWild || data.remoteMap || !data.carriedBy.empty() || !pet->IsSameClanAsLocal()) continue;
        const float distance = Distance(me, pet->MapPosition());
        if (distance <= nearest) nearest = distance, found = pet;
    }
    return found;
}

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

    const ClanObjectBase* building =
        isHome ? FindNearest(player->Position(), [](const ClanObjectBase&) { return true; }) : nullptr;
    const ClanObjectBase* garden =
        !isHome || isBuilding ? nullptr : FindNearest(player->Position(), [](const ClanObjectBase& near) {
            return near.ObjectType() == GARDEN && !near.IsCollapsed();
        });
    const ClanPetController* pet = isHome ? FindNearestPet(player->Position()) : nullptr;
    _pet->Show(pet);
    _building->Show(building);
    _garden->Show(garden);
    _build->Show(isBuilding);
    if (building && _buildingId != building->ObjectId()) {
        _buildingId = building->ObjectId();
        _buildingIcon->Set("Icons/Building/" + building->ObjectType());
    }
    if (pet) {
        _petId = pet->Data().id;
        _petIcon->Set(pet->PortraitSprite());
    }
    if (garden) _gardenId = garden->ObjectId();
}
