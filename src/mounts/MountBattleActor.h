#pragma once
// A mount that fights in the arena, without a rider. Whoever replays the fight moves it and tells it when to strike; it
// goes back to standing or walking by itself.

#include "actors/PlayerBase.h"
#include "protocol/Arena.h"

class Text;

class MountBattleActor : public PlayerBase {
public:
    explicit MountBattleActor(const MountBattleFighter& fighter);

    static MountBattleActor& Create(Node& parent, std::string name, const MountBattleFighter& fighter, Vec2 position,
                                    std::string_view label);

    void SetHp(float hp, float maxHp);
    void FaceTowards(float worldX);
    void SetLoop(PlayerAnimation loop);  // Idle or Move: what it does between blows
    void PlaySwing(float cycleSeconds);
    void PlayDeath();
    void ShowBadge(std::string_view text);  // above its name; empty: none

    void OnCreate() override;
    void OnFrame() override;

private:
    explicit MountBattleActor(const MountDefinition* mount);  // null: of a kind that this game does not know
    void PlayLoop();

    const float _moveAnimSpeed;
    Ref<Text> _badge;
    PlayerAnimation _loop = PlayerAnimation::Idle;
    double _swingUntil = 0;  // game time
};
