#include "social/RemotePlayerModerationView.h"

#include "actors/RemotePlayer.h"
#include "engine/Widgets.h"
#include "hud/RemoteInfoPanel.h"
#include "session/MutedPlayers.h"

void RemotePlayerModerationView::OnCreate() {
    _muteButton = node.Get<Box>()->Button("remote.btn.mute_off", [this] { MutedPlayers::Toggle(TargetUsername()); },
                                          {.style = ButtonStyle::Blue, .width = Fill, .name = "mute"});
}

void RemotePlayerModerationView::OnEnable() {
    Listen(MutedPlayers::OnMuteChanged, [this](const std::string&, bool) { RefreshMuteLabel(); });
    RefreshMuteLabel();
}

std::string RemotePlayerModerationView::TargetUsername() const {
    const RemotePlayer* target = node.GetAbove<RemoteInfoPanel>()->Target();
    return target ? target->Username() : std::string();
}

void RemotePlayerModerationView::RefreshMuteLabel() {
    _muteButton->SetLabel(MutedPlayers::IsMuted(TargetUsername()) ? "remote.btn.mute_on" : "remote.btn.mute_off");
}
