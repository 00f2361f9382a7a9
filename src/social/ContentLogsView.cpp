/*
 * Shows the log of the player or of the clan, by tab, with new entries put on top. Choosing a tab
 * sets _scope, clears the entries and asks the server; HandleLogsList then fills them and
 * HandleLogNew adds to them. Both ignore what belongs to the other scope. ShowRows draws from
 * _entries, so a change of language can rebuild the texts without another request.
 */
#include "social/ContentLogsView.h"

#include <algorithm>

#include "items/LogTextBuilder.h"
#include "protocol/Clan.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Quests.h"
#include "session/ClanCache.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"

// The tab's number is the index, so the order must match the labels in OnCreate.
static constexpr const char* Scopes[] = {"player", "clan"};  // by tab

void ContentLogsView::OnCreate() {
    auto& box = *node.Get<Box>();
    _list = box.List({.frame = "ui/toast", .padding = Sides(28, 24), .gap = 10, .height = Fill, .name = "logs"});
    _nothing = _list->Content().Text("ui.logs.empty", {.align = Align::Centre, .width = Fill});
    _rows.In(*_list, [](Box& list) { return Ref<Text>(list.Text({.markup = true, .width = Fill, .name = "log"})); });
    _tabs = box.Tabs({"ui.logs.tab.player", "ui.logs.tab.clan"}, [this](int tab) { SelectTab(tab); });
}

void ContentLogsView::OnEnable() {
    Listen(NetworkEvents::OnLogsList, &ContentLogsView::HandleLogsList);
    Listen(NetworkEvents::OnLogNew, &ContentLogsView::HandleLogNew);
    Listen(NetworkEvents::OnRoomReconnected, &ContentLogsView::RequestLogs);
    Listen(NetworkEvents::OnClanInfo, [this](auto&) { HandleClanChanged(); });
    Listen(NetworkEvents::OnClanKicked, [this](auto&) { HandleClanChanged(); });
    Listen(L10n::OnLanguageChanged, &ContentLogsView::ShowRows);
    _tabs->Lock(1, !ClanCache::HasClan());
    SelectTab(0);
}

void ContentLogsView::SelectTab(int tab) {
    _tabs->SelectSilently(tab);
    _scope = Scopes[tab];
    _entries.clear();
    ShowRows();
    // Must follow ShowRows, which shows this text for the emptied list.
    _nothing->Hide();  // nobody knows yet
    RequestLogs();
}

void ContentLogsView::RequestLogs() { NetworkSender::SendLogsRequest(_scope); }

void ContentLogsView::HandleLogsList(const std::string& scope, const std::vector<GameLogEntry>& entries) {
    // An answer for the tab that was left may come late and must not fill this one.
    if (scope != _scope) return;
    _entries.assign(entries.begin(), entries.begin() + std::ptrdiff_t(std::min(entries.size(), MAX_ROWS)));
    ShowRows();
    _list->ScrollTo(0);
}

// One without an id can't be known from others.
void ContentLogsView::HandleLogNew(const std::string& scope, const GameLogEntry& entry) {
    const auto isShown = [&](const GameLogEntry& other) { return !entry.id.empty() && other.id == entry.id; };
    if (scope != _scope || std::ranges::any_of(_entries, isShown)) return;
    _entries.insert(_entries.begin(), entry);
    // One entry comes in at a time, so dropping the last one is enough to keep the limit.
    if (_entries.size() > MAX_ROWS) _entries.pop_back();
    ShowRows();
}

void ContentLogsView::HandleClanChanged() {
    _tabs->Lock(1, !ClanCache::HasClan());
    // Losing the clan while its tab is open leads back to the player's log; otherwise only the
    // lock changes.
    if (!ClanCache::HasClan() && _scope == Scopes[1]) SelectTab(0);
}

void ContentLogsView::ShowRows() {
    _nothing->Show(_entries.empty());
    _rows.Show(_entries, [](Ref<Text>& row, const GameLogEntry& entry) { row->Set(LogTextBuilder::Build(entry)); });
}
