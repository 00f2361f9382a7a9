#include "hud/FigurePicture.h"

#include "actors/PlayerBase.h"

void FigurePicture::Show(PlayerBase* unit) { _unit = unit; }

void FigurePicture::Draw(Painter& painter, const Rect& pixels) {
    if (!_unit) return;
    constexpr float BelowFeet = 10, MountLength = 82;
    const Node* mount = _unit->node.Find("Mount");
    const bool isLarge = !mount || pixels.width >= 2 * MountLength;
    const float zoom = isLarge ? 2 : 1;
    // A mount reaches further forwards than backwards.
    const float aside = mount ? (_unit->node.IsMirrored() ? -10 : 10) : 0;
    const Vec2 feet{std::floor(pixels.Centre().x) + aside * zoom, pixels.Bottom() - BelowFeet * zoom};
    const Vec2 stands = _unit->node.Position(), corner = feet / (PixelsPerUnit * zoom);
    // What lies at the figure's feet in the world lies at `feet` in the picture.
    const View view{{stands.x - corner.x, stands.y + corner.y - 1, 1, 1}, zoom};
    painter.PushClip(pixels);
    if (mount) mount->Get<Figure>()->Draw(painter, view);
    _unit->UnitRoot().Draw(painter, view);
    painter.PopClip();
}
