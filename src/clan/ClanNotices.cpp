/*
 * Turns the server's news about the clan into text for the player. Kicks and member actions go
 * through Show, which uses a dialog while the clan view is shown and a passing notice otherwise.
 * Answers to invitations are always a notice.
 */
#include "clan/ClanNotices.h"

#include "clan/ContentClanView.h"
#include "engine/Numbers.h"
#include "protocol/Clan.h"
#include "protocol/Players.h"
#include "session/GameManager.h"
#include "session/PlayersCache.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/PromptManager.h"

// A server may say nothing at all. Its text may name the player whom it is about.
static std::string Said(const std::string& message, const char* otherwise, const std::string& username = "") {
    // A player who isn't in the cache is named by the username itself.
    const auto player = PlayersCache::Find(username);
    return Filled(L10n::GetServerMsg("msg", message, otherwise), player ? player->DisplayNameOrUsername() : username);
}

static void Show(const std::string& said) {
    if (ContentClanView::IsShown())
        PromptManager::ShowMessage("character.clan", Literal(said));
    else
        Notify(said);
}

void ClanNotices::OnCreate() {
    Listen(NetworkEvents::OnClanKicked,
           [](const ClanKickedMessage& kicked) { Show(Said(kicked.message, "msg.clan_kicked")); });
    Listen(NetworkEvents::OnClanMemberActionResult, [](const ClanMemberActionResultMessage& result) {
        // Successful actions stay silent, except when the lead has been received.
        if (!result.success || result.action == "transfer_leader_received")
            Show(Said(result.message, result.success ? "msg.clan_leader_received" : "msg.refused",
                      result.targetUsername));
    });
    Listen(NetworkEvents::OnClanInviteRespondResult, [](const ClanInviteRespondResultMessage& result) {
        // A failure can concern the player's own answer or somebody else's, and the text used in
        // place of a missing message differs accordingly.
        const bool isOwnAnswer = result.targetUsername == GameManager::Username();
        const char* refusal = isOwnAnswer ? "msg.clan_invite_gone" : "msg.clan_invite_declined";
        Notify(Said(result.message, result.success ? "" : refusal, result.targetUsername));
    });
}
