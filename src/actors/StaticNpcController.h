#pragma once
// The people of a village: they stand where assets/data/ puts them, cannot be hurt, and offer what they have to the
// local player when he comes near. Once he has opened it, they leave him alone until he comes again.

#include "actors/PlayerBase.h"

class Greeting;
class ProximityButtons;

// Someone of assets/data/npcs.json.
struct NpcConfig {
    static constexpr const char* File = "npcs";

    std::string id;
    std::string name;  // a localisation key
    std::string look;
    std::map<std::string, int> wears;  // types of equipment and how far they have evolved
    std::string rides;                 // a mount, or nothing
    std::vector<std::string> opens;    // names of panels
    bool crafts = false;               // for whoever walks right up to him
    bool welcomes = false;             // tells newcomers how to begin, whatever else he offers

    void Read(const Row& in) {
        in("id", id)("name", name)("look", look)("opens", opens);
        in.Optional("wears", wears).Optional("rides", rides).Optional("crafts", crafts).Optional("welcomes", welcomes);
    }
};

class StaticNpcController : public PlayerBase {
public:
    explicit StaticNpcController(const NpcConfig& config);

    // Everyone who stands on some map, below the scene's root.
    static void PlaceAll(Node& scene);

    // For panels that are a service: whoever stands near the player has served him.
    static void NotifyServiceOpened() { ServiceOpened(); }

    bool IsInvulnerable() const override { return true; }

    void OnCreate() override;
    void OnEnable() override;

    // ---- used nowhere else

    constinit static inline Event<> ServiceOpened;

private:
    void ApplyName();
    void HandleServiceOpened();
    void ShowAllButtons();
    void HideAllButtons();

    const NpcConfig& _config;
    bool _playerInRange = false;
    bool _serviceActive = false;
    Ref<ProximityButtons> _proximityButtons;
    Ref<Greeting> _greeting;  // of those who have something to say
};
