/*
 * Shows the ranking of players or clans as a podium of three, a scrolling list and a row for
 * oneself. Opening the panel or changing the tab first draws the last answer kept for that tab and
 * then asks the server again. The answer goes into _cached and, if its tab is still open,
 * RefreshUI() draws it. Cards, list rows and the own row are all Lines, so Bind() fills each of
 * them.
 */
#include "hud/LeaderboardPanelUI.h"

#include <algorithm>
#include <span>

#include "hud/AvatarSnapshotService.h"
#include "hud/Medal.h"
#include "protocol/Cosmetics.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Rankings.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "ui/Shortened.h"

void LeaderboardPanelUI::OnBuild() {
    auto& box = Window(*this, "ui.menu.leaderboard", {.name = "leaderboardPanel"});
    _tabs = box.Tabs({"leaderboard.title.player", "leaderboard.title.clan"}, [this](int) { ShowTab(); });
    auto& podium = box.Row({.valign = VAlign::Bottom});
    // From left to right second, first, third, with the winner in the middle. They are stored by
    // place, so _topCards[0] is the first place, just as entries[0] is.
    for (const int place : {2, 1, 3}) _topCards[size_t(place - 1)] = BuildTopCard(podium, place);
    // Five rows of 112 with four gaps of 12 make 608. Up to seven entries can follow the podium,
    // and the rest is reached by scrolling.
    constexpr float FiveRows = 5 * 112 + 4 * 12;
    _rows.In(box.List({.height = FiveRows, .name = "ranks"}), [](Box& list) { return BuildRow(list, "ui/page"); });
    _self = BuildRow(box, "ui/toast");
    _self.name->node.name = "ownName";
    _self.rank->node.name = "ownRank";
}

LeaderboardPanelUI::Line LeaderboardPanelUI::BuildTopCard(Box& podium, int place) {
    // The cards stand on a common bottom line, so 48 more height lifts the winner's medal above
    // the others. The avatar stays at the bottom of its stage.
    const float raisedBy = place == 1 ? 48 : 0;
    auto& card = podium.Column({.frame = "ui/page", .padding = All(16), .gap = 8, .align = Align::Centre});
    Medal::In(card).ShowPlace(place);
    auto& stage = card.Layers({.width = Fill, .height = 208 + raisedBy});
    auto& avatar = stage.Add<AvatarView>({.at = At::Bottom, .width = 204, .height = 208});
    auto& name = card.Text({.minSize = TextSize::Small,
                            .bold = true,
                            .align = Align::Centre,
                            .lines = 1,
                            .width = Fill,
                            .name = "top" + std::to_string(place)});
    auto& merit = card.Row({.gap = 8, .width = Fit});
    auto& icon = merit.Image("Icons/Inline/war_merit");
    // No rank text here, as the medal shows the place; Bind() therefore tests rank before it
    // writes.
    return {avatar, nullptr, name, merit.Text({.colour = Palette::DarkGold, .width = Fit}), icon};
}

LeaderboardPanelUI::Line LeaderboardPanelUI::BuildRow(Box& box, const char* frame) {
    auto& row = box.Row({.frame = frame, .padding = Sides(32, 8), .height = 112, .name = "rank"});
    auto& rank = row.Text(
        {.size = TextSize::Heading, .minSize = TextSize::Small, .align = Align::Centre, .lines = 1, .width = 96});
    auto& avatar = AvatarView::InFrame(row);
    auto& name = row.Text({.minSize = TextSize::Small, .lines = 1, .width = Fill});
    auto& icon = row.Image("Icons/Inline/war_merit");
    return {avatar, rank, name, row.Text({.width = Fit}), icon};
}

void LeaderboardPanelUI::OnEnable() {
    Listen(NetworkEvents::OnLeaderboardResult, &LeaderboardPanelUI::OnLeaderboardResult);
    Listen(NetworkEvents::OnRoomReconnected, &LeaderboardPanelUI::RequestLeaderboard);  // the answer was lost
    Listen(NetworkEvents::OnPlayerAvatarLoaded, [this](auto&) { RefreshUI(); });
    AvatarSnapshotService::RefreshSelf();
    // Selected silently, with ShowTab() called by hand, so that opening draws and asks whichever
    // tab was open before.
    _tabs->SelectSilently(int(LeaderboardTab::Player));
    ShowTab();
}

