/*
 * Builds the picture of one clan's land from the server's record. Apply starts from nothing each
 * time: it destroys the children, moves the node, lays the ground and then calls AddObject for
 * each building. ClanZoneManager also calls AddObject for a building that is added later; it hands
 * on the clan's id and name that Apply stored, so Apply has to come first.
 */
#include "land/ClanZoneView.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "land/ClanTurretBase.h"
#include "world/ZoneGround.h"

constexpr size_t MostBuildings = 200;  // on one clan's land, whatever the server says

// ---- looks

void ClanZoneSkinConfig::Read(const Row& in) {
    in("skinEvolved", skinEvolved)("look", look)("tileSize", backgroundTileSize)("margin", backgroundMargin);
    if (backgroundTileSize < 0.1f) in.Refuse("tileSize", "must be at least 0.1");
    if (backgroundMargin < 0) in.Refuse("margin", "must not be below 0");
    in.NeedsSprite("look", "clanzone/ground/" + look + "/0");
}

const ClanZoneSkinConfig& ClanZoneSkinConfig::Get(int evolved) {
    const auto* skin = Registry<ClanZoneSkinConfig>::Find(&ClanZoneSkinConfig::skinEvolved, evolved);
    // An unknown rank falls back on the first row, so the table must hold at least one.
    return skin ? *skin : Registry<ClanZoneSkinConfig>::Rows().front();
}

// ---- what is drawn

void ClanZoneView::Apply(const ClanZoneData& data) {
    _clanId = data.clanId;
    _clanName = data.clanName;
    while (!node.Children().empty()) Destroy(*node.Children().back());
    node.SetPosition({data.centerX, data.centerY});

    const ClanZoneSkinConfig& skin = ClanZoneSkinConfig::Get(data.skinEvolved);
    // A size of zero or less becomes 0.01, so the ground is never laid with an empty or negative
    // extent.
    const float size = std::max(data.size, 0.01f);
    const auto ground = ZoneGround::LayOn(node, {size, size},
                                          {"clanzone/ground/" + skin.look + "/", "clanzone/border/" + skin.look + "/",
                                           skin.backgroundTileSize, skin.backgroundMargin});
    Log::Info(Filled("[ClanZone] Render zone clan={0} tâm=({1},{2}) ", data.clanId, data.centerX, data.centerY) +
              Filled("size={0} evolved={1} bg={2} ", size, data.skinEvolved, ground.sprites) +
              Filled("border={0} objs={1}", ground.hasBorder ? "True" : "False", data.objects.size()));
    for (const ClanObjectData& building : data.objects) AddObject(building);
}

void ClanZoneView::AddObject(const ClanObjectData& data) {
    const BuildingKind* kind = BuildingKind::Find(data.type);
    if (!kind) return Log::Warning("[ClanZone] no building of the type '" + data.type + "' is known");
    // An id stands only once on the map, so the older building goes, on whichever land it stands.
    // This comes before the count, so a full land can still have one of its own buildings
    // replaced.
    if (ClanObjectBase* known = ClanObjectBase::Find(data.id)) Destroy(known->node);
    if (node.Children().size() >= MostBuildings) return;
    Node& place = node.AddChild("ClanObj_" + data.type);
    // Whether the kind has a shot decides the class, and HandleFire relies on it. The building
    // keeps a reference to the kind, which therefore has to outlive it.
    ClanObjectBase& building = kind->shot ? place.Add<ClanTurretBase>(*kind) : place.Add<ClanObjectBase>(*kind);
    building.Init(data, _clanId, _clanName);
}
