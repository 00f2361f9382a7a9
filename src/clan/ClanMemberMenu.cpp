/*
 * Lists what the player can do about one member and runs the entry that is tapped. Show keeps a
 * copy of the member and the player's own rank, and OnEnable makes a button of each entry from
 * Actions. The entries depend on both ranks, so the menu closes as soon as clan news no longer
 * agrees with the copies. It also closes on the result of a member action or when a kick is
 * reported.
 */
#include "clan/ClanMemberMenu.h"

#include <algorithm>

#include "protocol/Clan.h"
#include "session/ClanCache.h"
#include "session/ClanRank.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/PromptManager.h"
#include "voice/VoiceChatManager.h"

void ClanMemberMenu::Show(const ClanMemberData& member) {
    // Both are stored before Open(), because OnEnable builds the name and the buttons from them.
    _member = member;
    _myRank = ClanCache::MyRank();
    Open();
}

// He is still there, and what can be done about him is the same.
bool ClanMemberMenu::IsAsShown() const {
    const ClanInfoMessage* clan = ClanCache::LastInfo();
    // Without clan information the answer is false too, and the menu closes. A member made deputy
    // in the meantime no longer matches, since his buttons would be those for the old rank.
    return clan && ClanCache::MyRank() == _myRank && std::ranges::any_of(clan->members, [this](const auto& member) {
               return member.username == _member.username && member.rank == _member.rank;
           });
}

void ClanMemberMenu::OnBuild() {
    auto& box = Window(*this, "clan.member", {.width = 720});
    _actionName = box.Text({.align = Align::Centre, .name = "memberName"});
    _buttons.In(box.Column(), [](Box& column) { return Ref<Button>(column.Button("", {}, {.width = Fill})); });
}

void ClanMemberMenu::OnEnable() {
    Listen(NetworkEvents::OnClanInfo, [this](auto&) {
        if (!IsAsShown()) Close();
    });
    Listen(NetworkEvents::OnClanMemberActionResult, [this](auto&) { Close(); });
    Listen(NetworkEvents::OnClanKicked, [this](auto&) { Close(); });
    _actionName->Set(Literal(_member.DisplayNameOrUsername() + " (" + ClanRank::Localized(_member.rank) + ")"));
    _buttons.Show(Actions(), [this](Ref<Button>& button, const Action& action) {
        button->node.name = Label(action.label).LastWord();
        button->SetLabel(action.label);
        button->SetStyle(action.style);
        // The action belongs to a temporary list that is gone after Show, so run is copied into
        // the handler. The menu closes first, and a question that run asks comes after it.
        button->onClick = [this, run = action.run] {
            Close();
            run();
        };
    });
}

std::vector<ClanMemberMenu::Action> ClanMemberMenu::Actions() {
    // On oneself there is a single entry: the leader can disband the clan, anybody else can leave
    // it.
    if (_member.username != GameManager::Username()) return ActionsOnOther();
    if (ClanCache::HasRank({"leader"}))
        return {{"clan.action.disband", ButtonStyle::Red, [this] {
                     Ask("clan.action.disband", L10n::Get("clan.confirm.disband"), NetworkSender::SendClanDisband);
                 }}};
    return {{"clan.action.leave", ButtonStyle::Red,
             [this] { Ask("clan.action.leave", L10n::Get("clan.confirm.leave"), NetworkSender::SendClanLeave); }}};
}

std::vector<ClanMemberMenu::Action> ClanMemberMenu::ActionsOnOther() {
    const std::string own = ClanRank::Normalized(ClanCache::MyRank());
    // An empty rank counts as member, so such a player isn't offered the rank of member again.
    const std::string rank = _member.rank.empty() ? "member" : ClanRank::Normalized(_member.rank);
    const std::string playerId = _member.playerId, name = _member.DisplayNameOrUsername();
    std::vector<Action> actions;
    const auto offerRank = [&](const char* label, const char* newRank) {
        // The entry runs long after this method has returned, so it takes playerId and newRank by
        // value, though offerRank itself works by reference.
        if (rank != newRank)
            actions.push_back({label, ButtonStyle::Gold, [=] { NetworkSender::SendClanSetRank(playerId, newRank); }});
    };
    if (own == "leader") {
        offerRank("clan.action.set_deputy", "deputy");
        offerRank("clan.action.set_war_chief", "war_chief");
        offerRank("clan.action.set_member", "member");
        actions.push_back({"clan.action.transfer_leader", ButtonStyle::Blue, [this, playerId, name] {
                               Ask("clan.action.transfer_leader",
                                   L10n::Format("clan.confirm.transfer_leader", Literal(name)),
                                   [playerId] { NetworkSender::SendClanTransferLeader(playerId); });
                           }});
    }
    // A deputy can remove a member or a war_chief, but neither the leader nor another deputy.
    if (own == "leader" || (own == "deputy" && rank != "leader" && rank != "deputy"))
        actions.push_back({"clan.action.kick", ButtonStyle::Red, [=] { NetworkSender::SendClanKickMember(playerId); }});
    // Muting goes by name, so without a name there is nothing to offer.
    if (!name.empty()) actions.push_back(VoiceAction(name));
    return actions;
}

ClanMemberMenu::Action ClanMemberMenu::VoiceAction(const std::string& name) {
    // Read when the menu is built. The tap sets the opposite of this value, so it does what the
    // label promised even if the state changed since.
    const bool isMuted = VoiceChatManager::IsNameMuted(name);
    return {isMuted ? "clan.action.voice_unmute" : "clan.action.voice_mute", ButtonStyle::Blue, [isMuted, name] {
                VoiceChatManager::SetNameMuted(name, !isMuted);
                const char* notice = isMuted ? "voice.toast.player_unmuted" : "voice.toast.player_muted";
                Notify(L10n::Format(notice, name));
            }};
}

void ClanMemberMenu::Ask(const char* action, const std::string& question, std::function<void()> run) {
    PromptManager::ShowConfirm(*this, action, question, std::move(run));
}
