/*
 * Runs one round button that throws a rope or feeds a held pet, depending on whether the local
 * player has a capture. Five times a second Refresh works out whether the button shows, which face
 * it wears and whether it reacts. HandleClick asks the same questions again at the tap and picks
 * the request to send. Captures come from WildPetCaptureManager, pets from ClanPetManager and the
 * number of ropes from the inventory.
 */
#include "clan/WildRopeActionButton.h"

#include "actors/GamePlayerManager.h"
#include "clan/WildPetCaptureManager.h"
#include "engine/Clock.h"
#include "engine/Widgets.h"
#include "items/InventoryController.h"
#include "monsters/ClanPetController.h"
#include "monsters/ClanPetManager.h"
#include "session/GameManager.h"
#include "session/LostAnswers.h"
#include "session/MapRules.h"
#include "session/NetworkSender.h"
#include "ui/ItemTypes.h"

void WildRopeActionButton::OnCreate() {
    _button = node.Get<Box>()->Button([this] { HandleClick(); }, {.frame = "ui/round",
                                                                  .commits = true,
                                                                  .once = true,
                                                                  .at = At::BottomRight,
                                                                  .width = 136,
                                                                  .height = 136,
                                                                  .name = "wildRope"});
    _icon = _button->Image("Icons/Hud/rope");
    _quantity = _button->Text({.colour = White,
                               .outline = Palette::Ink,
                               .at = At::BottomRight,
                               .width = Fit,
                               .margin = {.right = 12, .bottom = 4},
                               .name = "ropes"});
    // Stays hidden until the first Refresh has found a use for it.
    _button->Hide();
}

void WildRopeActionButton::OnFrame() {
    constexpr double TICK_INTERVAL = 0.2;
    if (Clock::RealTime() < _nextRefreshAt) return;
    _nextRefreshAt = Clock::RealTime() + TICK_INTERVAL;
    Refresh();
}

static bool HasCapture() {
    const auto captures = WildPetCaptureManager::Instance;
    return captures && captures->MyCapture();
}

// A wild one that is weak enough, within a throw.
static bool IsCatchableInRange() {
    const Node* player = GamePlayerManager::LocalPlayerTransform();
    if (!player) return false;
    return std::ranges::any_of(ClanPetManager::AllPets(), [&](ClanPetController* pet) {
        const PlayerObject& unit = *pet->PlayerData();
        // Of 200 health a pet may have 200 * 30 / 100 = 60 left, and exactly 60 still counts.
        return pet->Data().isWild && unit.health <= unit.maxHealth * WildRopeActionButton::CATCH_HP_PERCENT / 100 &&
               Distance(player->Position(), pet->node.Position()) <= WildRopeActionButton::ROPE_THROW_RANGE;
    });
}

void WildRopeActionButton::Refresh() {
    constexpr float Faint = 0.5f;
    const auto inventory = InventoryController::Instance;
    const PlayerObject* self = GameManager::PlayerData();
    const int ropes = inventory ? inventory->GetTotalQuantity(ItemTypes::ROPE) : 0;
    const bool feeds = HasCapture();
    // Throwing takes a clan and at least one rope. Feeding takes neither, so a player who has
    // thrown the last rope can still feed the catch.
    const bool mayThrow = self && !self->clanName.empty() && ropes > 0;
    // A map that forbids catching hides the button even from a player who already holds a pet.
    _button->Show(MapRules::Current().allowCatch && (feeds || mayThrow));
    if (!_button->IsShown()) return;

    _button->StandFor(feeds ? "feed" : "rope");
    _icon->Set(feeds ? "Icons/Hud/feed" : "Icons/Hud/rope");
    _quantity->Show(!feeds);
    _quantity->Set(Literal(std::to_string(ropes)));
    // Distance matters only for a throw; a held pet can be fed from here however far off it is.
    _button->reacts = feeds || IsCatchableInRange();
    _button->opacity = _button->reacts ? 1 : Faint;
}

// Which pet is meant, the server knows.
void WildRopeActionButton::HandleClick() {
    // The picture may be up to a fifth of a second old. If the capture has ended or the pet has
    // moved off meanwhile, the tap sends nothing.
    if (!HasCapture() && !IsCatchableInRange()) return;
    HasCapture() ? NetworkSender::SendWildPetFeed() : NetworkSender::SendWildPetRope();
    LostAnswers::ExpectItems();
}
