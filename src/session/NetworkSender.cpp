/*
 * Builds the requests that need more than one line and carries them to the room. What goes out
 * with a map ends in SendMap, which drops it without a room, writes the log line if there is one,
 * and tells LostAnswers once Room::Send has returned true. SendNil reports to LostAnswers in the
 * same way, SendAlone does not. Three questions look into a cache first and, on a hit, raise the
 * answer's event themselves instead of asking the server.
 */
#include "session/NetworkSender.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Utf8.h"
#include "protocol/Clan.h"
#include "protocol/Cosmetics.h"
#include "protocol/Quests.h"
#include "session/ClanCache.h"
#include "session/Cosmetics.h"
#include "session/GameManager.h"
#include "session/LostAnswers.h"
#include "session/Protection.h"
#include "session/Room.h"

std::string NetworkSender::SessionId() { return _room ? _room->SessionId() : ""; }

// ---- how a request goes out

static void Say(std::string_view line, const Value& payload) {
    // Placeholders count the map's entries from 0, so a log line depends on their order: with
    // username first and playerItemId second, {1} is the item.
    std::vector<TextArgument> values;
    for (const Value::Entry& entry : payload.Entries()) values.emplace_back(entry.value.ToText());
    Log::Info("[NetworkSender] " + Filled(line, values));
}

void NetworkSender::SendMap(Text type, const Value& map, Text logLine) {
    if (!_room) return;
    if (!logLine.empty()) Say(logLine, map);
    if (_room->Send(type, map)) LostAnswers::HandleRequest(type);
}

void NetworkSender::Send(Text type, Entries entries, Text logLine) {
    if (_room) SendMap(type, Value::Map(entries), logLine);
}

void NetworkSender::SendAbout(Text type, Entries entries, Text logLine) {
    // The list must not be empty, and its first entry must hold the id as text. Further ids are
    // not checked here.
    if (!entries.begin()->value.Text().empty()) Send(type, entries, logLine);
}

void NetworkSender::SendAlone(Text type) {
    if (_room) _room->Send(type);
}

void NetworkSender::SendNil(Text type) {
    if (_room && _room->Send(type, nullptr)) LostAnswers::HandleRequest(type);
}

Value NetworkSender::LocalUsername() {
    const PlayerObject* player = GameManager::PlayerData();
    return player ? Value(player->username) : Value();
}

// ---- requests with a shape of their own

void NetworkSender::SendPlayerMoveData(Vec2 position, Vec2 playerDirection, float velocityVariable, float deltaTime,
                                       int64_t clientTimeMs) {
    if (!_room) return;
    Value move = Value::Map({{"positionX", position.x},
                             {"positionY", position.y},
                             {"directionX", playerDirection.x},
                             {"directionY", playerDirection.y},
                             {"speedFactor", velocityVariable},
                             {"deltaTime", deltaTime}});
    // A time of 0 or less leaves the key out: the map then has six entries, not seven.
    if (clientTimeMs > 0) move.Set("clientTime", clientTimeMs);
    SendMap("move", move);
}

void NetworkSender::SendAttackPlayerRequest(Text targetUsername, bool isPartialContact) {
    Value attack = Value::Map({{"targetUsername", targetUsername}});
    if (isPartialContact) attack.Set("isPartialContact", true);
    SendMap("attackPlayerRequest", attack);
}

Value NetworkSender::BuildAutoFarmConfig(const AutoFarmConfigData* config) {
    const AutoFarmConfigData usual;
    const AutoFarmConfigData& chosen = config ? *config : usual;
    return Value::Map({{"tiles", Value::ListOf(chosen.tiles)},
                       {"radius", chosen.radius},
                       {"sell", Value::ListOf(chosen.sell)},
                       {"kill", Value::ListOf(chosen.kill)}});
}

// Trimmed before SendAbout looks at it, so a code of nothing but blanks becomes empty and is not
// sent.
void NetworkSender::SendRedeemGiftcode(Text code) { SendAbout("redeem_giftcode", {{"code", Utf8::Trimmed(code)}}); }

// Stored before it is sent, so without a room the setting waits for a later SendUnansweredSetting.
// A second change overwrites the first.
void NetworkSender::SendSavePlayerSetting(Text language, float soundVolume, float musicVolume) {
    *_unansweredSetting =
        Value::Map({{"language", language}, {"soundVolume", soundVolume}, {"musicVolume", musicVolume}});
    SendUnansweredSetting();
}

void NetworkSender::SendUnansweredSetting() {
    if (!_room || !IsSettingUnanswered()) return;
    // Logged here and not through Send: the map sent there has the one entry `settings`, and {1}
    // and {2} would have no value.
    Say("SendSavePlayerSetting → lang={0} sound={1} music={2}", *_unansweredSetting);
    Send("save_player_setting", {{"settings", *_unansweredSetting}});
}

bool NetworkSender::SendEatSoup(Text soupId) {
    if (!_room) return false;
    if (soupId.empty()) {
        Log::Warning("[NetworkSender] SendEatSoup: soupId is null or empty — aborted.");
        return false;
    }
    if (Protection::GetActiveSoup()) {
        Log::Warning("[NetworkSender] SendEatSoup: soup buff already active — request blocked.");
        return false;
    }
    Send("eat_soup", {{"soupId", soupId}, {"userName", LocalUsername()}}, "SendEatSoup → soupId={0} userName={1}");
    return true;
}

