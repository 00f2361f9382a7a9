#pragma once
// A bar that is filled from the left: health, progress.

#include "engine/Box.h"

class Bar : public Box {
public:
    explicit Bar(const BarOptions& options = {});

    float value;  // from 0 to 1
    void SetFill(std::string_view sprite) { _fill = &Sprites::Get(sprite); }
    void SetLabel(Label label);

    void OnCreate() override;

protected:
    float NaturalWidth() override { return 240; }
    float NaturalHeight(float) override { return 48; }
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    const Sprite* _fill;
    Label _label;
    Ref<::Text> _text;
};
