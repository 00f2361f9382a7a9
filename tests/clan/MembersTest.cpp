// Founding a clan, inviting to it, and what its members may do about each other.

#include "PanelTest.h"
#include "ReadsNotices.h"
#include "actors/RemotePlayer.h"
#include "clan/BuildingConfirmCostUI.h"
#include "clan/ClanInviteDialog.h"
#include "clan/ClanMemberMenu.h"
#include "clan/ClanNotices.h"
#include "clan/ContentClanView.h"
#include "clan/CreateClanPanel.h"
#include "clan/RemoteContentClanView.h"
#include "engine/Input.h"
#include "engine/Text.h"
#include "hud/RemoteInfoPanel.h"
#include "hud/UIManager.h"
#include "items/PlayerCurrencyManager.h"
#include "protocol/Clan.h"
#include "protocol/ClanPets.h"
#include "protocol/ClanTerritory.h"
#include "protocol/NetworkEvents.h"
#include "session/ClanCache.h"
#include "session/PlayersCache.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"

namespace {

// Feeds clan news to the panels and checks what they show and ask for. A test hands data to
// ClanCache's Raw handlers or raises NetworkEvents directly, lets the app turn where the outcome
// needs a frame, then finds elements on the Canvas by name and looks up requests in server. The
// fixture holds the clock and makes ann the local player with 99 green diamonds, which the checks
// on rank and price build on. RemoteClan, further down, extends it for the panel of another
// player.
struct Clans : PanelTest, ReadsNotices {
    Clans() {
        Clock::HoldForTest();
        L10n::LoadLanguage("en");
        PlayerObject player;
        player.username = "ann", player.green_diamond = 99;
        GameManager::SetPlayerData(player);
    }

