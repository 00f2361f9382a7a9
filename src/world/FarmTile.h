#pragma once
// A tree or a rock that players break for what is in it. The server counts its health; here it falls apart in six
// stages, has an outline while the player stands ready to strike it, and shows each of the player's own blows at once.

#include <map>
#include <string>
#include <vector>

#include "engine/Contacts.h"
#include "engine/Registry.h"
#include "protocol/World.h"
#include "world/Scenery.h"

// A kind of them, from assets/data/tiles.json.
struct FarmTileConfig {
    static constexpr const char* File = "tiles";

    std::string tileKey;  // the type of a FarmObject
    std::vector<std::string> looks;
    std::map<std::string, std::vector<std::string>> seasonLooks;  // in place of the others
    int shadow = 0;
    bool sways = false;  // in the wind
    Hitbox hitbox;
    std::vector<std::string> hitSounds;
    std::string breakSound, breakEffect;

    // The same place always has the same look.
    const std::string& LookAt(Vec2 position, const std::string& season) const;
    void ShowOn(Scenery& scenery, Vec2 position, const std::string& season) const;  // a whole one, to look at only
    void Read(const Row& in);
};

class FarmTile : public Scenery {
public:
    static constexpr size_t Stages = 6;
    static constexpr float fxDuration = 0.5f;

    std::string Id;  // of the object that it shows; one that left the map may come back as another

    void SetData(const FarmObject& object, const FarmTileConfig& config);
    float Health() const { return _health; }
    void UpdateHealth(float health);
    void SetSelected(bool selected) { _isSelected = selected; }
    void OnHit();  // the local player has struck it
    void Break();  // somebody has struck it for the last time
    void ResetForPool();

    constinit static inline Event<const FarmTile&> OnStruck;  // by whomever: it has less health than before

    void OnCreate() override;
    void Draw(Painter& painter, const View& view) override;

    // ---- used nowhere else

    void TakenDamage(float damage) { UpdateHealth(std::clamp(_health - damage, 0.0f, _maxhealth)); }
    static size_t StageOf(float health, float maxhealth);

private:
    void UpdateTileSprite();
    Vec2 Tremble() const;

    const FarmTileConfig* _config = nullptr;
    Ref<Collider> _collider;
    std::vector<const Sprite*> _farmTileSprites;  // from whole to nearly broken
    float _health = 0, _maxhealth = 0;
    double _struckAt = -fxDuration;
    bool _isSelected = false;
};
