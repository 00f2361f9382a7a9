#pragma once
// What hangs over a figure's head: its name, its clan and its health.

#include <vector>

#include "engine/Canvas.h"

class Bar;
class Text;
class VfxNametag;

enum class BarColour : uint8_t { Green, Red, Gold, Orange };  // oneself, a foe, a friend, who keeps out of it

class Overhead : public WorldCanvas {
public:
    void SetName(std::string_view name);
    void SetNameColour(Colour colour);        // for those who are no players; in bold
    void SetClan(std::string_view clanName);  // empty: no line
    void SetHealth(float health, float maxHealth);
    void SetBarColour(BarColour colour);
    void ShowBar(bool shown);
    void SetNametags(int tier, int clanTier);  // plates behind the two names; 0: none
    void ShowNametags(bool shown);             // the names stay where they are

    Box& Names() { return *_names; }  // what hangs on them comes and goes with them

    // Softly; the room of what does not show is kept.
    void Reveal(bool name, bool bar) { _showsName = name, _showsBar = bar; }
    bool ShowsName() const { return _showsName; }
    bool ShowsBar() const { return _showsBar; }
    // For those whom everybody watches: it never gives way, and a name wider than this takes several lines.
    void StandOut(float widestName);
    bool StandsOut() const { return _standsOut; }
    Rect NameBounds() const;  // in the world, without plates
    Rect BarBounds() const;

    void SetHeight(float aboveGround);  // of its middle, in world units

    void OnCreate() override;
    void Draw(Painter& painter, const View& view) override;
    void OnEnable() override { _all.push_back(this); }
    void OnDisable() override { std::erase(_all, this); }
    static const std::vector<Overhead*>& All() { return _all; }  // that are switched on

    // ---- used nowhere else

    BarColour GetBarColour() const { return _barColour; }

private:
    Rect Above(float height, Vec2 size) const;

    Ref<Box> _names, _clanStrip;
    Ref<Text> _name, _clan;
    Ref<Bar> _bar;
    Ref<VfxNametag> _nametag, _clanNametag;
    BarColour _barColour{};
    bool _showsName = true, _showsBar = true, _standsOut = false;

    static inline std::vector<Overhead*> _all;
};
