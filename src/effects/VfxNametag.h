#pragma once
// A plate behind a name that hangs in the world. The name becomes smaller and keeps the room free that the plate takes.
// All plates lie behind all names, so that none is covered.

#include "engine/Drawing.h"

class Text;
class WorldCanvas;

class VfxNametag : public Drawable {
public:
    // Of plates for players and for clans there are so many; the first is the finest.
    static constexpr int MAX_TIER = 4;

    // `plates` names their pictures: "nametag" or "clan_nametag".
    VfxNametag(WorldCanvas& canvas, Text& name, std::string_view plates)
        : _canvas(canvas), _name(name), _plates(plates) {}

    void SetTier(int tier);  // 0: none

    void OnCreate() override;
    void Draw(Painter& painter, const View& view) override;
    Rect Bounds() const override;

private:
    const Ref<WorldCanvas> _canvas;
    const Ref<Text> _name;
    const std::string _plates;
    int _tier = 0;
    std::vector<const Sprite*> _frames;
};
