/*
 * Ties voice chat to the player's stay in the world: loaded player data picks the room, and
 * destruction clears it.
 */
#include "voice/VoiceSession.h"

#include "protocol/NetworkEvents.h"
#include "session/AuthSession.h"
#include "session/GameManager.h"
#include "session/MapSession.h"
#include "session/ServerConfig.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "voice/VoiceChatManager.h"

void VoiceSession::OnCreate() {
    Listen(NetworkEvents::OnPlayerDataLoaded, &VoiceSession::SyncRoom);
    Listen(VoiceChatManager::Instance->UserError, [](const char* key) { Notify(L10n::Get(key)); });
}

void VoiceSession::OnDestroy() {
    // The manager may already be gone when the world is torn down.
    if (const auto voice = VoiceChatManager::Instance) voice->SetRoom("", "");
}

// The switches still stand as somebody left them, perhaps another player: they are set before there is a room to join.
void VoiceSession::SyncRoom() {
    const PlayerObject* player = GameManager::PlayerData();
    if (!player || MapSession::CurrentMapId().empty()) return;
    VoiceChatManager& voice = *VoiceChatManager::Instance;
    // exchange returns the old flag, so the defaults are set once, at the first load that gets
    // this far; later loads leave the player's own switches alone.
    if (!std::exchange(_loginDefaultsApplied, true)) voice.ApplyLoginDefaults(!player->clanName.empty());
    const auto server = ServerConfig::SelectedServer();
    voice.SetRoom(server && !server->Id.empty() ? server->Id : "default", AuthSession::Username());
}