    // The clan told of has two members, so slots = 2 makes it full and the default 20 leaves room.
    // It carries no member list.
    static void TellClan(const std::string& rank, const std::string& id = "c", int slots = 20) {
        const Value clan = Value::Map({{"id", id}, {"name", "Foxes"}, {"memberCount", 2}, {"maxSlots", slots}});
        ClanCache::HandleClanInfoRaw(Fields(Value::Map({{"hasClan", true}, {"clan", clan}, {"myRank", rank}})));
    }
};

TEST_F(Clans, ANameHasPlainSigns) {
    // These mark the bounds: 3 signs are enough and 20 still pass, punctuation included.
    for (const char* good : {"abc", "Foxes!", "~twenty-signs-long~!"})
        EXPECT_TRUE(CreateClanPanel::IsNameValid(good)) << good;
    // In turn: empty, one sign short, longer than 20, with a space, and with a letter outside
    // ASCII. The last is 4 letters or 6 bytes long, within the bounds either way, so only the
    // letter itself can be the reason.
    for (const char* bad : {"", "ab", "~twenty-one-signs-lo~!", "two words", "Rừng"})
        EXPECT_FALSE(CreateClanPanel::IsNameValid(bad)) << bad;
}

TEST_F(Clans, AClanIsFoundedOnceAndPaidFor) {
    AddPanel<CreateClanPanel>().Open();
    app.Turn();
    static_cast<Input*>(Canvas::Find("newClanName"))->Set("Foxes");
    EXPECT_FALSE(Canvas::Find("foundClan")->Reacts()) << "one diamond is missing";
    // 99 + 1 = 100 meets the price, so the name typed above can now be sent.
    PlayerCurrencyManager::AddDiamond(CurrencyType::green_diamond, 1);
    Press("foundClan");
    EXPECT_EQ(server.Sent("createClan")["name"].Text(), "Foxes");
    // The button is dead while an answer is outstanding, or a second tap would ask for, and pay
    // for, a second clan.
    EXPECT_FALSE(Canvas::Find("foundClan")->Reacts());
    // A reconnect has to release the button, because a player whose answer went missing could
    // otherwise never try again.
    NetworkEvents::OnRoomReconnected();
    EXPECT_TRUE(Canvas::Find("foundClan")->Reacts()) << "the answer was lost";

    // The clan's name holds an opening bold tag on purpose: the message has to show it as plain
    // signs and not let it style the text. newGreenDiamond is the balance after paying and takes
    // the place of the local 100.
    ClanCache::HandleClanResultRaw(Fields(Json::Read(
        R"({"success": true, "action": "create", "clan": {"id": "c", "name": "<b>Foxes"}, "newGreenDiamond": 0})")));
    app.Turn();
    EXPECT_FALSE(Canvas::Find("foundClan"));
    EXPECT_EQ(Canvas::Find("content")->ShownText(), "The clan <b>Foxes is founded. You lead it.");
    EXPECT_EQ(PlayerCurrencyManager::Balance(CurrencyType::green_diamond), 0);
}

TEST_F(Clans, RanksDecideWhatIsOffered) {
    ClanMemberMenu& menu = AddPanel<ClanMemberMenu>();
    // own is the local player's rank, name and theirs belong to the member tapped, and offers
    // lists the expected buttons in order, a space after each. Spelling is forgiven: " Leader"
    // counts as leader and "War-Chief" as war_chief. An empty rank counts as member, so set_member
    // is left out, just as a deputy isn't offered set_deputy. A deputy may kick a member but not
    // another deputy, and a rank without special rights, such as co_leader, leaves only the mute.
    const struct {
        const char *own, *name, *theirs, *offers;
    } cases[] = {
        {"leader", "bob", "deputy", "set_war_chief set_member transfer_leader kick voice_mute "},
        {" Leader", "bob", "War-Chief", "set_deputy set_member transfer_leader kick voice_mute "},
        {"leader", "bob", "", "set_deputy set_war_chief transfer_leader kick voice_mute "},
        {"deputy", "bob", "member", "kick voice_mute "},
        {"deputy", "bob", "DEPUTY", "voice_mute "},
        {"co_leader", "bob", "member", "voice_mute "},
        {"war_chief", "bob", "member", "voice_mute "},
        {"leader", "ann", "leader", "disband "},
        {"deputy", "ann", "deputy", "leave "},
    };
    for (const auto& [own, name, theirs, offers] : cases) {
        TellClan(own);
        ClanMemberData member;
        // Name and id are set alike, so the rows with ann mean the player himself by either of
        // them. He gets a way out instead of actions on others: disband for the leader, leave for
        // a deputy.
        member.username = member.playerId = name, member.rank = theirs;
        menu.Show(member);
        std::string offered;
        menu.node.Each<Button>(
            [&](Button& button) {
                // Closing has nothing to do with rank, so that button is kept out of the
                // comparison.
                if (button.node.name != "close") offered += button.node.name + " ";
            },
            true);
        EXPECT_EQ(offered, offers) << own << " and " << theirs;
    }
}

TEST_F(Clans, HandingOverAsksFirst) {
    ClanMemberMenu& menu = AddPanel<ClanMemberMenu>();
    TellClan("leader");
    ClanMemberData member;
    // Id and name differ here, so that the request at the end proves it names the member by id.
    member.playerId = "db-bob", member.username = "bob";
    menu.Show(member);
    Press("transfer_leader");
    // The first press only puts the question; nothing may be sent before it is confirmed.
    EXPECT_EQ(server.CountSent("clanTransferLeaderRequest"), 0);
    TellClan("leader");  // something else changed meanwhile
    // The question has to outlive the clan news above and still know whom it was asked about.
    Press("confirm");
    EXPECT_EQ(server.Sent("clanTransferLeaderRequest")["targetPlayerId"].Text(), "db-bob");
}

TEST_F(Clans, AMembersMenuStaysOpenUntilARankChanges) {
    ClanMemberMenu& menu = AddPanel<ClanMemberMenu>();
    // Reports a clan whose list holds just this one member and tells whether the menu is still
    // open. No turn passes in between, so the menu has to close while the news is being handled.
    const auto isOpenAfter = [&](const char* own, const char* name, const char* theirs) {
        const Value member = Value::Map({{"username", name}, {"rank", theirs}});
        ClanCache::HandleClanInfoRaw(Fields(Value::Map({{"hasClan", true},
                                                        {"clan", Value::Map({{"name", "Foxes"}})},
                                                        {"members", Value::List({member})},
                                                        {"myRank", own}})));
        return menu.IsOpen();
    };
    // Each row starts from a leader looking at the member bob. The first changes nothing. The
    // others change the player's own rank, then bob's rank, then drop bob from the list, and each
    // makes the buttons on show out of date.
    const struct {
        const char *own, *name, *theirs;
        bool staysOpen;
    } cases[] = {
        {"leader", "bob", "member", true},
        {"deputy", "bob", "member", false},
        {"leader", "bob", "deputy", false},
        {"leader", "eve", "member", false},
    };
    for (const auto& [own, name, theirs, staysOpen] : cases) {
        // Puts the starting state back before the menu opens, because the row before left other
        // ranks in the cache. The result doesn't matter here.
        isOpenAfter("leader", "bob", "member");
        ClanMemberData bob;
        bob.username = "bob", bob.rank = "member";
        menu.Show(bob);
        EXPECT_EQ(isOpenAfter(own, name, theirs), staysOpen) << own << " and " << name << ", " << theirs;
    }
}

TEST_F(Clans, AfterARaidTheFiguresAreAskedForOnce) {
    Box& page = canvas.node.AddChild("page", false).Add<Box>();
    page.node.Add<ContentClanView>();
    TellClan("member");
    page.Show();
    // Requests made while the page opened don't count; the sums below start from zero.
    server.sent.clear();
    ClanPetData foreign, own;
    foreign.clanId = "d", own.clanId = "c";
    // The losses fall at 0, 0.2 and 0.4 s. Nothing has been sent at 0.6 s and one request at 0.8
    // s, so each loss starts the wait anew, and that wait lies between 0.2 and 0.4 s.
    for (int i = 0; i < 3; ++i) {
        NetworkEvents::OnClanObjectDestroyed("tower");
        app.TurnFor(0.2);
    }
    // A pet of clan d must neither cause a request nor prolong the wait already running, or the
    // check 0.2 s later would still find none.
    NetworkEvents::OnClanPetUpdated(foreign);
    EXPECT_EQ(server.CountSent("getPlayerClan"), 0);
    app.TurnFor(0.2);
    EXPECT_EQ(server.CountSent("getPlayerClan"), 1);
    // A pet of the player's own clan does count, and with the earlier wait over it leads to a
    // second request.
    NetworkEvents::OnClanPetUpdated(own);
    app.TurnFor(0.4);
    EXPECT_EQ(server.CountSent("getPlayerClan"), 2);
}

TEST_F(Clans, WhatTheServerDoesNotExplainIsPutIntoWords) {
    AddPanel<CreateClanPanel>();
    canvas.node.Add<ClanNotices>();
    Box& page = canvas.node.AddChild("page", false).Add<Box>();
    page.node.Add<ContentClanView>();
    // The page is still hidden, so the words have to come as a notice. The server sends a bare
    // code, which is looked up among the texts.
    NetworkEvents::OnClanKicked({.message = "clan_disbanded"});
    EXPECT_EQ(notice, L10n::Get("msg.clan_disbanded")) << "nobody looks at the clan";
    NetworkEvents::OnClanInviteRespondResult({.message = "clan_invite_declined", .targetUsername = "bob"});
    EXPECT_EQ(notice, "bob declines your invitation.");
    // Emptied so that the last check can tell whether something said on the page was repeated as a
    // notice.
    notice.clear();
    page.Show();
    // Raises an event while the page is visible and returns the message shown after one turn.
    const auto said = [&](auto& event, const auto& message) {
        event(message);
        app.Turn();
        return Canvas::Find("content")->ShownText();
    };
    // Without any field set, the kind of event alone decides the words: being removed has its own
    // text, while a failed result gets the general refusal.
    EXPECT_EQ(said(NetworkEvents::OnClanKicked, ClanKickedMessage()), L10n::Get("msg.clan_kicked"));
    EXPECT_EQ(said(NetworkEvents::OnClanResult, ClanResultMessage()), L10n::Get("msg.refused"));
    ClanMemberActionResultMessage result;
    result.success = true, result.action = "transfer_leader_received";
    EXPECT_EQ(said(NetworkEvents::OnClanMemberActionResult, result), L10n::Get("msg.clan_leader_received"));
    // The same result is used again as a failure. No reason comes with it, so the general refusal
    // stands in.
    result.success = false, result.action = "kick";
    EXPECT_EQ(said(NetworkEvents::OnClanMemberActionResult, result), L10n::Get("msg.refused"));
    EXPECT_EQ(notice, "") << "once is enough";
}

TEST_F(Clans, LandIsOfferedToAClanWithoutAny) {
    PanelDirectory::Add<BuildingConfirmCostUI>("clanCost");
    PanelDirectory::Build(canvas.node);
    Box& page = canvas.node.AddChild("page", false).Add<Box>();
    page.node.Add<ContentClanView>();
    // Tells of the clan anew with or without land; the rank is leader unless given.
    const auto tell = [](bool hasZone, const char* rank = "leader") {
        const Value clan = Value::Map({{"id", "c"}, {"name", "Foxes"}, {"hasZone", hasZone}});
        ClanCache::HandleClanInfoRaw(Fields(Value::Map({{"hasClan", true}, {"clan", clan}, {"myRank", rank}})));
    };
    tell(true);
    page.Show();
    EXPECT_FALSE(Canvas::Find("foundLand")) << "it lies on another map";
    tell(false, "member");
    EXPECT_FALSE(Canvas::Find("foundLand")) << "he may not";
    tell(false);
    Press("foundLand");
    // The first press only asks for the price. The land itself is requested once the quote has
    // come back and been confirmed.
    EXPECT_EQ(server.Sent("clanCostQuoteRequest")["action"].Text(), "create_zone");
    EXPECT_EQ(server.CountSent("clanBuildZoneRequest"), 0);
    NetworkEvents::OnClanCostQuote({.action = "create_zone", .ok = true, .canAfford = true});
    Press("confirmCost");
    EXPECT_EQ(server.CountSent("clanBuildZoneRequest"), 1);
    EXPECT_FALSE(Canvas::Find("foundLand")->Reacts()) << "a second tap would ask for the price again";
    // Fresh clan news that still shows no land frees the button, so that a failed attempt can be
    // repeated.
    tell(false);
    EXPECT_TRUE(Canvas::Find("foundLand")->Reacts());
}

TEST_F(Clans, ARefusalOfLandIsNeverWithoutWords) {
    Box& page = canvas.node.AddChild("page", false).Add<Box>();
    page.node.Add<ContentClanView>();
    TellClan("leader");
    page.Show();
    // The order of preference: success says nothing, a known code uses the game's own text even if
    // the server sent one, an unknown code uses the server's text, and without that the general
    // refusal is shown.
    const struct {
        ClanZoneResultMessage result;
        std::string said;
    } cases[] = {
        {{.ok = true, .code = "news"}, ""},
        {{.code = "near_clan", .message = "too near"}, L10n::Get("clan.zone.near_clan")},
        {{.code = "news", .message = "Not on Sundays."}, "Not on Sundays."},
        {{.code = "news"}, L10n::Get("msg.refused")},
    };
    for (const auto& [result, said] : cases) {
        NetworkEvents::OnClanZoneResult(result);
        app.Turn();
        const Element* message = Canvas::Find("content");
        // No message element counts as empty text. The successful row has to come first for this,
        // while no earlier refusal can still be on show.
        EXPECT_EQ(message ? message->ShownText() : "", said);
    }
}

TEST_F(Clans, TheLastInvitationIsAnswered) {
    AddPanel<ClanInviteDialog>();
    ClanInviteReceivedMessage invite{.inviterUsername = "bob", .clanName = "Owls", .clanId = "o"};
    NetworkEvents::OnClanInviteReceived(invite);
    // The second invitation takes the place of the first before anything is answered. Its name
    // again holds a tag that must appear as plain signs.
    invite.clanName = "<b>Elks", invite.clanId = "e";
    NetworkEvents::OnClanInviteReceived(invite);
    app.Turn();
    EXPECT_EQ(Canvas::Find("invitation")->ShownText(), "bob invites you to the clan <b>Elks.");
    Press("accept");
    EXPECT_EQ(server.Sent("clanInviteRespond"), Value::Map({{"clanId", "e"}, {"accepted", true}}));
    // Only clan e gets an answer; the replaced invitation isn't even declined.
    EXPECT_EQ(server.CountSent("clanInviteRespond"), 1);
}

// ---- another player's panel

struct RemoteClan : Clans {
    RemotePlayer* figure = nullptr;
    RemoteInfoPanel* panel = nullptr;

