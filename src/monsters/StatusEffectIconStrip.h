#pragma once
// Icons over a unit for what has befallen it, beside a player's name and above all others; the latest stands on top.

#include <string>
#include <vector>

#include "engine/Canvas.h"

class PlayerBase;

class StatusEffectIconStrip : public WorldCanvas {
public:
    static StatusEffectIconStrip& GetOrCreate(PlayerBase& unit);

    // Once more it lasts anew. With 0 seconds it stays until it is cleared.
    void Show(const std::string& effectKey, float durationSeconds);
    void Clear(std::string_view effectKey);
    void ClearAll();

    void OnCreate() override;
    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override { ClearAll(); }

private:
    struct IconSlot {
        std::string key;
        Ref<Element> icon;
        double expireAt;  // game time, 0: no end
    };
    template <class Which>
    void ClearIf(Which which);

    std::vector<IconSlot> _slots;
};
