/*
 * Keeps the records of the other players in step with the server and raises a network event for
 * what changed. Snapshots and single joins pass through ReadRemotePlayer, then either refresh a
 * record in place or go to Join; moves, alone or in batches, end in ApplyRemotePlayerMove. The
 * shared map is changed before the event goes out, so a listener that calls Find sees the new
 * state. Handlers for worn effects write to the local player's data as well.
 */
#include "session/PlayersCache.h"

#include <algorithm>
#include <set>

#include "engine/Numbers.h"
#include "protocol/Players.h"
#include "protocol/Protection.h"
#include "session/GameManager.h"
#include "session/ServerClock.h"

static PlayerObject ReadRemotePlayer(const Fields& in) {
    auto player = in.As<PlayerObject>();
    player.username = in.Required("username");
    in.Place("x", player.x, "y", player.y);
    // Without a health he is as he was, or unhurt: at 0 he would lie there dead.
    const auto known = PlayersCache::Find(player.username);
    // The fallback for a new player is his maximum, but at least 1; a known one at 40 stays at 40.
    // A health of 0 that was really sent is kept.
    const float usual = known ? known->health : std::max(player.maxHealth, 1.0f);
    player.health = in.Or("health", std::optional<float>()).value_or(usual);
    return player;
}

// Hands out the shared record itself, so what a caller writes to it is seen by all who hold it.
std::shared_ptr<PlayerObject> PlayersCache::Find(const std::string& username) {
    const auto found = _players->find(username);
    return found == _players->end() ? nullptr : found->second;
}

// ---- coming and going

// A snapshot refreshes most of what is known of a player who is already here.
static void Refresh(PlayerObject& cached, PlayerObject player) {
    if (player.displayName.empty()) player.displayName = cached.displayName;
    // The whole record is overwritten below, so these fields must first be carried over from the
    // cached one; whatever the snapshot says of them is ignored.
    player.locationId = cached.locationId;
    player.clanRank = cached.clanRank;
    player.directionX = cached.directionX;
    player.directionY = cached.directionY;
    player.level = cached.level;
    player.experience = cached.experience;
    player.gold = cached.gold;
    // Assigns into the existing object instead of swapping the pointer, so that holders of the
    // record see the refresh.
    cached = std::move(player);
}

// Everyone on the map, by keys that mean nothing here: whoever is missing has left. No map means that nobody is here.
void PlayersCache::HandleOtherPlayersRaw(const Value& payload) {
    const std::string local = GameManager::Username();
    std::vector<PlayerObject> present;
    for (const auto& [key, value] : payload.Entries()) {
        if (!value.IsMap()) continue;
        // A record that cannot be used is dropped alone and the rest are still read. Its player is
        // then missing from the list and is treated below as having left.
        try {
            present.push_back(ReadRemotePlayer(Fields(value)));
        } catch (const SkippedRecord&) {
        }
    }

    // The local name counts as seen from the start, so the sweep below does not announce the local
    // player as gone.
    std::set<std::string> seen{local};
    for (const PlayerObject& player : present) {
        if (player.username == local) continue;
        seen.insert(player.username);
        if (const auto cached = Find(player.username)) {
            Refresh(*cached, player);
            NetworkEvents::OnPlayerRemoteTeleport(player.username, {player.x, player.y});
        } else {
            Join(player);
        }
    }
    // Names are copied out first because HandlePlayerLeave erases from the map, which would
    // invalidate the iterator of a loop running over it.
    std::vector<std::string> left;
    for (const auto& [username, player] : *_players)
        if (!seen.contains(username)) left.push_back(username);
    for (const std::string& username : left) HandlePlayerLeave(username);
}

void PlayersCache::HandleNewPlayerJoinRaw(const Fields& in) { Join(ReadRemotePlayer(in)); }

// Puts a new record in place of an older one under the same name; whoever still holds the older
// one gets no more updates through it. Refresh avoids this for players already here.
void PlayersCache::Join(const PlayerObject& player) {
    _players->insert_or_assign(player.username, std::make_shared<PlayerObject>(player));
    NetworkEvents::OnPlayerJoin(player.username, player);
}

// The event is raised even if there was no record under this name; an empty name is ignored.
void PlayersCache::HandlePlayerLeave(const std::string& username) {
    if (username.empty()) return;
    _players->erase(username);
    NetworkEvents::OnPlayerLeave(username);
}

// ---- moving

