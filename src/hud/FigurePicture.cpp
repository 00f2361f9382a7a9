#include "hud/FigurePicture.h"

#include "actors/PlayerBase.h"

void FigurePicture::Show(PlayerBase* unit) { _unit = unit; }

void FigurePicture::Draw(Painter& painter, const Rect& pixels) {
    if (!_unit) return;
    constexpr float Zoom = 2, BelowFeet = 10;
    const Vec2 feet{std::floor(pixels.Centre().x), pixels.Bottom() - BelowFeet * Zoom};
    const Vec2 stands = _unit->node.Position(), corner = feet / (PixelsPerUnit * Zoom);
    // What lies at the figure's feet in the world lies at `feet` in the picture.
    const View view{{stands.x - corner.x, stands.y + corner.y - 1, 1, 1}, Zoom};
    painter.PushClip(pixels);
    if (const Node* mount = _unit->node.Find("Mount")) mount->Get<Figure>()->Draw(painter, view);
    _unit->UnitRoot().Draw(painter, view);
    painter.PopClip();
}
