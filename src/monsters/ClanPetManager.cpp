/*
 * Turns the server's messages about pets into controllers, kept by id in _activePets. Lists and
 * spawns add to that map, deaths, despawns and a reconnect take from it, and the other handlers
 * look a pet up and pass the news on to it. Where pets come, go or are told of anew, the map is
 * changed first and OnPetChanged raised after, so a listener who calls GetPet finds the new state.
 * Positions, blows and health raise no such event.
 */
#include "monsters/ClanPetManager.h"

#include <algorithm>

#include "actors/DamagePopupSpawner.h"
#include "actors/GamePlayerManager.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "monsters/ClanPetController.h"
#include "protocol/Clan.h"
#include "protocol/ClanPets.h"
#include "protocol/NetworkEvents.h"
#include "session/GameManager.h"

void ClanPetManager::OnEnable() {
    namespace Events = NetworkEvents;
    Log::Info("[ClanPet] Manager bootstrap OK");
    Listen(Events::OnClanPetList, &ClanPetManager::HandleList);
    Listen(Events::OnClanPetSpawned, &ClanPetManager::HandleSpawned);
    Listen(Events::OnClanPetUpdated, &ClanPetManager::HandleUpdated);
    Listen(Events::OnClanPetDespawned, &ClanPetManager::HandleDespawned);
    Listen(Events::OnClanPetDied, &ClanPetManager::HandleDied);
    Listen(Events::OnClanPetPositions, &ClanPetManager::HandlePositions);
    Listen(Events::OnClanPetAttackStart, &ClanPetManager::HandleAttackStart);
    Listen(Events::OnClanPetAttackStop, [](const std::string& petId) {
        if (auto* pet = GetPet(petId)) pet->ApplyAttackStop();
    });
    Listen(Events::OnClanPetAttackHit, &ClanPetManager::HandleAttackHit);
    Listen(Events::OnClanPetDamaged, &ClanPetManager::HandleDamaged);
    Listen(Events::OnClanPetHealed, &ClanPetManager::HandleHealed);
    Listen(Events::OnClanPetHpBatch, &ClanPetManager::HandleHpBatch);
    Listen(Events::OnClanPetResult, [](const ClanPetResultMessage& result) {
        Log::Info(Filled("[ClanPet] result: action={0} ok={1} code={2} — {3}", result.action,
                         result.ok ? "True" : "False", result.code, result.message));
    });
    Listen(Events::OnRoomReconnected, &ClanPetManager::HandleRoomReconnected);

    // Whose pets are friends' follows from the local player's clan: found, joined or lost.
    const auto recolour = [](auto&...) {
        for (auto* pet : AllPets()) pet->RefreshHealthBarColor();
    };
    Listen(Events::OnClanInfo, recolour);
    Listen(Events::OnClanResult, recolour);
    Listen(Events::OnClanKicked, recolour);
    Listen(Events::OnPlayerDataLoaded, recolour);
}

// ---- who is here

ClanPetController* ClanPetManager::GetPet(const std::string& petId) {
    // The lookups are static and may be called while there is no manager; then there are simply no
    // pets.
    if (!Instance) return nullptr;
    const auto found = Instance->_activePets.find(petId);
    return found == Instance->_activePets.end() ? nullptr : found->second.Get();
}

std::vector<ClanPetController*> ClanPetManager::AllPets() {
    std::vector<ClanPetController*> pets;
    if (!Instance) return pets;
    // An entry whose Ref has become empty is passed over, so callers get no null pointers.
    for (const auto& [id, pet] : Instance->_activePets)
        if (pet) pets.push_back(pet.Get());
    return pets;
}