template <class Message>
static void Place(const Message& message) {
    const auto player = PlayersCache::Find(message.username);
    // A move of someone without a record changes nothing here, though the callers still raise
    // their event.
    if (!player) return;
    player->x = message.x;
    player->y = message.y;
    player->directionX = message.directionX;
    player->directionY = message.directionY;
}

// Leaves the clock alone: a single move and a batch each set it beforehand, the batch once for all
// its rows.
void PlayersCache::ApplyRemotePlayerMove(const PlayerMoveMessage& message) {
    Place(message);
    NetworkEvents::OnPlayerRemoteMove(message);
}

void PlayersCache::HandleRemotePlayerMove(const Fields& in) {
    const auto message = in.As<PlayerMoveMessage>();
    // A time of 0 or less counts as not given and must not shift the clock.
    if (message.serverTime > 0) ServerClock::UpdateServerTimeOffset(message.serverTime);
    ApplyRemotePlayerMove(message);
}

void PlayersCache::HandleRemotePlayerStop(const Fields& in) {
    const auto message = in.As<PlayerStopMessage>();
    if (message.serverTime > 0) ServerClock::UpdateServerTimeOffset(message.serverTime);
    Place(message);
    NetworkEvents::OnPlayerRemoteStop(message);
}

// A row of a batch: username, x, y, direction x, direction y, speed factor and perhaps the move's age in milliseconds
// and its time by the mover's clock.
static void ReadRow(std::span<const Value> cells, int64_t sentAt, PlayerMoveMessage& move) {
    // The first six cells are required. The throw comes before anything is written to the move,
    // and the batch loop goes on with the next row.
    if (cells.size() < 6 || !cells[0].IsText()) throw SkippedRecord();
    move.username = cells[0].Text();
    move.x = ToCoordinate(cells[1]);
    move.y = ToCoordinate(cells[2]);
    move.directionX = ToCoordinate(cells[3]);
    move.directionY = ToCoordinate(cells[4]);
    move.speedFactor = ToFloat(cells[5]);
    const int age = cells.size() > 6 ? std::max(0, ToInt(cells[6])) : 0;
    // Turns the age into a time by the server's clock: sent at 10000 with an age of 150 gives
    // 9850. Negative ages count as 0, and without a send time the result is 0, meaning unknown.
    move.serverTime = sentAt > 0 ? sentAt - age : 0;
    move.clientTime = cells.size() > 7 ? ToLongOr0(cells[7]) : 0;
}

void PlayersCache::HandleMoveBatchRaw(const Fields& in) {
    const Value* rows = in.Find("m");
    if (!rows || !rows->IsList()) return;
    const int64_t sentAt = in.Or("t", int64_t(0));
    if (sentAt > 0) ServerClock::UpdateServerTimeOffset(sentAt);

    // One message serves all rows. ReadRow sets the optional times to 0 when their cells are
    // missing, so none linger from the row before.
    PlayerMoveMessage move;
    for (const Value& row : rows->Items()) {
        try {
            ReadRow(row.Items(), sentAt, move);
        } catch (const SkippedRecord&) {
            continue;
        }
        ApplyRemotePlayerMove(move);
    }
}

// ---- worn effects

// The records of a player: among the others, or the local one.
template <class Change>
static void ChangeRecords(const std::string& username, Change change) {
    if (const auto player = PlayersCache::Find(username)) change(*player);
    if (GameManager::IsLocalPlayer(username)) change(*GameManager::PlayerData());
}

void PlayersCache::HandleVfxAnimRaw(const Fields& in) {
    const std::string username = in.Required("username");
    const int vfxAnim = in.Or("vfxAnim", 0);
    // If the name matches no record, nothing is stored, but the event below is still raised.
    ChangeRecords(username, [&](PlayerObject& player) { player.vfxAnim = vfxAnim; });
    NetworkEvents::OnPlayerVfxAnimUpdate(username);
}

void PlayersCache::HandleVfxNametagRaw(const Fields& in) {
    const std::string username = in.Required("username");
    const int nametag = in.Or("nametag", 0), clanNametag = in.Or("clanNametag", 0);
    ChangeRecords(username, [&](PlayerObject& player) {
        player.nametag = nametag;
        player.clanNametag = clanNametag;
    });
    NetworkEvents::OnPlayerNametagUpdate(username);
}

void PlayersCache::HandleVfxAuraRaw(const Fields& in) {
    const std::string username = in.Required("username"), aura = in.Or("aura", "");
    ChangeRecords(username, [&](PlayerObject& player) { player.aura = aura; });
    NetworkEvents::OnPlayerAuraUpdate(username, aura);
}
