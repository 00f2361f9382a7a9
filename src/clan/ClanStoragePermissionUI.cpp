/*
 * Shows a toggle for each rank of the clan and passes every tick on to the server. ShowFor clears
 * the rows and asks about one storehouse; the answer reaches HandlePermission, which fills them. A
 * tick is sent and followed by a new question, so its outcome comes back the same way.
 */
#include "clan/ClanStoragePermissionUI.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "protocol/Clan.h"
#include "protocol/ClanTerritory.h"
#include "protocol/NetworkEvents.h"
#include "session/ClanCache.h"
#include "session/ClanRank.h"
#include "session/NetworkSender.h"

void ClanStoragePermissionUI::OnBuild() {
    auto& box = Window(*this, "title.panel.storage_permission", {.width = 880, .name = "storagePermissionPanel"});
    _rows.In(box.Column({.frame = "ui/page", .padding = All(32), .gap = 20}), [](Box& rows) {
        auto& row = rows.Row();
        return RankRow{row.Text({.width = Fill}), row.Toggle({}, nullptr, {.width = Fit})};
    });
}

// What was allowed at the last opening may not be any more.
void ClanStoragePermissionUI::ShowFor(const std::string& objectId) {
    // Comes before the question: HandlePermission compares answers with this id, and a reconnect
    // asks with it again.
    _objectId = objectId;
    _canEdit = false;
    _alwaysRank = "leader";
    Open();
    _rows.Show(std::vector<std::string>(), [](RankRow&, const std::string&) {});
    _ranks.clear();
    NetworkSender::SendClanStoragePermGet(objectId);
}

void ClanStoragePermissionUI::OnEnable() {
    Listen(NetworkEvents::OnClanStoragePermission, &ClanStoragePermissionUI::HandlePermission);
    Listen(NetworkEvents::OnClanKicked, [this](auto&) { Close(); });
    Listen(NetworkEvents::OnRoomReconnected, [this] { NetworkSender::SendClanStoragePermGet(_objectId); });
}

void ClanStoragePermissionUI::HandlePermission(const ClanStoragePermissionMessage& message) {
    // An answer that names another storehouse is late and is dropped; one without an id is taken
    // as meant for this one.
    if (!message.objectId.empty() && message.objectId != _objectId) return;
    // A message without this field leaves the last value standing. A leader may edit whatever was
    // said.
    if (message.hasCanEdit) _canEdit = message.canEdit;
    if (ClanCache::HasRank({"leader"})) _canEdit = true;
    if (!message.alwaysRank.empty()) _alwaysRank = message.alwaysRank;
    std::vector<std::string> ranks = message.allRanks;
    std::erase(ranks, "");
    _rows.Show(ranks, [&](RankRow& row, const std::string& rank) {
        const bool isAlways = rank == _alwaysRank;
        row.name->Set(Literal(ClanRank::Localized(rank)));
        // Silently, as onChange would send a change and ask again, and that answer would lead back
        // here.
        row.toggle->SetSilently(isAlways || std::ranges::count(message.ranks, rank) > 0);
        row.toggle->node.name = "rank_" + rank;
        // The rank that is always allowed stays ticked, even for the leader.
        row.toggle->reacts = !isAlways && _canEdit;
        row.toggle->onChange = [this, rank](bool allowed) { Send(rank, allowed); };
    });
    std::string allowed;
    for (const std::string& rank : message.ranks) allowed += (allowed.empty() ? "" : ", ") + rank;
    // The new ranks are stored and compared with the former ones in one step. The same ranks in
    // the same order mean that only ticks can have changed.
    if (std::exchange(_ranks, ranks) == ranks) return Log::Info("[StoragePerm] cập nhật tick: [" + allowed + "]");
    Log::Info(Filled("[StoragePerm] dựng {0} dòng · canEdit={1} · đang bật: [{2}]", ranks.size(),
                     _canEdit ? "True" : "False", allowed));
}

// Refused, it goes back to what the server says: so that is asked for each time.
void ClanStoragePermissionUI::Send(const std::string& rank, bool allowed) {
    Log::Info(Filled("[StoragePerm] tick {0} → {1} (rương {2})", rank, allowed ? "True" : "False", _objectId));
    NetworkSender::SendClanStoragePermSet(_objectId, rank, allowed);
    NetworkSender::SendClanStoragePermGet(_objectId);
}
