// What requests look like to the server, and when they are not sent at all.

#include <gtest/gtest.h>

#include "ScriptedRoom.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "protocol/Clan.h"
#include "protocol/Protection.h"
#include "protocol/Quests.h"
#include "session/APIGame.h"
#include "session/ClanCache.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "session/Protection.h"
#include "session/ServerClock.h"

namespace {

// With the kinds of numbers that the server tells apart: 1, 1L, 1.5f.
std::string Shown(const Value& value) {
    // Works through maps and lists by calling itself, so kinds show at every depth: a list of 1.5f
    // inside a map becomes {key: [1.5f]}. Entries keep the order in which the value gives them,
    // which makes their order part of what the tests compare.
    std::string text;
    // Puts the comma before every part but the first, which it knows by the text still being
    // empty.
    const auto add = [&text](const std::string& part) { text += (text.empty() ? "" : ", ") + part; };
    switch (value.GetKind()) {
        case Value::Kind::Nil: return "nil";
        case Value::Kind::Text: return "'" + value.ToText() + "'";
        case Value::Kind::Long: return value.ToText() + "L";
        case Value::Kind::Float: return value.ToText() + "f";
        case Value::Kind::Map:
            for (auto& [key, entry] : value.Entries()) add(key.ToText() + ": " + Shown(entry));
            return "{" + text + "}";
        case Value::Kind::List:
            for (auto& item : value.Items()) add(Shown(item));
            return "[" + text + "]";
        // Plain integers and booleans carry no mark, as in 3 and True, so an integer can't pass
        // for a long or a float.
        default: return value.ToText();
    }
}

// Joins NetworkSender to a scripted room that keeps what it is sent, so a test can ask, then
// compare the text from Sent. The player is named first because some requests add that name by
// themselves.
struct RequestsTest : testing::Test {
    RequestsTest() {
        PlayerObject player;
        player.username = "ann";
        GameManager::SetPlayerData(player);
        // Lines are collected with their line ends, so a test can compare the whole log and notice
        // a line too many.
        Log::SetListener([this](Log::Level, std::string_view line) { log += std::string(line) + "\n"; });
        NetworkSender::SetRoom(server.Join());
    }
    ~RequestsTest() override {
        // The room and the log listener are static and would outlast the fixture, so both let go
        // here, before the members they point to are destroyed.
        NetworkSender::SetRoom(nullptr);
        Log::SetListener(nullptr);
    }

    // All that was sent since the last question.
    std::string Sent() {
        // Takes the list and leaves an empty one behind, so the next call starts afresh. A request
        // without a payload shows its type alone, while one with a nil payload shows "nil" after
        // it; several are joined by " + ".
        std::string all;
        for (const auto& [type, payload] : std::exchange(server.sent, {}))
            all += (all.empty() ? "" : " + ") + type + (payload ? " " + Shown(*payload) : "");
        return all;
    }

