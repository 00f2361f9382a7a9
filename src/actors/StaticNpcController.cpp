/*
 * Puts the villagers on their maps and runs what each of them offers. PlaceAll joins the rows of
 * the maps with those of the people and makes one controller for each place. OnCreate then dresses
 * the figure and adds a collider whose enter and exit events show and hide the greeting and the
 * buttons. Two flags steer this: one for the player being near, one for a service he has opened
 * since he came.
 */
#include "actors/StaticNpcController.h"

#include <algorithm>

#include "actors/Greeting.h"
#include "actors/InteractionDetector.h"
#include "actors/Player.h"
#include "actors/ProximityButtons.h"
#include "protocol/Rankings.h"
#include "session/SessionCaches.h"
#include "ui/L10n.h"
#include "world/MapDesignRoot.h"

namespace {

constexpr Colour NpcNameColor = Colour::Hex(0xff9e38);
constexpr Hitbox Nearness{{3.2f, 2.8f}, {0, -0.2f}};
constexpr Hitbox Counter{{0.8f, 0.5f}, {0, 0}};  // of who makes things

// Who stands where, from the maps' own rows.
struct NpcPlace {
    std::string id, facing;
    float x = 0, y = 0;
    void Read(const Row& in) { in("id", id)("x", x)("y", y)("facing", facing); }
};
struct MapPeople {
    static constexpr const char* File = "maps";
    std::string mapId;
    std::vector<NpcPlace> npcs;
    void Read(const Row& in) { in("id", mapId).Optional("npcs", npcs); }
};

// A null collider counts as somebody else; the exit event hands over a pointer, so the check is
// needed.
bool IsLocalPlayer(const Collider* collider) { return collider && collider->node.Get<Player>(); }

UnitTemplate Villager(const std::string& look) {
    UnitTemplate villager = UnitTemplate::Person(look);
    villager.body = {{}, {}};
    return villager;
}

}  // namespace

StaticNpcController::StaticNpcController(const NpcConfig& config)
    : PlayerBase(Villager(config.look)), _config(config) {}

void StaticNpcController::PlaceAll(Node& scene) {
    // Held by reference, since each controller keeps a reference to its row for as long as it
    // lives and a copy made here would be gone too soon.
    const std::vector<NpcConfig>& people = Registry<NpcConfig>::Rows();
    for (const MapPeople& map : Registry<MapPeople>::Rows()) {
        Node& village = scene.AddChild("Village", false);
        village.Add<MapDesignRoot>().mapId = map.mapId;
        for (const NpcPlace& place : map.npcs) {
            const auto config = std::ranges::find(people, place.id, &NpcConfig::id);
            // A misspelt id stops the placing with an exception instead of leaving a gap in the
            // village.
            if (config == people.end()) throw BadRegistry("maps.json places " + place.id + ", who is not in npcs.json");
            Node& node = village.AddChild(place.id);
            node.SetPosition({place.x, place.y});
            // Whatever is not exactly "right", an empty text included, faces left.
            node.Add<StaticNpcController>(*config).Face(place.facing == "right" ? 1 : -1);
        }
    }
}

void StaticNpcController::OnCreate() {
    PlayerBase::OnCreate();
    node.layer = Layer::Npc;
    GetOverhead()->ShowBar(false);
    GetOverhead()->SetNameColour(NpcNameColor);
    ApplyName();
    for (const auto& [textureName, evolved] : _config.wears) SetSpriteFromTexture(textureName, evolved);
    // The zero is how far the mount has evolved; the rows have no field for it.
    if (!_config.rides.empty()) HandlePlayerEquipMount(_config.rides, 0);
    SetAnimation(PlayerAnimation::Idle);
    // For the others _greeting stays null, so it is tested before each use.
    if (_config.crafts || _config.welcomes) _greeting = node.Add<Greeting>(_config.name, "npc.says." + _config.id);
    _proximityButtons = node.Add<ProximityButtons>(_config.opens);

    Collider& near = node.AddChild("Nearness").Add<Collider>();
    near.size = Nearness.size;
    near.offset = Nearness.offset;
    Listen(near.OnEnter, [this](Collider& other) {
        if (!IsLocalPlayer(&other)) return;
        _playerInRange = true;
        if (!_serviceActive) ShowAllButtons();
    });
    Listen(near.OnExit, [this](Collider* other) {
        if (!IsLocalPlayer(other)) return;
        // Both flags fall together, so that the next approach shows the buttons again even after a
        // service was opened.
        _playerInRange = _serviceActive = false;
        HideAllButtons();
    });

    // What follows is only for those who craft: a second, smaller collider on a node of its own,
    // which carries the NPC component.
    if (!_config.crafts) return;
    Collider& counter = node.AddChild("Counter").Add<Collider>();
    counter.size = Counter.size;
    counter.offset = Counter.offset;
    counter.node.Add<NPC>();
}

void StaticNpcController::OnEnable() {
    Listen(L10n::OnLanguageChanged, &StaticNpcController::ApplyName);
    Listen(ServiceOpened, &StaticNpcController::HandleServiceOpened);
}

void StaticNpcController::ApplyName() { SetNameTagText(L10n::Get(_config.name)); }

void StaticNpcController::HandleServiceOpened() {
    // The event is shared and reaches all who listen, so each decides by his own range: he whom
    // the player stands near falls silent until the player leaves, while one far off stays ready.
    _serviceActive = _playerInRange;
    HideAllButtons();
}

// ---- what they offer

void StaticNpcController::ShowAllButtons() {
    // One who welcomes speaks to starters only, even if he crafts as well; one who merely crafts
    // speaks at each approach.
    if (_greeting && (!_config.welcomes || SessionCaches::IsStarter())) _greeting->Say();
    _proximityButtons->Show();
}

void StaticNpcController::HideAllButtons() {
    if (_greeting) _greeting->Hush();
    _proximityButtons->Show(false);
}
