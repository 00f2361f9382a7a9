#include "hud/DeathDialog.h"

#include "actors/Player.h"
#include "engine/Widgets.h"
#include "protocol/Clan.h"
#include "protocol/Protection.h"
#include "session/ClanCache.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "ui/CanvasOrder.h"
#include "ui/L10n.h"

void DeathDialog::OnBuild() {
    auto& box = Window(*this, "death.dialog.title",
                       {.closes = false,
                        .gap = 36,
                        .at = At::Bottom,  // below the fallen figure
                        .width = 880,
                        .margin = {.bottom = 420},
                        .name = "death"});
    node.element->SetOrder(CanvasOrder::Death);
    auto& page = box.Column({.frame = "ui/page", .padding = All(36), .align = Align::Centre});
    _killerText = page.Text({.align = Align::Centre, .name = "killer"});
    page.Text("death.dialog.btn", {.colour = Palette::Quiet, .align = Align::Centre});
    _respawnAtTownButton = box.Button("death.dialog.btn_town", [this] { Choose(_onRespawnAtTown); },
                                      {.width = 560, .name = "respawnTown"});
    _respawnAtClanButton = box.Button("death.dialog.btn_clan", [this] { Choose(_onRespawnAtClan); },
                                      {.style = ButtonStyle::Blue, .width = 560, .name = "respawnClan"});
}

// ---- when it asks

static void Respawn(const char* respawnPoint) {
    NetworkSender::SendRespawnRequest(GameManager::Username(), respawnPoint);
}

void DeathDialog::OnCreate() {
    Listen(Player::OnDied, &DeathDialog::AskWhereToRespawn);
    Listen(Player::OnRevived, [this] { Close(); });
}

void DeathDialog::OnEnable() {
    Listen(NetworkEvents::OnRespawnDenied, &DeathDialog::ResetButtons);
    // Who logs in fallen is asked before the server speaks of his clan.
    Listen(NetworkEvents::OnClanInfo,
           [this](const ClanInfoMessage&) { _respawnAtClanButton->Show(ClanCache::HasClanZone()); });
}

void DeathDialog::AskWhereToRespawn(const std::string& killerName) {
    // Who waits for an answer that was lost still knows who it was.
    if (killerName.empty() && IsOpen()) return ResetButtons();
    Setup(killerName, [] { Respawn("mainTown"); }, [] { Respawn("clanZone"); }, ClanCache::HasClanZone());
}

// ---- what it asks

// A monster is told by the key of its name.
void DeathDialog::Setup(const std::string& killerName, std::function<void()> onRespawnAtTown,
                        std::function<void()> onRespawnAtClan, bool canRespawnAtClan) {
    _onRespawnAtTown = std::move(onRespawnAtTown);
    _onRespawnAtClan = std::move(onRespawnAtClan);
    Open();
    _killerText->Set(Literal(L10n::Format("death.dialog.killer", killerName.empty() ? "???" : L10n::Get(killerName))));
    _respawnAtClanButton->Show(canRespawnAtClan);
    _respawnAtTownButton->ForgetPress();
    _respawnAtClanButton->ForgetPress();
    ResetButtons();
}

void DeathDialog::ResetButtons() {
    CancelLater("answer");
    _respawnAtTownButton->reacts = _respawnAtClanButton->reacts = true;
}

// One answer at a time: the buttons wait for what the server says. When that is lost, it is asked how the player is.
void DeathDialog::Choose(const std::function<void()>& respawn) {
    constexpr double Patience = 6;
    _respawnAtTownButton->reacts = _respawnAtClanButton->reacts = false;
    Later("answer", Patience, NetworkSender::SendRequestReplay);
    if (respawn) respawn();
}