    App app;
    ScriptedRoom server;
    std::string log;
};

using Sender = NetworkSender;

TEST_F(RequestsTest, EachFormOfPayload) {
    // The places are tiles, radius, sell and kill, as the expected text shows. The request is
    // given a pointer to it, and with nullptr in its place the config goes out with empty lists
    // and a radius of 10.
    const AutoFarmConfigData farm{{"tree"}, 3, {}, {"boar"}};
    // Each case pairs a call with the exact text of what it sends, kinds included. The stone's
    // value 12 must leave as 12f while its tier stays 3, a quantity of -3 becomes 1, and the scope
    // 'Clan' becomes 'player'. The gift code loses the white space at its ends but keeps the space
    // inside.
    const struct {
        std::function<void()> ask;
        std::string sent;
    } cases[] = {
        // a type alone, with nil, with an empty map
        {[] { Sender::SendMarketMyListings(); }, "market_my_listings"},
        {[] { Sender::SendQuestClaim(); }, "quest_claim nil"},
        {[] { Sender::SendClanLeave(); }, "clanLeaveRequest {}"},
        // kinds of values, in order
        {[] { APIGame::SendPlayerMoveData({1.5f, -2}, {0, -1}, 1, 0.25f); },
         "move {positionX: 1.5f, positionY: -2f, directionX: 0f, directionY: -1f, speedFactor: 1f, deltaTime: 0.25f}"},
        {[] { Sender::SendPlayerMoveData({}, {}, 0, 0, 1766620800000); },
         "move {positionX: 0f, positionY: 0f, directionX: 0f, directionY: 0f, speedFactor: 0f, deltaTime: 0f, "
         "clientTime: 1766620800000L}"},
        {[] { Sender::SendStoneEnhance("i1", "health", 0, 12, 3); },
         "stone_enhance {itemId: 'i1', statKey: 'health', index: 0, value: 12f, tier: 3}"},
        {[] { Sender::SendClanInviteRespond("c1", true); }, "clanInviteRespond {clanId: 'c1', accepted: True}"},
        {[] { Sender::SendAssembleOutfit({"a", "b", "c", "d", "a"}); },
         "assemble_outfit {skinIds: ['a', 'b', 'c', 'd', 'a']}"},
        {[] { Sender::SendSavePlayerSetting("vi", 0.5f, 1); },
         "save_player_setting {settings: {language: 'vi', soundVolume: 0.5f, musicVolume: 1f}}"},
        {[&] { Sender::SendAutoFarmStart(&farm); },
         "auto_farm_start {config: {tiles: ['tree'], radius: 3, sell: [], kill: ['boar']}}"},
        {[] { Sender::SendAutoFarmConfig(nullptr); },
         "auto_farm_config {config: {tiles: [], radius: 10, sell: [], kill: []}}"},
        // the player's own name
        {[] { Sender::SendEquipItem("new", ""); },
         "equip_item {equipItemId: 'new', unEquipItemId: '', userName: 'ann'}"},
        // no text is nil, except where the server wants one
        {[] { Sender::SendEquipItem("new", {}); },
         "equip_item {equipItemId: 'new', unEquipItemId: nil, userName: 'ann'}"},
        {[] { Sender::SendClanCostQuote("create_zone", {}); },
         "clanCostQuoteRequest {action: 'create_zone', objectId: nil}"},
        {[] { Sender::SendMarketList("item", 5, "i", {}, {}); },
         "market_list {type: 'item', price: 5, playerItemId: 'i', playerMountId: '', playerOutfitId: ''}"},
        // entries that are there only when they say something
        {[] { Sender::SendAttackPlayerRequest("bob", false); }, "attackPlayerRequest {targetUsername: 'bob'}"},
        {[] { Sender::SendAttackPlayerRequest("bob", true); },
         "attackPlayerRequest {targetUsername: 'bob', isPartialContact: True}"},
        {[] { Sender::SendQuestSubmit("q", "", 0); }, "quest_submit {questId: 'q'}"},
        {[] { Sender::SendQuestSubmit("q", "i", 2); }, "quest_submit {questId: 'q', playerItemId: 'i', amount: 2}"},
        {[] { Sender::SendMarketDelist("", "", "o"); }, "market_delist {playerOutfitId: 'o'}"},
        {[] { Sender::SendClanStorageWithdraw("s", 0); }, "clanStorageWithdrawRequest {storageItemId: 's'}"},
        // values that are put right
        {[] { Sender::SendSellItem("i", false, -3); },
         "sell_item {userName: 'ann', itemId: 'i', isMount: False, quantity: 1}"},
        {[] { Sender::SendLogsRequest("Clan"); }, "logs_request {scope: 'player'}"},
        {[] { Sender::SendRedeemGiftcode(" \tTET 2026\n"); }, "redeem_giftcode {code: 'TET 2026'}"},
    };
    // Sent empties the list each time, so a case that fails leaves nothing behind for the next
    // one.
    for (const auto& [ask, sent] : cases) {
        ask();
        EXPECT_EQ(Sent(), sent);
    }
}

TEST_F(RequestsTest, WhatNamesNothingIsNotSent) {
    // Each call lacks one thing it needs: a name is empty or blank, an amount is 0 or -1, or there
    // are four skins where the case above sends five. SendEatSoup also has to tell its caller that
    // nothing was sent.
    const std::function<void()> refused[] = {
        [] { Sender::SendPotionUse(""); },
        [] { Sender::SendStoneEnhance("i", "", 0, 1, 1); },
        [] { Sender::SendClanStorageDeposit("i", 1, ""); },
        [] { Sender::SendClanStoragePermSet("o", "", true); },
        [] { Sender::SendClanUpkeepDeposit("i", 0); },
        [] { Sender::SendClanUpkeepWithdraw("wood", -1); },
        [] { Sender::SendRedeemGiftcode("  "); },
        [] { Sender::SendAssembleOutfit({"a", "b", "c", "d"}); },
        [] { Sender::SendRefineRune("i", ""); },
        [] { Sender::SendNpcTrade(""); },
        [] { EXPECT_FALSE(Sender::SendEatSoup("")); },
    };
    // One comparison is enough for all: a request that slipped through would show up by its type.
    for (const auto& ask : refused) ask();
    EXPECT_EQ(Sent(), "");

    // These may be empty.
    Sender::SendGardenClose("");
    // A quantity of 0 goes out here, while above a quantity of 1 without an object did not: for a
    // deposit it is the object that has to be named.
    Sender::SendClanStorageDeposit("i", 0, "o");
    EXPECT_EQ(Sent(),
              "gardenCloseRequest {objectId: ''} + "
              "clanStorageDepositRequest {playerItemId: 'i', quantity: 0, objectId: 'o'}");
}

TEST_F(RequestsTest, LogLinesAreFilledFromTheRequest) {
    // Drops what was logged while the fixture was set up, since the log is compared as a whole.
    log.clear();
    Sender::SendClanSetRank("p7", "deputy");
    // The outfits are logged by their number, 2, and not by their names.
    Sender::SendCraftingItemWithOutfits("r1", "helmet", {"a", "b"});
    EXPECT_EQ(log,
              "[NetworkSender] SendClanSetRank → target=p7 rank=deputy\n"
              "[NetworkSender] SendCraftingItemWithOutfits → rune=r1 type=helmet outfits=2\n");
}

TEST_F(RequestsTest, BeforeTheServerHasNamedThePlayerTheNameIsNil) {
    // Takes away the player that the fixture set. The name must then be nil and not an empty text,
    // which the server would see as another value.
    loginState.ClearAll();
    Sender::SendUnEquipItem("i");
    EXPECT_EQ(Sent(), "unequip_item {id: 'i', userName: nil}");
}

TEST_F(RequestsTest, OneSoupAtATime) {
    EatSoupResultMessage soup;
    soup.success = true;
    // In milliseconds, so the soup lasts for another second and still counts at the next request.
    soup.expireAt = ServerNowMs() + 1000;
    EXPECT_TRUE(Sender::SendEatSoup("pho"));
    Protection::Apply(soup);
    EXPECT_FALSE(Sender::SendEatSoup("pho"));
    // Lifts the block, so the same soup can be asked for again.
    Protection::ClearStaleSoupState();
    EXPECT_TRUE(Sender::SendEatSoup("pho"));
    // Three were asked for, and the one in the middle was refused before it reached the room.
    EXPECT_EQ(server.sent.size(), 2u);
}

TEST_F(RequestsTest, WithoutARoomOnlyKnownAnswersCome) {
    std::string heard;
    const auto listener = NetworkEvents::OnClanInfo.Subscribe([&](auto&) { heard += "clan "; });
    NetworkSender::SetRoom(nullptr);
    // The listener and the log are compared together below: without a room these requests neither
    // raise an event nor log a line.
    log.clear();
    Sender::SendGetPlayerClan();
    Sender::SendChat("hello?");
    Sender::SendClanLeave();
    EXPECT_FALSE(Sender::SendEatSoup("pho"));
    EXPECT_EQ(heard + log, "");

    // That the player has no clan is an answer too. Once the cache holds it, SendGetPlayerClan
    // raises the event from there and needs no room.
    ClanCache::HandleClanInfoRaw(Fields(Value::Map({{"hasClan", false}})));
    // Forgets what the line above may have raised, so that what is heard next comes from the
    // request.
    heard.clear();
    Sender::SendGetPlayerClan();
    EXPECT_EQ(heard, "clan ");
    listener->End();
}

}  // namespace