    // The row is registered before the panel is built from the directory, and bob is put into
    // PlayersCache first because his figure is made from the entry found there.
    RemoteClan() {
        RemoteInfoPanel::AddRow<RemoteContentClanView>();
        PanelDirectory::Add<RemoteInfoPanel>("player");
        PanelDirectory::Build(canvas.node);
        panel = PanelDirectory::Get<RemoteInfoPanel>();
        PlayersCache::HandleNewPlayerJoinRaw(Fields(Json::Read(R"({"username": "bob"})")));
        figure = &Loop::Root().AddChild("bob").Add<RemotePlayer>(PlayersCache::Find("bob"));
    }
    // Offered means that the button exists at all; one that is waiting out a lock still counts.
    static bool IsOffered() { return Canvas::Find("invite") != nullptr; }
};

TEST_F(RemoteClan, WhoMayInviteSeesWhenTheOtherMayJoin) {
    TellClan("member");
    panel->SetTarget(*figure);
    EXPECT_FALSE(IsOffered());
    // The rank would do, but 2 of 2 places are taken.
    TellClan("war-chief", "c", 2);
    EXPECT_FALSE(IsOffered()) << "there is no room";
    TellClan("war-chief");
    EXPECT_TRUE(IsOffered());
    // Offering the button also asks the server whether bob is barred from joining for a while.
    EXPECT_EQ(server.Sent("clanJoinLockQuery")["username"].Text(), "bob");

    // Reports a lock that ends the given number of milliseconds from now.
    const auto lock = [](const char* username, int64_t ms) {
        ClanCache::HandleClanJoinLockStateRaw(
            Fields(Value::Map({{"username", username}, {"lockedUntil", Clock::WallMs() + ms}})));
    };
    // A lock on somebody else must leave bob's button alone.
    lock("eve", 5000);
    EXPECT_TRUE(Canvas::Find("invite")->Reacts());
    // 2500 ms are shown as 3 s. After 1.1 s, 1400 ms are left and shown as 2 s; after 1.5 s more
    // the lock is over and the usual words return.
    lock("bob", 2500);
    EXPECT_FALSE(Canvas::Find("invite")->Reacts());
    EXPECT_EQ(Canvas::Find("invite")->ShownText(), "00:00:03");
    app.TurnFor(1.1);
    EXPECT_EQ(Canvas::Find("invite")->ShownText(), "00:00:02");
    app.TurnFor(1.5);
    EXPECT_EQ(Canvas::Find("invite")->ShownText(), L10n::Get("clan.btn.invite"));
    Press("invite");
    EXPECT_EQ(server.Sent("clanInviteRequest")["targetUsername"].Text(), "bob");
    // Dead until the result arrives; a refusal then allows another try.
    EXPECT_FALSE(Canvas::Find("invite")->Reacts());
    NetworkEvents::OnClanInviteResult({false, "refused"});
    EXPECT_TRUE(Canvas::Find("invite")->Reacts());
}

TEST_F(RemoteClan, WhoAcceptsAnInvitationBelongsToTheClanAtOnce) {
    TellClan("leader");
    panel->SetTarget(*figure);
    // The answer names bob but no clan, so the name shown for him has to come from the player's
    // own cached clan.
    ClanCache::HandleClanInviteRespondResultRaw(Fields(Json::Read(R"({"success": true, "targetUsername": "bob"})")));
    app.Turn();
    ASSERT_TRUE(Canvas::Find("remoteClan"));
    EXPECT_EQ(Canvas::Find("remoteClan")->ShownText(), "Foxes");
    EXPECT_FALSE(IsOffered());
}

TEST_F(RemoteClan, ThePanelStaysOpenWhileTheClanIsTheSame) {
    TellClan("leader");
    canvas.node.Add<UIManager>();
    panel->SetTarget(*figure);
    // For a moment no clan is known at all. The panel must not take this gap for a change of clan.
    ClanCache::Clear();  // somebody joined, and the server is asked again
    TellClan("leader");
    EXPECT_TRUE(panel->IsOpen());
    // The name is still Foxes; the different id alone closes the panel.
    TellClan("leader", "other");
    EXPECT_FALSE(panel->IsOpen());
}

TEST(Countdown, RoundsUpToWholeSeconds) {
    // 3601500 ms are 1 h and 1.5 s, hence 2 s at the end, while an exact 59000 stays 59. Hours may
    // take three digits, and a time already past shows zero.
    for (const auto& [ms, shown] : {std::pair(3601500, "01:00:02"), std::pair(59000, "00:00:59"),
                                    std::pair(360000000, "100:00:00"), std::pair(-5, "00:00:00")})
        EXPECT_EQ(RemoteContentClanView::FormatCountdown(ms), shown);
}

}  // namespace
