/*
 * Shows a clan invitation and sends the player's answer to the server. It listens from its
 * creation on, so a message from the server opens it. Both buttons and the back key lead to
 * Answer, which sends the reply for the clan in _clanId and closes.
 */
#include "clan/ClanInviteDialog.h"

#include "engine/Widgets.h"
#include "protocol/Clan.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"

void ClanInviteDialog::OnCreate() {
    closeOnOutsideClick = false;  // only a button is an answer
    covers = Covers::Nothing;
    Listen(NetworkEvents::OnClanInviteReceived, &ClanInviteDialog::Show);
}

void ClanInviteDialog::OnBuild() {
    auto& box = Window(*this, "clan.invite.title", {.closes = false, .gap = 36, .width = 880});
    _message = box.Column({.frame = "ui/page", .padding = All(36)})
                   .Text({.align = Align::Centre, .markup = true, .name = "invitation"});
    auto& answers = box.Row({.gap = 32});
    _decline = answers.Button("clan.btn.no", [this] { Answer(false); },
                              {.style = ButtonStyle::Blue, .width = Fill, .name = "decline"});
    _accept = answers.Button("clan.btn.yes", [this] { Answer(true); }, {.width = Fill, .name = "accept"});
}

void ClanInviteDialog::Show(const ClanInviteReceivedMessage& invite) {
    // Read before Open(), since afterwards a fresh opening could no longer be told from a repeat.
    const bool wasOpen = IsOpen();
    Open();
    // The exchange stores the new id and yields the old one. A repeat from the same clan in an
    // open dialog leaves a press under way alone.
    if (std::exchange(_clanId, invite.clanId) != invite.clanId || !wasOpen) {  // a finger there meant what was before
        _decline->ForgetPress();
        _accept->ForgetPress();
    }
    _message->Set(
        L10n::Format("clan.invite.msg", Literal(invite.InviterDisplayOrUsername()), Literal(invite.clanName)));
}

void ClanInviteDialog::Answer(bool accepted) {
    NetworkSender::SendClanInviteRespond(_clanId, accepted);
    Close();
}
