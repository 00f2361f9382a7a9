#include "hud/DeathDialog.h"

#include "actors/Player.h"
#include "engine/Widgets.h"
#include "hud/RemoteInfoPanel.h"
#include "protocol/NetworkEvents.h"
#include "session/ClanCache.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"

DeathDialog::DeathDialog() { closeOnOutsideClick = false; }

void DeathDialog::OnCreate() {
    Listen(Player::OnDied, &DeathDialog::Show);
    Listen(Player::OnRevived, [this] { Close(); });
    Listen(NetworkEvents::OnRespawnDenied, [this] {
        if (IsOpen()) ResetButtons();
    });
}

void DeathDialog::OnBuild() {
    auto& box = Window(*this, "death.dialog.title", {.closes = false, .gap = 36, .width = 880, .name = "death"});
    auto& page = box.Column({.frame = "ui/page", .padding = All(36), .align = Align::Centre});
    _killerText = page.Text({.align = Align::Centre, .name = "killer"});
    page.Text("death.dialog.btn", {.colour = Palette::Quiet, .align = Align::Centre});
    _respawnAtTownButton =
        box.Button("death.dialog.btn_town", [this] { Choose("mainTown"); }, {.width = 560, .name = "respawnTown"});
    _respawnAtClanButton = box.Button("death.dialog.btn_clan", [this] { Choose("clanZone"); },
                                      {.style = ButtonStyle::Blue, .width = 560, .name = "respawnClan"});
}

void DeathDialog::Show(const std::string& killerName) {
    // Who waits for an answer that was lost still knows who it was.
    if (killerName.empty() && IsOpen()) return ResetButtons();
    if (auto* player = PanelDirectory::Get<RemoteInfoPanel>()) player->Close();
    Open();
    _killerText->Set(Literal(L10n::Format("death.dialog.killer", killerName.empty() ? "???" : killerName)));
    _respawnAtClanButton->Show(ClanCache::HasClanZone());
    ResetButtons();
}

void DeathDialog::ResetButtons() { _respawnAtTownButton->reacts = _respawnAtClanButton->reacts = true; }

// One answer at a time: the buttons wait for what the server says.
void DeathDialog::Choose(const char* respawnPoint) {
    _respawnAtTownButton->reacts = _respawnAtClanButton->reacts = false;
    NetworkSender::SendRespawnRequest(GameManager::Username(), respawnPoint);
}
