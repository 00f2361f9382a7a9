#pragma once
// One floating number over whoever was hit or healed. It pops up, rises to its place above others of the same moment,
// stands there for a while, rises on and fades. What was shown can be used again for the next number.

#include "engine/Canvas.h"

class Image;
class Text;

enum class DamagePopupType : uint8_t { Damage, Crit, Reflect, Lifesteal, Heal, Poison };

class DamagePopup : public WorldCanvas {
public:
    void Show(float value, DamagePopupType type, int slot, float jitterX);
    void Refresh(float newTotal);  // a heal goes on: the number grows where it is
    void Vanish();                 // makes room for a newer one

    bool IsActive() const { return node.IsActiveSelf(); }  // from Show until it has faded
    DamagePopupType CurrentType() const { return _type; }

    void OnCreate() override;

private:
    void Write(float value);
    // What it does from now on, in place of what it did; told the seconds since its beginning.
    void Play(float seconds, std::function<void(float)> motion);
    void Leave(Vec2 from, float scale, float way);

    DamagePopupType _type = DamagePopupType::Damage;
    Ref<Image> _icon;
    Ref<Text> _number;
    bool _isVanishing = false;
};
