/*
 * Shows another player's name, clan, health, equipment and, for members of the same clan, stats.
 * SetTarget stores the player and opens the panel, OnEnable then listens to that one figure, and
 * Refresh redraws whenever its equipment or clan changes. Data that isn't there yet is asked for
 * after opening. The panel closes by itself on a death or when the viewer's clan changes.
 */
#include "hud/RemoteInfoPanel.h"

#include <algorithm>

#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "actors/PvpGuard.h"
#include "actors/RemotePlayer.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "hud/InfoPanelMiddle.h"
#include "hud/PlayerPanel.h"
#include "items/PlayerStatsManager.h"
#include "protocol/Clan.h"
#include "protocol/Mounts.h"
#include "protocol/Players.h"
#include "session/ClanCache.h"
#include "session/NetworkSender.h"

void RemoteInfoPanel::SetTarget(RemotePlayer& player) {
    Close();  // ends the listening to the one before
    _target = player;
    _username = player.Username();
    // Remembered so that OnClanInfo can tell a real change of clan from a mere repeat of the same
    // information.
    _clanId = ClanCache::ClanId();
    // Target and name must be set by now, as OnEnable reads them.
    Open();
    RequestMissingData();
}

void RemoteInfoPanel::OnBuild() {
    auto& box = Window(*this, "ui.player.title", {.name = "player"});
    auto& head = box.Row({.gap = 24});
    auto& names = head.Column({.frame = "ui/toast", .padding = Sides(32, 16), .gap = 4});
    _usernameText =
        names.Heading({}, {.colour = Palette::Gold, .minSize = TextSize::Normal, .lines = 1, .name = "remoteName"});
    _clanText = names.Text({.minSize = TextSize::Small, .lines = 1, .name = "remoteClan"});
    _healthBar = head.Bar({.width = 360, .name = "remoteHealth"});
    _panelMiddle = InfoPanelMiddle::In(box);
    _panelTop = PlayerStatsManager::In(box);
    _whyHidden = box.Text("ui.player.stats_hidden", {.colour = Palette::Quiet, .align = Align::Centre, .width = Fill});
    for (auto& fill : *_moreRows) fill(box.Row());
}

void RemoteInfoPanel::OnEnable() {
    // When the line breaks and comes back, everybody gets a new figure. What lies in front of the panel stays there.
    Listen(NetworkEvents::OnPlayerJoin, [this](const std::string&, const PlayerObject& player) {
        // A join of somebody else, or one without a figure yet, leaves the panel as it is.
        RemotePlayer* figure = IsShown(player.username) ? GamePlayerManager::GetRemotePlayer(player.username) : nullptr;
        if (!figure || figure == Target()) return;
        node.SetActive(false);  // ends the listening to the one before
        _target = *figure;
        // Runs OnEnable again, which listens to the new figure and fills in header and contents.
        node.SetActive(true);
        RequestMissingData();
    });
    // Stands below the first Listen on purpose of order: without target data the panel still hears
    // the join that can bring a new figure.
    if (!_target || !_target->PlayerData()) return;
    Listen(_target->OnEquipmentChanged, &RemoteInfoPanel::Refresh);
    Listen(NetworkEvents::OnRemotePlayerClanUpdate, [this](const std::string& username, const std::string&) {
        if (IsShown(username)) Refresh();
    });
    Listen(NetworkEvents::OnClanInviteRespondResult, [this](const ClanInviteRespondResultMessage& result) {
        if (IsShown(result.targetUsername)) Refresh();
    });
    Listen(NetworkEvents::OnPlayerRemoteDeath, [this](const PlayerDeathMessage& death) {
        if (IsShown(death.username)) Close();
    });
    Listen(Player::OnDied, [this](const std::string&) { Close(); });
    // In another clan others are friends.
    Listen(NetworkEvents::OnClanInfo, [this](const ClanInfoMessage&) {
        if (ClanCache::ClanId() != _clanId) Close();
    });
    Listen(NetworkEvents::OnClanKicked, [this](const ClanKickedMessage&) { Close(); });
    // Name and health are written once for each enabling; Refresh doesn't touch them.
    ShowHeader(*_target->PlayerData());
    Refresh();
}

void RemoteInfoPanel::ShowHeader(const PlayerObject& player) {
    _usernameText->Set(Literal(player.DisplayNameOrUsername()));
    PlayerPanel::ShowHealth(*_healthBar, player);
}

static void LogMount(const PlayerMount& mount) {
    Log::Info(
        Filled("[RemoteInfoPanelMiddle] RefreshSlot mount type={0} evolved={1} evo_rarity='{2}' evo_effect_count={3}",
               mount.mount ? mount.mount->type : "", mount.evolved, mount.evo_rarity, mount.evo_effect.size()));
}

void RemoteInfoPanel::Refresh() {
    // Events can arrive when the figure or its data is gone.
    if (!_target || !_target->PlayerData()) return;
    const PlayerObject& player = *_target->PlayerData();
    const bool isFriend = IsSameClan(player);
    _clanText->Set(Literal(player.clanName));
    _clanText->Show(!player.clanName.empty());
    _panelMiddle->Show(_target->Username(), _target->EquippedItems(), _target->EquippedMounts(), isFriend);
    _whyHidden->Show(!isFriend);
    // Outside the clan the stats are hidden and the text that says why is shown; equipment and
    // clan name appear in either case.
    if (!isFriend) return _panelTop->ShowHiddenStats();
    _panelTop->ApplySnapshot(player, true);
    if (!_target->EquippedMounts().empty()) LogMount(_target->EquippedMounts().back());
}

// Of one who has just come nothing may be known, and of a mount that was saddled just now its bonus may be missing.
void RemoteInfoPanel::RequestMissingData() {
    if (!_target || !_target->PlayerData()) return;
    const auto& mounts = _target->EquippedMounts();
    // Only an evolved mount can lack a bonus: evolved 2 with an empty evo_effect counts, evolved 0
    // doesn't.
    const bool lacksBonus =
        std::ranges::any_of(mounts, [](auto& mount) { return mount.evolved > 0 && mount.evo_effect.empty(); });
    // A missing bonus matters only for a member of the same clan, whose stats are shown. Someone
    // with neither mounts nor items is asked about whatever the clan, so a player who really wears
    // nothing causes a request each time.
    if ((lacksBonus && IsSameClan(*_target->PlayerData())) || (mounts.empty() && _target->EquippedItems().empty()))
        NetworkSender::RequestPlayerRemoteData(_target->Username());
}
