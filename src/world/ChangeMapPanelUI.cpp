/*
 * Shows the server's maps as cards and asks the server to switch when a go button is clicked. News
 * from the server leads to Rebuild, which works out what the cards should say and replaces them if
 * that differs from what is shown. A click locks the buttons until a refusal, a reconnect or the
 * next enabling unlocks them.
 */
#include "world/ChangeMapPanelUI.h"

#include <algorithm>

#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "protocol/NetworkEvents.h"
#include "protocol/World.h"
#include "session/MapSession.h"
#include "session/NetworkManager.h"
#include "ui/L10n.h"
#include "world/MapConfig.h"

void ChangeMapPanelUI::OnBuild() {
    auto& box = Window(*this, "map.change.title", {.width = 960, .name = "maps"});
    _page = box.Column({.gap = 24});
}

void ChangeMapPanelUI::OnEnable() {
    Listen(NetworkEvents::OnSwitchMapResult, &ChangeMapPanelUI::HandleSwitchMapResult);
    Listen(MapSession::OnMapsLoaded, &ChangeMapPanelUI::Rebuild);
    // What was asked, or its answer, may have been lost with the connection.
    Listen(NetworkEvents::OnRoomReconnected, &ChangeMapPanelUI::AwaitChoice);
    Listen(NetworkEvents::OnServerMapInfo, [this](auto&&...) { Rebuild(); });
    // Rebuild may find the cards unchanged and keep the old buttons, so these must be unlocked
    // apart from it.
    AwaitChoice();
    Rebuild();
    Run(RefreshFromServer());
}

// MapSession says when there is an answer. Without one the maps stay as they were.
Task<> ChangeMapPanelUI::RefreshFromServer() { co_await MapApiClient::FetchMaps(); }

// ---- the cards

std::vector<const MapInfoDto*> ChangeMapPanelUI::OrderedMaps() {
    // The pointers lead into MapSession's own list and hold only while that stays unchanged;
    // Rebuild copies what it needs into cards at once.
    std::vector<const MapInfoDto*> maps;
    for (const MapInfoDto& map : MapSession::Maps())
        if (!map.id.empty()) maps.push_back(&map);
    // Those that come later in the server's list lie later in memory.
    std::ranges::sort(maps, {}, [](auto* map) { return std::pair(MapRegistry::GetOrderIndex(map->id), map); });
    return maps;
}

ChangeMapPanelUI::Card ChangeMapPanelUI::Describe(const MapInfoDto& map) {
    const std::string name = MapRules::DisplayName(map);
    const bool isHere = Utf8::EqualsIgnoringCase(map.id, MapSession::CurrentMapId());
    return {map.id, name, isHere ? "" : L10n::Format("map.change.go_to", name), MapRules::BuildInfoTags(map)};
}

// The server's answer may come while a finger is on a button: cards that are still right stay.
void ChangeMapPanelUI::Rebuild() {
    std::vector<Card> cards;
    for (const MapInfoDto* map : OrderedMaps()) cards.push_back(Describe(*map));
    if (cards == _cards) return;
    _cards = std::move(cards);
    // The buttons go with their cards, and AwaitChoice and OnGoClicked walk through this list, so
    // it is emptied along with the page.
    _goButtons.clear();
    _page->RemoveAll();
    for (const Card& card : _cards) AddCard(card);
}

void ChangeMapPanelUI::AddCard(const Card& card) {
    auto& page = _page->Column({.frame = "ui/page", .gap = 16, .align = Align::Centre, .name = card.mapId});
    if (const MapConfig* config = MapRegistry::GetConfig(card.mapId)) page.Image(config->previewSprite);
    page.Heading(Literal(card.name), {.align = Align::Centre});
    if (card.goText.empty())
        page.Text("map.change.current", {.colour = Palette::Good, .align = Align::Centre, .name = "current"});
    else
        AddGoButton(page, card);

    auto& tags = page.Grid({.columns = 2, .gap = 8});
    for (const std::string& tag : card.tags)
        if (!tag.empty())
            tags.Row({.frame = "ui/strip", .width = 404})
                .Text(Literal(tag), {.align = Align::Centre, .lines = 1, .width = Fill});
}

void ChangeMapPanelUI::AddGoButton(Box& page, const Card& card) {
    _goButtons.emplace_back(page.Button(Literal(card.goText), [this, mapId = card.mapId] { OnGoClicked(mapId); },
                                        {.width = 640, .name = "go_" + card.mapId}));
    // A rebuild may come while a switch is pending; a new button must then be as locked as the one
    // it replaces.
    _goButtons.back()->reacts = !_switching;
}

// ---- the way there

void ChangeMapPanelUI::AwaitChoice() {
    _switching = false;
    for (auto& button : _goButtons) button->reacts = true;
}

void ChangeMapPanelUI::OnGoClicked(const std::string& mapId) {
    const auto network = NetworkManager::Instance;
    // Without a network nothing is asked, so this returns before the flag is set; otherwise the
    // buttons would stay locked with no answer to wait for.
    if (_switching || !network) return;
    _switching = true;
    for (auto& button : _goButtons) button->reacts = false;
    network->RequestSwitchMap(mapId);
}

void ChangeMapPanelUI::HandleSwitchMapResult(bool success, const std::string&, const std::string&) {
    // _switching stays set on success, so no second request can start while the panel closes;
    // OnEnable clears it for the next time.
    if (success) {
        Close();
    } else {
        AwaitChoice();
    }
}
