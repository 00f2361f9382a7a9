#pragma once
// The pets on the map, of clans and wild ones, as the server tells of them.
//
// Each list replaces them all. So who shows a pet keeps its id, and looks it up again at OnPetChanged:
//
//     Listen(ClanPetManager::OnPetChanged, [this](const std::string& petId) { if (petId == _petId) Show(); });
//     if (const ClanPetController* pet = ClanPetManager::GetPet(_petId)) …

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/Singleton.h"
#include "protocol/ClanPets.h"

class ClanPetController;

class ClanPetManager : public MonoSingleton<ClanPetManager> {
public:
    // By its id: it has come, is told of anew, or is gone. One that goes with the connection comes back with the next
    // list, if it still lives.
    constinit static inline Event<const std::string&> OnPetChanged;

    static ClanPetController* GetPet(const std::string& petId);  // null when no such pet lives here
    static std::vector<ClanPetController*> AllPets();
    static ClanPetController* FindMyCarriedPet();  // whom the local player has along, on whichever map it is

    void OnEnable() override;

private:
    static constexpr size_t MostPets = 300;  // whatever the server says

    void HandleList(const ClanPetListMessage& list);
    void HandleSpawned(const ClanPetData& data);
    void HandleUpdated(const ClanPetData& data);
    void HandleDespawned(const std::string& petId);
    void HandleDied(const ClanPetDiedMessage& death);
    void HandlePositions(const ClanPetPositionsBatchMessage& batch);
    void HandleAttackStart(const ClanPetAttackStartMessage& attack);
    void HandleAttackHit(const ClanPetAttackHitMessage& hit);
    void HandleDamaged(const ClanPetDamagedMessage& hit);
    void HandleHealed(const ClanPetHealedMessage& healing);
    void HandleHpBatch(const std::vector<ClanPetHpEntry>& entries);
    void HandleRoomReconnected();

    bool Show(const ClanPetData& data);  // false when it can't be shown
    Ref<ClanPetController> Remove(const std::string& petId);
    std::set<std::string> RemoveAll();  // their ids

    std::map<std::string, Ref<ClanPetController>> _activePets;  // by id; the dead are none any more
};
