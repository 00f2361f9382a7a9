/*
 * Keeps a tappable portrait of the local player's carried pet on screen and lays a small live film
 * over it while the pet is out of view. OnCreate builds the widgets and ties the camera to its
 * picture. After that each late frame looks the pet up again when that is due, decides whether to
 * film, and switches frame, film and camera to match. IsOutOfSight and Film use _pet without a
 * check, so they may run only once a pet has been found.
 */
#include "clan/PetCamIndicator.h"

#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "clan/ClanControlPanelUI.h"
#include "engine/Camera.h"
#include "engine/Clock.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "monsters/ClanPetController.h"
#include "monsters/ClanPetManager.h"
#include "ui/PanelDirectory.h"
#include "world/RemoteMapView.h"

void PetCamIndicator::OnCreate() {
    constexpr float Size = 168, Rim = 12;
    // A quarter of the space inside the rim: (168 - 2 * 12) / 4 = 36 pixels a side.
    constexpr int FilmPixels = int(Size - 2 * Rim) / 4;
    _petCamera->RenderTo(FilmPixels, FilmPixels);
    RemoteMapView::BindPetCamera(*_petCamera);

    _frame = node.Get<Box>()->Button(
        [this] {
            if (_pet) PanelDirectory::Get<ClanControlPanelUI>()->ShowForPet(_pet->Data().id);
        },
        {.frame = "ui/avatar", .padding = All(Rim), .width = Size, .height = Size, .name = "carriedPet"});
    _portrait = _frame->Image("", {.at = At::Centre});
    _film = _frame->Layers({.at = At::Centre, .width = Fit, .height = Fit, .name = "petFilm"});
    _film->Image("").Set(_petCamera->Target());
    _distanceText =
        _film->Text({.colour = White, .outline = Palette::Ink, .at = At::Bottom, .width = Fit, .name = "petDistance"});
    // Zero has long passed, so the next late frame looks the pet up at once instead of waiting out
    // the half second.
    Listen(ClanPetManager::OnPetChanged, [this](const std::string&) { _nextRefresh = 0; });
}

void PetCamIndicator::OnLateFrame() {
    if (Clock::RealTime() >= _nextRefresh) ResolveMyPet();
    _isFilming = _pet && IsOutOfSight();
    _frame->Show(bool(_pet));
    _film->Show(_isFilming);
    _petCamera->SetEnabled(_isFilming);
    if (_isFilming) Film();
}

// The other map's picture is kept until no pet is there any more. It may have come before the pet.
void PetCamIndicator::ResolveMyPet() {
    constexpr double refreshEverySec = 0.5;
    _nextRefresh = Clock::RealTime() + refreshEverySec;
    _pet = ClanPetManager::FindMyCarriedPet();
    if (_pet) _portrait->Set(_pet->PortraitSprite());
    const bool isOnOtherMap = _pet && _pet->Data().remoteMap;
    // The exchange stands first so that the new state is stored at each lookup; the clearing then
    // happens once, on the change.
    if (std::exchange(_wasOnOtherMap, isOnOtherMap) && !isOnOtherMap && RemoteMapView::Instance)
        RemoteMapView::Instance->Clear();
}

static Vec2 BodyOf(const ClanPetController& pet) { return pet.node.Position() + Vec2{0, 0.4f}; }

// It is back in sight only when it is well inside the screen, so that the picture doesn't flicker at the edge.
bool PetCamIndicator::IsOutOfSight() const {
    constexpr float HIDE_PAD = 0.04f;
    const Camera* main = Camera::Main();
    if (!main) return false;
    const Rect seen = main->GetView().area;
    const Vec2 at = (BodyOf(*_pet) - seen.Corner()) / seen.Size();
    // _isFilming still holds the last frame's answer here. At 0.97 of the width a filmed pet goes
    // on being filmed, since 0.97 > 0.96, while one not yet filmed counts as in sight up to 1.
    const float pad = _isFilming ? HIDE_PAD : 0;
    return std::min(at.x, at.y) < pad || std::max(at.x, at.y) > 1 - pad;
}

void PetCamIndicator::Film() {
    constexpr Colour Here = Colour{0, 0, 0}, remoteMapColor{33, 31, 46};
    const bool isOnOtherMap = _pet->Data().remoteMap;
    _petCamera->background = isOnOtherMap ? remoteMapColor : Here;
    _petCamera->node.SetPosition(BodyOf(*_pet));

    const Node* player = GamePlayerManager::LocalPlayerTransform();
    // With no local player there is nothing to measure from on this map, so the text keeps its
    // last distance while the film runs on.
    if (!isOnOtherMap && !player) return;
    const float metres = isOnOtherMap ? Distance({}, _pet->MapPosition()) : Distance(player->Position(), BodyOf(*_pet));
    _distanceText->Set(Literal(std::to_string(Rounded(metres)) + "m"));
}
