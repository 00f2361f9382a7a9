#include "hud/DeathDialog.h"

#include "engine/Widgets.h"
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

// A monster is told by the key of its name.
void DeathDialog::Setup(const std::string& killerName, std::function<void()> onRespawnAtTown,
                        std::function<void()> onRespawnAtClan, bool canRespawnAtClan) {
    _onRespawnAtTown = std::move(onRespawnAtTown);
    _onRespawnAtClan = std::move(onRespawnAtClan);
    Open();
    _killerText->Set(Literal(L10n::Format("death.dialog.killer", killerName.empty() ? "???" : L10n::Get(killerName))));
    OfferClan(canRespawnAtClan);
    ResetButtons();
}

void DeathDialog::OfferClan(bool canRespawnAtClan) { _respawnAtClanButton->Show(canRespawnAtClan); }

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
