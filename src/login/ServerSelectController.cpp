/*
 * Lets the player pick a server, and shows the pick on a button in each form. Both the panel and
 * the button go through ServerListFetched, so whichever comes first starts the fetch and the other
 * waits for it. The panel then builds a tab for each zone and the rows of one zone at a time. A
 * pick is stored in ServerConfig, told through OnPicked, and read back from there by the buttons.
 */
#include "login/ServerSelectController.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "session/ServerConfig.h"
#include "ui/L10n.h"
#include "ui/Names.h"

// Waits for the list of servers, and asks for it when nobody has. It may fail.
static Task<> ServerListFetched() {
    // First waits out a fetch that somebody else has begun, so that none is started beside it. A
    // list that is already there is used as it is; only an empty one is fetched.
    const auto hasFetched = [] { return !ServerConfig::IsFetching(); };
    co_await Until(hasFetched);
    if (!ServerConfig::Zones().empty()) co_return;
    ServerConfig::FetchServerList();
    co_await Until(hasFetched);
}

void ServerSelectController::OpenPanel() {
    if (Instance) Instance->Open();
}

void ServerSelectController::OnBuild() {
    constexpr float Width = 880, LeastHeight = 480;
    auto& box = Window(*this, "server.title", {.width = Width});
    zoneTabContent = box.List({.sideways = true, .align = Align::Left});
    emptyZoneHint = box.Text({.align = Align::Centre, .width = Fill, .name = "hint"});
    auto& servers = box.List({.gap = 16});
    servers.SetLimits({0, LeastHeight}, {});
    serverListContent = servers.Content();
}

void ServerSelectController::OnEnable() {
    // What was built at the last opening goes first, or BuildAndSelectZone would add a second set
    // of tabs.
    zoneTabContent->Content().RemoveAll();
    serverListContent->RemoveAll();
    ShowEmptyHint("server.fetch.loading");
    Run(OpenPanelCoroutine());
}

Task<> ServerSelectController::OpenPanelCoroutine() {
    co_await ServerListFetched();
    // Only an empty list with an error counts as failed. An empty one without an error goes on,
    // and SelectZone shows the hint for an empty zone.
    if (ServerConfig::Zones().empty() && !ServerConfig::LastFetchError().empty())
        co_return ShowEmptyHint("server.fetch.failed");
    BuildAndSelectZone();
}

void ServerSelectController::ShowEmptyHint(const char* textKey) {
    if (textKey) emptyZoneHint->Set(textKey);
    emptyZoneHint->Show(textKey != nullptr);
}

void ServerSelectController::BuildAndSelectZone() {
    const auto& zones = ServerConfig::Zones();
    const auto server = ServerConfig::SelectedServer();
    // The zone to open with is that of the chosen server, else the remembered one, else the first
    // in the list.
    std::string zoneId = server ? server->ZoneId : ServerConfig::CachedServerZoneId();
    if (zoneId.empty() && !zones.empty()) zoneId = zones.front().Id;

    std::vector<Label> names;
    int chosen = 0;
    for (const ServerZone& zone : zones) {
        if (zone.Id == zoneId) chosen = int(names.size());
        names.emplace_back(Literal(Names::Given("server", zone.DisplayName)));
    }
    // The list is asked for anew at each click, because a reference to it wouldn't outlive this
    // method safely in the lambda; tab and zone share their index.
    const auto select = [this](int tab) { SelectZone(ServerConfig::Zones()[size_t(tab)].Id); };
    auto& tabs = zoneTabContent->Content().Tabs(names, select, {.selected = chosen, .margin = {.bottom = 12}});
    for (size_t i = 0; i < zones.size(); ++i) tabs.node.Children()[i]->name = "region-" + zones[i].Id;
    // Without zones there is no tab to scroll to, and the index 0 would reach past the end.
    if (!zones.empty()) zoneTabContent->ScrollTo(*tabs.node.Children()[size_t(chosen)]->element);
    Log::Info(Filled("[ServerSelect] Built {0} region tabs from {1} zones", names.size(), zones.size()));
    SelectZone(zoneId);
}

