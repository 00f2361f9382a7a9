#pragma once
// A figure of the map as it looks now, mount and all, large in a panel.

#include "engine/Element.h"

class PlayerBase;

class FigurePicture : public Element {
public:
    void Show(PlayerBase* unit);  // null: nobody

protected:
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    Ref<PlayerBase> _unit;
};
