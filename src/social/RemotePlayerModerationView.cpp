/*
 * Builds a mute and a report button and ties them to the player whom the RemoteInfoPanel above
 * shows. OnEnable copies his names, and the buttons read those copies when they are pressed.
 */
#include "social/RemotePlayerModerationView.h"

#include "actors/RemotePlayer.h"
#include "engine/Widgets.h"
#include "hud/RemoteInfoPanel.h"
#include "session/MutedPlayers.h"
#include "social/ReportFrame.h"
#include "ui/PanelDirectory.h"

void RemotePlayerModerationView::OnCreate() {
    auto& row = *node.Get<Box>();
    _muteButton = row.Button("remote.btn.mute_off", [this] { MutedPlayers::Toggle(_targetUsername); },
                             {.style = ButtonStyle::Blue, .once = true, .width = Fill, .name = "mute"});
    _reportButton =
        row.Button("remote.btn.report",
                   [this] { PanelDirectory::Get<ReportFrame>()->SetTarget(_targetUsername, _targetDisplayName); },
                   {.style = ButtonStyle::Red, .width = Fill, .name = "report"});
}

void RemotePlayerModerationView::OnEnable() {
    // There may be no target, or one without data yet; both leave the names empty.
    RemotePlayer* target = node.GetAbove<RemoteInfoPanel>()->Target();
    const PlayerObject* player = target ? target->PlayerData() : nullptr;
    _targetUsername = player ? player->username : "";
    _targetDisplayName = player ? player->DisplayNameOrUsername() : "";
    // Without a user name there is nobody to mute or report, so neither button reacts.
    _muteButton->reacts = _reportButton->reacts = !_targetUsername.empty();
    // Whoever was muted, the label is worked out anew for the present target, so the signal's
    // arguments aren't needed.
    Listen(MutedPlayers::OnMuteChanged, [this](const std::string&, bool) { RefreshMuteLabel(); });
    RefreshMuteLabel();
}

void RemotePlayerModerationView::RefreshMuteLabel() {
    _muteButton->SetLabel(MutedPlayers::IsMuted(_targetUsername) ? "remote.btn.mute_on" : "remote.btn.mute_off");
}