// What is known at once, and soon what is true now.
void LeaderboardPanelUI::ShowTab() {
    RefreshUI();
    RequestLeaderboard();
}

void LeaderboardPanelUI::RequestLeaderboard() {
    NetworkSender::SendGetLeaderboard(Tab() == LeaderboardTab::Clan ? "clan" : "player");
}

void LeaderboardPanelUI::OnLeaderboardResult(const LeaderboardResultMessage& result) {
    // Other types are dropped, or the next line would file them as players.
    if (result.type != "player" && result.type != "clan") return;
    const auto tab = result.type == "clan" ? LeaderboardTab::Clan : LeaderboardTab::Player;
    // Filed by the type in the answer and not by the open tab. When someone changes tabs before
    // the answer comes, it still lands in its own place and does not overwrite what is on the
    // screen.
    _cached[size_t(tab)] = result;
    if (tab == Tab()) RefreshUI();
}

// ---- the board

std::vector<LeaderboardPanelUI::Entry> LeaderboardPanelUI::EntriesOf(const LeaderboardResultMessage& board) const {
    std::vector<Entry> entries;
    // The open tab decides which list is read, so the board must be the one cached for that tab. A
    // clan's name stands in for the username too.
    if (Tab() == LeaderboardTab::Clan)
        for (const auto& [rank, clanName, merit, avatar] : board.clans)
            entries.push_back({std::to_string(rank), clanName, merit, avatar, clanName});
    else
        for (const auto& player : board.players)
            entries.push_back({std::to_string(player.rank), player.DisplayNameOrUsername(), player.warMerit,
                               player.avatar, player.username});
    return entries;
}

void LeaderboardPanelUI::RefreshUI() {
    const auto& cached = _cached[size_t(Tab())];
    std::vector<Entry> entries = cached ? EntriesOf(*cached) : std::vector<Entry>();
    // At least three, at most ten: no entries become three empty ones, 7 stay 7, and 25 are cut to
    // 10. The lower bound is what allows the podium to index entries and the list to skip the
    // first three; with 7 entries the list shows 4.
    entries.resize(std::clamp(entries.size(), _topCards.size(), MaxDisplayCount));
    for (size_t i = 0; i < _topCards.size(); ++i) Bind(_topCards[i], entries[i]);
    _rows.Show(std::span(entries).subspan(_topCards.size()),
               [this](Line& line, const Entry& entry) { Bind(line, entry); });
    RefreshSelfRow(cached ? &*cached : nullptr);
}

void LeaderboardPanelUI::RefreshSelfRow(const LeaderboardResultMessage* board) {
    const PlayerObject* player = GameManager::PlayerData();
    // Without an answer or player data the own row shows a dash for the rank, and the empty name
    // makes Bind() hide the avatar.
    if (!board || !player) return Bind(_self, {.rank = "—"});
    const bool isClan = Tab() == LeaderboardTab::Clan;
    // A rank of 0 or less is shown as "?". On the clan tab someone without a clan has an empty
    // name, and so gets the placeholder and no avatar.
    Bind(_self, {.rank = board->myRank > 0 ? std::to_string(board->myRank) : "?",
                 .name = isClan ? player->clanName : player->DisplayNameOrUsername(),
                 .merit = board->myMerit,
                 .avatar = board->myClanAvatar,
                 .username = player->clanName});
    // Must follow Bind(), which has just put the clan's avatar into the same view; on the player
    // tab the own figure replaces it.
    if (!isClan) AvatarSnapshotService::RenderSelfInto(*_self.avatar);
}

void LeaderboardPanelUI::Bind(Line& line, const Entry& entry) const {
    if (line.rank) line.rank->Set(Literal(entry.rank));
    line.name->Set(Literal(entry.name.empty() ? "---" : entry.name));
    line.merit->Set(Literal(Shortened(entry.merit)));
    line.meritIcon->Set(Tab() == LeaderboardTab::Clan ? "Icons/Inline/clan_war_merit" : "Icons/Inline/war_merit");
    // The lines are used again for other entries, so an empty place has to hide the avatar that an
    // earlier entry may have left there.
    if (entry.name.empty())
        AvatarSnapshotService::HideAvatar(*line.avatar);
    else
        AvatarSnapshotService::RenderInto(entry.avatar, entry.username, *line.avatar);
}
