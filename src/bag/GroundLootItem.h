#pragma once
// Something that lies on the ground. It is thrown there, several of a kind lie in a heap, and towards its end it says
// how many seconds are left.

#include "engine/Drawing.h"
#include "protocol/World.h"

class Text;

class GroundLootItem : public Drawable {
public:
    GroundLootItem(GroundLootData data, bool isThrown);

    const GroundLootData& Data() const { return _data; }
    std::string Name() const;
    bool IsFlying() const { return _flying; }  // nobody can pick it up before it lies still
    bool IsInReach(Vec2 player) const;
    bool IsAbove(const GroundLootItem& other) const;  // it came later

    void OnFrame() override;
    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;

private:
    void Fly(float seconds);
    void DrawShine(Painter& painter, const View& view, const Transform& onGround) const;
    void UpdateCountdown();

    const GroundLootData _data;
    const Sprite& _icon;
    const Sprite& _ring;  // by how rare it is
    const Vec2 _from, _to;

    bool _flying = true;
    float _flownSeconds = 0;
    float _height = 0;      // over the ground
    int _quarterTurns = 0;  // it tumbles through the air

    float _remainSeconds;
    int _shownSeconds = -1;
    Ref<Text> _countdownText;  // made when it is needed
};
