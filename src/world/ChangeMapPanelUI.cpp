#include "world/ChangeMapPanelUI.h"

#include <algorithm>

#include "engine/Widgets.h"
#include "protocol/NetworkEvents.h"
#include "session/MapRules.h"
#include "session/MapSession.h"
#include "session/NetworkManager.h"
#include "ui/L10n.h"
#include "world/MapConfig.h"

void ChangeMapPanelUI::OnBuild() {
    auto& box = Window(*this, "map.change.title", {.width = 960, .name = "maps"});
    _cards = box.Column({.gap = 24});
}

void ChangeMapPanelUI::OnEnable() {
    Listen(NetworkEvents::OnSwitchMapResult, &ChangeMapPanelUI::HandleSwitchMapResult);
    Listen(MapSession::OnMapsLoaded, &ChangeMapPanelUI::Rebuild);
    // What was asked may have been lost with the connection.
    Listen(NetworkEvents::OnRoomReconnected, &ChangeMapPanelUI::AwaitChoice);
    AwaitChoice();
    Run(RefreshFromServer());
}

// MapSession says when there is an answer. Without one the maps stay as they were.
Task<> ChangeMapPanelUI::RefreshFromServer() { co_await MapApiClient::FetchMaps(); }

// ---- the cards

std::vector<const MapInfoDto*> ChangeMapPanelUI::OrderedMaps() {
    std::vector<const MapInfoDto*> maps;
    for (const MapInfoDto& map : MapSession::Maps())
        if (!map.id.empty()) maps.push_back(&map);
    // Those that come later in the server's list lie later in memory.
    std::ranges::sort(maps, {}, [](auto* map) { return std::pair(MapRegistry::GetOrderIndex(map->id), map); });
    return maps;
}

void ChangeMapPanelUI::Rebuild() {
    _goButtons.clear();
    _cards->RemoveAll();
    for (const MapInfoDto* map : OrderedMaps()) AddCard(*map);
}

void ChangeMapPanelUI::AddCard(const MapInfoDto& map) {
    const std::string name = MapRules::DisplayName(map);
    auto& card = _cards->Column({.frame = "ui/page", .gap = 16, .align = Align::Centre, .name = map.id});
    if (const MapConfig* config = MapRegistry::GetConfig(map.id)) card.Image(config->previewSprite);
    card.Heading(Literal(name), {.align = Align::Centre});
    if (EqualsIgnoringCase(map.id, MapSession::CurrentMapId()))
        card.Text("map.change.current", {.colour = Palette::Good, .align = Align::Centre, .name = "current"});
    else
        AddGoButton(card, map.id, name);

    auto& tags = card.Grid({.columns = 2, .gap = 8});
    for (const std::string& tag : MapRules::BuildInfoTags(map))
        if (!tag.empty())
            tags.Row({.frame = "ui/strip", .width = 404})
                .Text(Literal(tag), {.align = Align::Centre, .lines = 1, .width = Fill});
}

void ChangeMapPanelUI::AddGoButton(Box& card, const std::string& mapId, const std::string& name) {
    _goButtons.emplace_back(card.Button(Literal(L10n::Format("map.change.go_to", name)),
                                        [this, mapId] { OnGoClicked(mapId); }, {.width = 640, .name = "go"}));
    _goButtons.back()->reacts = !_switching;
}

// ---- the way there

void ChangeMapPanelUI::AwaitChoice() {
    _switching = false;
    Rebuild();
}

void ChangeMapPanelUI::OnGoClicked(const std::string& mapId) {
    const auto network = NetworkManager::Instance;
    if (_switching || !network) return;
    _switching = true;
    for (auto& button : _goButtons) button->reacts = false;
    network->RequestSwitchMap(mapId);
}

void ChangeMapPanelUI::HandleSwitchMapResult(bool success, const std::string&, const std::string&) {
    if (success) {
        Close();
    } else {
        AwaitChoice();
    }
}