void ServerSelectController::SelectZone(const std::string& zoneId) {
    serverListContent->RemoveAll();
    const ServerZone* zone = ServerConfig::FindZone(zoneId);
    if (!zone)
        Log::Warning(
            Filled("[ServerSelect] Cannot build rows: zone={0} template={1} content={2}", zoneId, "True", "True"));
    // A null key hides the hint, so it gives way as soon as the zone has a server.
    ShowEmptyHint(!zone || zone->Servers.empty() ? "server.zone.empty" : nullptr);
    if (!zone) return;
    const auto chosen = ServerConfig::SelectedServer();
    // As long as no server is chosen, the remembered one is marked.
    for (const GameServerInfo& server : zone->Servers)
        BuildServerRow(server, chosen ? chosen->Id : ServerConfig::CachedServerId());
    Log::Info(Filled("[ServerSelect] Built {0} server rows for region '{1}'", zone->Servers.size(), zoneId));
}

// A server under maintenance is dimmed, yet can be chosen for later.
void ServerSelectController::BuildServerRow(const GameServerInfo& server, const std::string& chosenId) {
    constexpr Colour Gold{255, 217, 89}, Orange{255, 128, 0}, Green{77, 217, 77}, Red{255, 0, 0};
    constexpr float Dimmed = 0.6f;
    const bool isChosen = server.Id == chosenId;
    // The lambda keeps its own copy of the id, since server is only a reference into the list.
    auto& row = serverListContent->Button(
        [this, id = server.Id] { OnServerPicked(id); },
        {.frame = "ui/hud_button", .padding = Sides(32, 28), .width = Fill, .name = "sv-" + server.Id});
    auto& words = row.Row({.width = Fill});
    words.opacity = server.Maintenance ? Dimmed : 1;
    words.Text(Literal(Names::Given("server", server.DisplayName)),
               {.colour = isChosen ? Gold : White, .lines = 1, .width = Fill});
    // Maintenance takes the place of the numbers. Otherwise 199/200 is green and 200/200 red: a
    // full server is marked, but its row still reacts.
    if (server.Maintenance)
        words.Text("server.maintenance.badge", {.colour = Orange, .outline = Palette::Ink}).ignoresParents = true;
    else
        words.Text(Literal(Filled("{0}/{1}", server.Players, server.MaxPlayers)),
                   {.colour = server.Players < server.MaxPlayers ? Green : Red, .outline = Palette::Ink});
    if (isChosen) row.Image("ui/select", {.at = At::Everywhere, .margin = All(-12)});
}

void ServerSelectController::OnServerPicked(const std::string& serverId) {
    // The choice must be stored before OnPicked is told, because the labels that listen read the
    // name from ServerConfig.
    ServerConfig::SetSelectedServer(serverId);
    OnPicked();
    Close();
}

// ---- the button on the form

Button& PickServerLabelBootstrap::AddButton(Box& box) {
    auto& button = box.Button([] { ServerSelectController::OpenPanel(); },
                              {.frame = "ui/hud_button", .padding = Sides(24, 8), .width = Fill, .name = "server"});
    auto& content = button.Row({.width = Fill});
    content.Image("Icons/Menu/language");
    content.Text({.lines = 1, .width = Fill, .name = "chosen"});
    content.Image("ui/arrow/down");
    // Added after the texts, since its OnCreate writes the label into the Text below this node.
    button.node.Add<PickServerLabelBootstrap>();
    return button;
}

void PickServerLabelBootstrap::OnCreate() {
    RefreshLabel();
    // Each form has its own button, so a pick has to reach both. The language matters as well: the
    // prompt and the names may be worded anew.
    Listen(ServerSelectController::OnPicked, &PickServerLabelBootstrap::RefreshLabel);
    Listen(L10n::OnLanguageChanged, &PickServerLabelBootstrap::RefreshLabel);
}

Task<> PickServerLabelBootstrap::FetchOnce() {
    co_await ServerListFetched();
    // The label was first written in OnCreate, perhaps before the list was there, so it is written
    // again.
    RefreshLabel();
}

void PickServerLabelBootstrap::RefreshLabel() {
    const std::string name = ServerConfig::SelectedServerName();
    node.GetBelow<Text>()->Set(name.empty() ? Label("server.pick") : Literal(name));
}
