/*
 * Offers a button that invites the player shown in the surrounding RemoteInfoPanel, and turns it
 * into a countdown while that player is locked out of joining clans. OnEnable takes the name and
 * subscribes to the events, most of which lead to Refresh. Refresh decides whether the button
 * shows and asks the server about the lock; both the cached time and the later answer end in
 * ApplyLockToButton.
 */
#include "clan/RemoteContentClanView.h"

#include "actors/RemotePlayer.h"
#include "engine/Widgets.h"
#include "hud/RemoteInfoPanel.h"
#include "protocol/Clan.h"
#include "protocol/Players.h"
#include "session/ClanCache.h"
#include "session/NetworkSender.h"
#include "session/ServerClock.h"
#include "ui/Durations.h"

static constexpr const char* InviteLabel = "clan.btn.invite";

void RemoteContentClanView::OnCreate() {
    _inviteClanBtn = node.Get<Box>()->Button(InviteLabel,
                                             [this] {
                                                 NetworkSender::SendClanInviteRequest(_username);
                                                 // Keeps a second tap from sending another
                                                 // invitation. A refusal switches the button on
                                                 // again, and so does ApplyLockToButton when it finds
                                                 // no lock.
                                                 _inviteClanBtn->reacts = false;
                                             },
                                             {.width = Fill, .name = "invite"});
}

void RemoteContentClanView::OnEnable() {
    RemotePlayer* target = node.GetAbove<RemoteInfoPanel>()->Target();
    _username = target ? target->Username() : "";
    Listen(NetworkEvents::OnClanInfo, [this](auto&) { Refresh(); });
    Listen(NetworkEvents::OnClanInviteResult, [this](const ClanInviteResultMessage& result) {
        if (!result.success) _inviteClanBtn->reacts = true;
    });
    Listen(NetworkEvents::OnClanInviteRespondResult, [this](const ClanInviteRespondResultMessage& result) {
        if (result.success) Refresh();
    });
    Listen(NetworkEvents::OnRemotePlayerClanUpdate, [this](const std::string& username, auto&) {
        if (username == _username) Refresh();
    });
    Listen(NetworkEvents::OnClanJoinLockState, [this](const std::string& username, int64_t lockedUntil) {
        if (username != _username) return;
        _lockedUntilMs = lockedUntil;
        ApplyLockToButton();
    });
    Refresh();
}

void RemoteContentClanView::Refresh() {
    RemotePlayer* target = node.GetAbove<RemoteInfoPanel>()->Target();
    const PlayerObject* player = target ? target->PlayerData() : nullptr;
    const bool canBeInvited = player && player->clanName.empty() && ClanCache::CanInvite();
    _inviteClanBtn->Show(canBeInvited);
    // The countdown has to stop here, or its next tick would go on working at a hidden button.
    if (!canBeInvited) return CancelLater("lock");
    // The cached time serves until the answer to the query comes in and replaces it.
    _lockedUntilMs = ClanCache::GetClanJoinLockedUntil(_username);
    NetworkSender::SendClanJoinLockQuery(_username);
    ApplyLockToButton();
}

void RemoteContentClanView::ApplyLockToButton() {
    const int64_t now = ServerNowMs();
    const bool isLocked = now < _lockedUntilMs;
    _inviteClanBtn->reacts = !isLocked;
    if (isLocked) {
        const int64_t left = _lockedUntilMs - now;
        _inviteClanBtn->SetLabel(Literal(FormatCountdown(left)));
        // Comes back after a second, or sooner if less is left: with 400 ms to go it waits 0.4 s,
        // so the button is freed on time.
        Later("lock", std::min(1.0, double(left) / 1000), [this] { ApplyLockToButton(); });
    } else {
        _inviteClanBtn->SetLabel(InviteLabel);
        CancelLater("lock");
    }
}

// Rounds up: 1 ms gives (1 + 999) / 1000 = 1 second, and so does 1000 ms, so a running lock
// doesn't show zero.
std::string RemoteContentClanView::FormatCountdown(int64_t ms) { return HoursMinutesSeconds((ms + 999) / 1000); }