void NetworkSender::SendCraftingItemWithOutfits(Text playerItemId, Text itemType, const Texts& selectedOutfitIds) {
    // The list's size is joined to the line because {3} would stand for the list itself. The
    // joined string is a temporary, but it lasts until Send returns.
    Send("craftingItem",
         {{"username", LocalUsername()},
          {"playerItemId", playerItemId},
          {"itemType", itemType},
          {"selectedOutfitIds", Value::ListOf(selectedOutfitIds)}},
         "SendCraftingItemWithOutfits → rune={1} type={2} outfits=" + std::to_string(selectedOutfitIds.size()));
}

void NetworkSender::SendRefineRune(Text itemId, Text statKey) {
    if (!_room) return;
    if (itemId.empty() || statKey.empty())
        return Log::Warning("[NetworkSender] SendRefineRune: itemId hoặc statKey rỗng — aborted.");
    Send("refine_rune", {{"itemId", itemId}, {"statKey", statKey}, {"userName", LocalUsername()}});
}

void NetworkSender::SendQuestSubmit(Text questId, Text playerItemId, int amount) {
    // An empty item or an amount of 0 or less leaves its key out: amount 3 without an item goes as
    // questId and amount.
    Value quest = Value::Map({{"questId", questId}});
    if (!playerItemId.empty()) quest.Set("playerItemId", playerItemId);
    if (amount > 0) quest.Set("amount", amount);
    SendMap("quest_submit", quest);
}

void NetworkSender::SendAssembleOutfit(const Texts& skinIds) {
    if (!_room) return;
    if (skinIds.size() != 5) return Log::Warning("[NetworkSender] SendAssembleOutfit: cần đúng 5 skinIds.");
    Send("assemble_outfit", {{"skinIds", Value::ListOf(skinIds)}}, "SendAssembleOutfit → 5 skins");
}

void NetworkSender::SendMarketDelist(Text playerItemId, Text playerMountId, Text playerOutfitId) {
    Value listed = Value::Map();
    if (!playerItemId.empty()) listed.Set("playerItemId", playerItemId);
    if (!playerMountId.empty()) listed.Set("playerMountId", playerMountId);
    if (!playerOutfitId.empty()) listed.Set("playerOutfitId", playerOutfitId);
    // Logged from the arguments, since positions in the map shift with what is set: a mount alone
    // would be entry 0 and be printed as the item. The room is checked here because this line
    // comes before SendMap's own check.
    if (_room)
        Log::Info(Filled("[NetworkSender] SendMarketDelist → itemId={0} mountId={1} outfitId={2}", playerItemId,
                         playerMountId, playerOutfitId));
    SendMap("market_delist", listed);
}

void NetworkSender::SendNpcTrade(Text tradeId) {
    if (!_room) return;
    if (tradeId.empty()) return Log::Warning("[NetworkSender] SendNpcTrade: tradeId is null or empty — aborted.");
    Send("npc_trade", {{"tradeId", tradeId}, {"userName", LocalUsername()}}, "SendNpcTrade → tradeId={0}");
}

void NetworkSender::SendClanStorageWithdraw(Text storageItemId, int quantity) {
    if (storageItemId.empty()) return;
    Value slot = Value::Map({{"storageItemId", storageItemId}});
    if (quantity > 0) slot.Set("quantity", quantity);
    // With quantity 0 the map holds the id alone and {1} would have no value, so the number is
    // joined to the line.
    SendMap("clanStorageWithdrawRequest", slot, "SendClanStorageWithdraw → slot {0} qty=" + std::to_string(quantity));
}

// ---- questions whose answer may be known already

void NetworkSender::SendLoadPlayerSkins() {
    // The event is raised inside this call, even without a room, so a listener has to be in place
    // before it asks. It is given a copy of the cached list.
    if (const auto* skins = Cosmetics::CachedPlayerSkins())
        return NetworkEvents::OnPlayerSkinsLoaded(std::vector(*skins));
    SendLoadPlayerSkinsForce();
}

void NetworkSender::SendLoadPlayerOutfits() {
    if (const auto* outfits = Cosmetics::CachedPlayerOutfits())
        return NetworkEvents::OnPlayerOutfitsLoaded(std::vector(*outfits));
    SendLoadPlayerOutfitsForce();
}

void NetworkSender::SendGetPlayerClan() {
    // Once a clan is cached, the server is not asked again here. After a reconnect NetworkManager
    // uses SendGetPlayerClanForce, because the clan may have changed meanwhile.
    if (const ClanInfoMessage* info = ClanCache::LastInfo()) return NetworkEvents::OnClanInfo(ClanInfoMessage(*info));
    if (_room) Log::Info("[NetworkSender] SendGetPlayerClan");
    SendAlone("getPlayerClan");
}

void NetworkSender::SendGetPlayerClanForce() {
    if (_room) Log::Info("[NetworkSender] SendGetPlayerClanForce (bypass cache)");
    SendAlone("getPlayerClan");
}
