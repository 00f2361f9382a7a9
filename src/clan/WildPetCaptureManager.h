#pragma once
// Wild pets that players hold on their ropes, as the server tells of them: a pink circle that nobody who holds one may
// leave, the ropes, and the bar that says how far the local player's catch has come.
//
// What is told of a pet that isn't here shows as soon as it is.

#include <map>

#include "engine/Singleton.h"
#include "protocol/ClanPets.h"

class CircleZone;

class WildPetCaptureManager : public MonoSingleton<WildPetCaptureManager> {
public:
    static constexpr Colour PinkZone{255, 89, 184};

    // In which the local player holds a rope; of several the one that has come furthest. Null when there is none.
    const WildPetCaptureMessage* MyCapture() const;

    void OnEnable() override;

private:
    // Whatever the server says.
    static constexpr size_t MostCaptures = 50, MostRopes = 20;

    struct Capture {
        WildPetCaptureMessage data;
        Ref<CircleZone> zone;
        Ref<Node> ropes;
    };

    void HandleCapture(const WildPetCaptureMessage& message);
    void HandlePetGone(const std::string& petId);
    void HandlePetChanged(const std::string& petId);
    void ClearAll();

    void ShowRopes(Capture& capture);
    void ShowOnPet(Capture& capture);
    void Remove(const std::string& petId);
    void RefreshBar();

    std::map<std::string, Capture> _captures;  // by the pet's id
};