ClanPetController* ClanPetManager::FindMyCarriedPet() {
    const std::string& myId = GameManager::PlayerDbId();
    const PlayerObject* self = GameManager::PlayerData();
    const std::string myName = self ? self->DisplayNameOrUsername() : "";
    const auto isMine = [&](const ClanPetData& pet) {
        if (pet.isWild || pet.carriedBy.empty()) return false;
        // Once the player's id is known, only carriedBy counts. Until then the owner's name is
        // compared, and an empty name of his own matches nobody, or he would be given any carried
        // pet whose owner is untold.
        return myId.empty() ? !myName.empty() && pet.ownerName == myName : pet.carriedBy == myId;
    };
    const auto pets = AllPets();
    const auto found = std::ranges::find_if(pets, [&](auto* pet) { return isMine(pet->Data()); });
    return found == pets.end() ? nullptr : *found;
}

// ---- how they come and go

// Nobody hears of a pet before all of them are there.
void ClanPetManager::HandleList(const ClanPetListMessage& list) {
    // Ids that went and ids that came are gathered in one set, so each is announced once. With a
    // and b here and a list of b and c, listeners hear of a, b and c, and find a gone.
    std::set<std::string> changed = RemoveAll();
    for (const ClanPetData& data : list.pets)
        if (Show(data)) changed.insert(data.id);
    for (const std::string& petId : changed) OnPetChanged(petId);
}

void ClanPetManager::HandleSpawned(const ClanPetData& data) {
    // A spawn for an id already here updates that pet instead of making a second. ApplyUpdate
    // leaves it standing if the map is the same, so a place more than 5 units off is jumped to
    // here; a nearer one is left to the next positions.
    if (ClanPetController* pet = GetPet(data.id)) {
        pet->ApplyUpdate(data);
        pet->SnapToIfFar(pet->ToWorld({data.x, data.y}));
    } else if (!Show(data)) {
        return;
    }
    OnPetChanged(data.id);
}

static void ReportUnknown(const std::string& type) {
    std::string known;
    for (const ClanPetKind& kind : Registry<ClanPetKind>::Rows())
        known += (known.empty() ? "'" : ", '") + kind.type + "'";
    Log::Error("[ClanPet] there is no species '" + type + "', only " + known + ": clanPets.json needs a row for it");
}

bool ClanPetManager::Show(const ClanPetData& data) {
    const ClanPetKind* kind = ClanPetKind::Find(data.type);
    if (!kind) ReportUnknown(data.type);
    // With 300 pets here the next is refused. If a list names an id twice, the first entry is
    // shown and the second dropped.
    if (!kind || _activePets.contains(data.id) || _activePets.size() >= MostPets) return false;
    // The controller keeps a reference to its kind, so it must be given the registry's own row and
    // not a local copy.
    ClanPetController& pet = node.AddChild("ClanPet_" + data.type).Add<ClanPetController>(*kind);
    pet.Initialize(data);
    // Entered only after Initialize has made the record, because the handlers below read
    // PlayerData() without a check.
    _activePets[data.id] = pet;
    return true;
}

void ClanPetManager::HandleUpdated(const ClanPetData& data) {
    ClanPetController* pet = GetPet(data.id);
    // Unlike a spawn, an update for an unknown id brings no pet into being.
    if (!pet) return;
    pet->ApplyUpdate(data);
    OnPetChanged(data.id);
}

Ref<ClanPetController> ClanPetManager::Remove(const std::string& petId) {
    // Takes the entry out but leaves the pet itself alone: the caller either destroys it at once
    // or lets it die slowly.
    const auto found = _activePets.extract(petId);
    return found ? found.mapped() : nullptr;
}

void ClanPetManager::HandleDespawned(const std::string& petId) {
    // Out of the map before the event, so that listeners who look the id up get null.
    const auto pet = Remove(petId);
    if (!pet) return;
    Destroy(pet->node);
    OnPetChanged(petId);
}

// The dead one stays for a while, but its id is free at once.
void ClanPetManager::HandleDied(const ClanPetDiedMessage& death) {
    const auto pet = Remove(death.id);
    if (!pet) return;
    pet->Die();
    OnPetChanged(death.id);
}

std::set<std::string> ClanPetManager::RemoveAll() {
    std::set<std::string> gone;
    // The map is emptied before the first pet is destroyed, so a lookup made meanwhile finds none
    // of them. Ids of empty entries are returned too, since somebody may still be showing them.
    for (const auto& [id, pet] : std::exchange(_activePets, {})) {
        if (pet) Destroy(pet->node);
        gone.insert(id);
    }
    return gone;
}

