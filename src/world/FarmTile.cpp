/*
 * Reads the kinds of farm tiles, picks a tile's look from its place and the season, and shows on
 * the map how far it is broken. SetData loads the pictures of one look, and from then on
 * UpdateHealth chooses among them. A blow sets one time stamp, from which Draw works out both the
 * trembling and the hit effect.
 */
#include "world/FarmTile.h"

#include "engine/Clock.h"
#include "ui/SoundManager.h"
#include "world/GroundGrid.h"
#include "world/MapManager.h"
#include "world/OneShotEffect.h"
#include "world/OutlineCreator.h"

// ---- kinds

void FarmTileConfig::Read(const Row& in) {
    in("key", tileKey)("looks", looks)("seasonLooks", seasonLooks)("shadow", shadow)("hitbox", hitbox)
        .Optional("sways", sways);
    in("sounds", hitSounds)("breakSound", breakSound)("breakEffect", breakEffect);
    in.NeedsSprite("breakEffect", "fx/" + breakEffect + "/0");
    auto all = seasonLooks;
    // The usual looks join those of the seasons under an empty name, so that one loop checks both;
    // the name then tells which field to blame.
    all[""] = looks;
    for (const auto& [season, names] : all) {
        const char* field = season.empty() ? "looks" : "seasonLooks";
        if (names.empty()) in.Refuse(field, "must name at least one look");
        for (const std::string& look : names)
            for (size_t stage = 0; stage < FarmTile::Stages; ++stage)
                in.NeedsSprite(field, "tile/" + look + "/" + std::to_string(stage));
    }
}

// Groves are of one kind, with a few others in them.
const std::string& FarmTileConfig::LookAt(Vec2 position, const std::string& season) const {
    constexpr float Grove = 14;   // units to a side
    constexpr size_t Others = 5;  // one of so many; an even number would always choose the first of two
    const auto ofSeason = seasonLooks.find(season);
    const auto& choice = ofSeason == seasonLooks.end() ? looks : ofSeason->second;
    const auto hashAt = [&](float cell, size_t count) {
        return GroundGrid::HashIndex(int(std::floor(position.x / cell)), int(std::floor(position.y / cell)), count);
    };
    // Normally a whole 14-unit cell shares one hash: x = 30 lies in cell 2, and so does 41. Where
    // the 1-unit hash gives 0 out of 5, that spot chooses by its own cell instead.
    return choice[hashAt(hashAt(1, Others) == 0 ? 1 : Grove, choice.size())];
}

void FarmTileConfig::ShowOn(Scenery& scenery, Vec2 position, const std::string& season) const {
    scenery.SetSprite(&Sprites::Get("tile/" + LookAt(position, season) + "/0"));
    scenery.SetShadow(shadow);
    scenery.SetSways(sways);
}

// ---- on the map

void FarmTile::OnCreate() {
    node.tag = "Tile";
    _collider = node.Add<Collider>();
}

void FarmTile::SetData(const FarmObject& object, const FarmTileConfig& config) {
    const std::string season = MapManager::Instance ? MapManager::Instance->ActiveSeason() : "";
    const std::string look = "tile/" + config.LookAt(object.Position(), season) + "/";
    _farmTileSprites.clear();
    for (size_t stage = 0; stage < Stages; ++stage)
        _farmTileSprites.push_back(&Sprites::Get(look + std::to_string(stage)));

    Id = object.id;
    _config = &config;
    _maxhealth = object.maxhealth;
    _collider->size = config.hitbox.size;
    _collider->offset = config.hitbox.offset;
    SetShadow(config.shadow);
    // UpdateHealth picks a sprite by means of _config and _maxhealth, so these and the sprites
    // must be set before it.
    UpdateHealth(object.health);
    Place(object.Position());
    node.SetActive(true);
}

void FarmTile::ResetForPool() {
    node.SetActive(false);
    Id.clear();
    _config = nullptr;
    _isSelected = false;
    // Far enough back that a reused tile neither trembles nor shows a hit effect from its former
    // life.
    _struckAt = -fxDuration;
}

void FarmTile::UpdateHealth(float health) {
    _health = health;
    UpdateTileSprite();
}

size_t FarmTile::StageOf(float health, float maxhealth) {
    const float left = maxhealth == 0 ? 1 : health / maxhealth;
    size_t stage = 0;
    // Counts the bounds that health doesn't exceed: 100 of 100 gives stage 0, 50 of 100 fails
    // 0.83, 0.66 and 0.5 and gives 3, 10 of 100 gives 5.
    for (const float above : {0.83f, 0.66f, 0.5f, 0.33f, 0.16f}) stage += !(left > above);
    return stage;
}

// Broken, it keeps its last look for the moment until it is gone. A stump stands still in the wind.
void FarmTile::UpdateTileSprite() {
    if (!_config || _health <= 0) return;
    const size_t stage = StageOf(_health, _maxhealth);
    SetSprite(_farmTileSprites[stage]);
    SetSways(_config->sways && stage + 1 < Stages);
}

void FarmTile::OnHit() {
    _struckAt = Clock::Time();
    if (_config) SoundManager::PlayRandomSound(_config->hitSounds, SoundManager::LoudSfxScale);
}

void FarmTile::Break() {
    if (!_config || IsUnseen()) return;
    SoundManager::PlaySound(_config->breakSound);
    // Put on the parent, because this node is switched off when the tile goes back to its pool.
    PlayEffect(*node.Parent(), _config->breakEffect, node.Position());
}

// It trembles under a blow.
Vec2 FarmTile::Tremble() const {
    constexpr double Seconds = 0.2;
    const double since = Clock::Time() - _struckAt;
    // The sine changes its sign about every 0.05 s (pi / 60), which throws the tile from one side
    // to the other.
    return since < Seconds ? Vec2{std::sin(float(since) * 60) > 0 ? 1.0f : -1.0f, 0} : Vec2();
}

void FarmTile::Draw(Painter& painter, const View& view) {
    _shake = Tremble();
    Scenery::Draw(painter, view);
    if (_isSelected && GetSprite()) OutlineCreator::Draw(*GetSprite(), node.Position(), painter, view);

    constexpr int Frames = 5;
    constexpr Vec2 AboveGround{0, 12};
    const double played = (Clock::Time() - _struckAt) / fxDuration;
    // Past this line played is below 1, so the frame stays from 0 to 4: 0.25 s after the blow it
    // is 0.5 * 5, cut to 2.
    if (played >= 1) return;
    if (const Sprite* hit = Sprites::Find("tile/fx/" + std::to_string(int(played * Frames))))
        view.Draw(painter, *hit, node.World(), White, Blend::Normal, AboveGround);
}
