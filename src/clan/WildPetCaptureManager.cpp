/*
 * Keeps the server's latest word on each capture in a map and derives from it the zone, the ropes,
 * the pet's own mark and the local player's progress bar. HandleCapture stores a message and
 * redraws what depends on it, HandlePetChanged catches up when the pet itself changes, and Remove
 * takes down what a capture has put up. Handlers that alter the map finish with RefreshBar,
 * because the bar is worked out afresh from all captures.
 */
#include "clan/WildPetCaptureManager.h"

#include <algorithm>
#include <ranges>

#include "clan/WildRopeView.h"
#include "hud/HudProgress.h"
#include "monsters/ClanPetController.h"
#include "monsters/ClanPetManager.h"
#include "protocol/ClanPets.h"
#include "protocol/NetworkEvents.h"
#include "session/GameManager.h"
#include "ui/CircleZone.h"
#include "ui/L10n.h"

void WildPetCaptureManager::OnEnable() {
    namespace Events = NetworkEvents;
    Listen(Events::OnWildPetCapture, &WildPetCaptureManager::HandleCapture);
    Listen(Events::OnClanPetDespawned, &WildPetCaptureManager::HandlePetGone);
    Listen(Events::OnClanPetDied, [this](const ClanPetDiedMessage& death) { HandlePetGone(death.id); });
    Listen(Events::OnRoomReconnected, &WildPetCaptureManager::ClearAll);
    Listen(ClanPetManager::OnPetChanged, &WildPetCaptureManager::HandlePetChanged);
    Listen(L10n::OnLanguageChanged, &WildPetCaptureManager::RefreshBar);
}

// ---- what the server tells

// Without ropes it is over.
void WildPetCaptureManager::HandleCapture(const WildPetCaptureMessage& message) {
    if (message.ropes.empty()) return HandlePetGone(message.id);
    // The limit is for new pets only: with 50 stored, news of one of those still gets through,
    // while a 51st is ignored.
    if (!_captures.contains(message.id) && _captures.size() >= MostCaptures) return;
    Capture& capture = _captures[message.id];
    // For a new capture the former message has no ropes, so the comparison below fails and they
    // are built. If the holders are the same as before, their ropes stay untouched.
    const auto before = std::exchange(capture.data, message);
    if (before.ropes != message.ropes) ShowRopes(capture);
    ShowOnPet(capture);
    RefreshBar();
}

void WildPetCaptureManager::HandlePetGone(const std::string& petId) {
    Remove(petId);
    RefreshBar();
}

// A new list has other figures for the same pets, and may lack some.
void WildPetCaptureManager::HandlePetChanged(const std::string& petId) {
    const auto found = _captures.find(petId);
    if (found == _captures.end()) return;
    if (ClanPetManager::GetPet(petId)) {
        ShowOnPet(found->second);
    } else {
        HandlePetGone(petId);
    }
}

// Remove gets a copy of the key, so that its argument doesn't hang on the very entry that it takes
// out of the map.
void WildPetCaptureManager::ClearAll() {
    while (!_captures.empty()) Remove(std::string(_captures.begin()->first));
    RefreshBar();
}

void WildPetCaptureManager::Remove(const std::string& petId) {
    // The extracted entry lives on in the handle, so its zone and ropes can still be reached after
    // the map has let go of it. An unknown id gives an empty handle.
    const auto removed = _captures.extract(petId);
    if (!removed) return;
    const Capture& capture = removed.mapped();
    if (capture.zone) Destroy(capture.zone->node);
    if (capture.ropes) Destroy(*capture.ropes);
    if (ClanPetController* pet = ClanPetManager::GetPet(petId)) pet->SetBeingCaptured(false);
}

// ---- what is seen of it

void WildPetCaptureManager::ShowRopes(Capture& capture) {
    if (capture.ropes) Destroy(*capture.ropes);
    capture.ropes = node.AddChild("WildRopes");
    // Holders beyond MostRopes get no rope drawn, but data.ropes stays whole, so MyCapture and the
    // number in the bar still reckon with them.
    for (const std::string& holder : capture.data.ropes | std::views::take(MostRopes))
        capture.ropes->AddChild("Rope_" + holder).Add<WildRopeView>(capture.data.id, holder);
}

void WildPetCaptureManager::ShowOnPet(Capture& capture) {
    const WildPetCaptureMessage& data = capture.data;
    ClanPetController* pet = ClanPetManager::GetPet(data.id);
    // The capture stays stored; HandlePetChanged leads back here once the pet can be found.
    if (!pet) return;
    if (!capture.zone)
        capture.zone = CircleZone::Create(node, "WildCatch_" + data.id, pet->node.Position(), data.diameter, PinkZone);
    capture.zone->Follow(pet->node);
    capture.zone->SetDiameter(data.diameter);
    pet->SetBeingCaptured(true, data.wantsFood, data.food);
}

// ---- the local player's own

const WildPetCaptureMessage* WildPetCaptureManager::MyCapture() const {
    const std::string self = GameManager::Username();
    const WildPetCaptureMessage* mine = nullptr;
    for (const auto& [petId, capture] : _captures) {
        const WildPetCaptureMessage& data = capture.data;
        const bool isMine = !self.empty() && std::ranges::find(data.ropes, self) != data.ropes.end();
        // Only more progress displaces an earlier find, so of two equal ones the pet whose id
        // sorts first stays.
        if (isMine && (!mine || data.progress > mine->progress)) mine = &data;
    }
    return mine;
}

void WildPetCaptureManager::RefreshBar() {
    const WildPetCaptureMessage* mine = MyCapture();
    if (!mine) return HudProgress::Hide(HudProgress::Catching);
    const std::string text = mine->wantsFood          ? L10n::Get("ui.wildpet.capture.feeding")
                             : mine->ropes.size() > 1 ? L10n::Format("ui.wildpet.capture.rivals", mine->ropes.size())
                                                      : L10n::Get("ui.wildpet.capture.catching");
    // Progress is told in percent and shown as a fraction: 45 becomes 0.45.
    HudProgress::Show(HudProgress::Catching, text, float(mine->progress) / 100);
}