void ClanPetManager::HandleRoomReconnected() {
    for (const std::string& petId : RemoveAll()) OnPetChanged(petId);
}

// One that lies there doesn't walk home: it is laid there.
void ClanPetManager::HandlePositions(const ClanPetPositionsBatchMessage& batch) {
    for (const ClanPetPositionUpdate& update : batch.updates) {
        ClanPetController* pet = GetPet(update.id);
        if (!pet) continue;
        // The server gives places on the pet's own map; ToWorld shifts them if that is the remote
        // one.
        const Vec2 place = pet->ToWorld({update.x, update.y});
        if (pet->IsDowned()) {
            pet->PutAt(place);
        } else {
            pet->ReconcilePosition(place, update.state, {update.dirX, update.dirY});
        }
    }
}

// ---- blows, and the numbers that rise from them

void ClanPetManager::HandleAttackStart(const ClanPetAttackStartMessage& attack) {
    if (auto* pet = GetPet(attack.id)) pet->ApplyAttackStart({attack.dirX, attack.dirY}, attack.attackInterval);
}

static void Hurt(ClanPetController& pet, std::optional<float> health, float damage) {
    // Without a told health the damage is taken from the last known one: 40 known and 12 damage
    // leave 28.
    pet.UpdateHealth({health.value_or(pet.PlayerData()->health - damage)});
    pet.Wince();
}

// A player's health comes with his own messages.
void ClanPetManager::HandleAttackHit(const ClanPetAttackHitMessage& hit) {
    ClanPetController* pet = GetPet(hit.id);
    if (!pet) return;
    pet->PlayAttackOnce({hit.dirX, hit.dirY});
    // The maximum serves only as a sign that the message carries the attacker's health. Without
    // it, health is left as it is and not set from an unfilled field.
    if (hit.maxHealth > 0) pet->UpdateHealth({hit.health});
    ClanPetController* struckPet = GetPet(hit.targetPetId);
    if (struckPet) Hurt(*struckPet, hit.targetHealth, hit.damage);

    // A named pet decides the target even if it isn't here: target is then null, and
    // targetUsername is not tried.
    PlayerBase* target = hit.targetPetId.empty() ? GamePlayerManager::GetPlayer(hit.targetUsername) : struckPet;
    DamagePopupSpawner::ShowBlow(pet, target, hit);
}

void ClanPetManager::HandleDamaged(const ClanPetDamagedMessage& hit) {
    ClanPetController* pet = GetPet(hit.id);
    if (!pet) return;
    Hurt(*pet, hit.newHealth, hit.damage);
    DamagePopupSpawner::ShowBlow(GamePlayerManager::GetPlayer(hit.attackerUsername), pet, hit);
}

void ClanPetManager::HandleHealed(const ClanPetHealedMessage& healing) {
    // A healing of 0 or less is dropped whole, even if it names a new health.
    ClanPetController* pet = healing.heal > 0 ? GetPet(healing.id) : nullptr;
    if (!pet) return;
    if (healing.newHealth > 0)  // no heal ends at 0
        pet->UpdateHealth({healing.newHealth});
    else
        pet->HealSelf(healing.heal);
    DamagePopupSpawner::ShowHeal(pet, healing.heal);
}

// All pets come again and again: a health that is as good as the same is no news.
void ClanPetManager::HandleHpBatch(const std::vector<ClanPetHpEntry>& entries) {
    constexpr float Noticeable = 0.5f;
    for (const ClanPetHpEntry& entry : entries) {
        ClanPetController* pet = GetPet(entry.id);
        if (!pet) continue;
        const float shown = pet->PlayerData()->health;
        // With 80 shown, 80.3 leaves it at 80 and 80.5 is taken over. The difference is measured
        // from what is shown, so small steps add up until they count. The maximum is passed on
        // either way.
        pet->UpdateHealth({std::abs(shown - entry.hp) < Noticeable ? shown : entry.hp, entry.max});
    }
}
