/*
 * Builds the clan line, the name and the health bar that hang over a figure, and measures where
 * they lie in the world. OnCreate makes the boxes that the setters and the bounds use, so it must
 * run first. Reveal only notes what should show; Draw then moves the opacities towards it frame by
 * frame. The bounds come from the layout and not from the opacity, so NameTags can test a faded
 * name for room before it returns.
 */
#include "actors/Overhead.h"

#include "effects/VfxNametag.h"
#include "engine/Bar.h"
#include "engine/Clock.h"
#include "engine/Palette.h"
#include "engine/Text.h"
#include "ui/YSorter.h"

constexpr Colour ClanNameColor = Colour::Hex(0x85edff);
constexpr Colour ClanStripColour = Palette::Ink.WithAlpha(0.55f);  // behind it: a colour alone is lost over the world
constexpr float HalfHeight = 0.25f;                                // of a name and a bar, in world units
constexpr float Gap = 4;  // between the lines, as in all that hangs in the world

void Overhead::OnCreate() {
    WorldCanvas::OnCreate();
    // A name stays readable whatever stands in front of its figure.
    besideGroup = true;
    order = YSorter::ORDER_MAX + 1;

    _names = Content().Column({.gap = Gap, .align = Align::Centre, .width = Fit});
    _clanStrip = _names->Row({.fill = ClanStripColour, .padding = Sides(8, 0), .width = Fit});
    _clan =
        _clanStrip->Text({.colour = ClanNameColor, .align = Align::Centre, .wraps = false, .outline = Palette::Ink});
    _name = _names->Text({.colour = Palette::Paper, .align = Align::Centre, .outline = Palette::Ink});
    _bar = Content().Bar({.frame = "ui/bar/small_frame", .width = 84, .height = 20});
    // Stays hidden until SetClan brings a name that isn't empty.
    _clanStrip->Hide();
    SetBarColour(BarColour::Red);
}

void Overhead::SetName(std::string_view name) { _name->Set(Literal(name)); }

void Overhead::SetNameColour(Colour colour) {
    _name->SetColour(colour);
    _name->SetBold(true);
}

void Overhead::SetClan(std::string_view clanName) {
    _clan->Set(Literal(clanName));
    _clanStrip->Show(!clanName.empty());
}

// Without a maximum the bar is empty, which also avoids a division by zero; 30 of 120 gives 0.25.
void Overhead::SetHealth(float health, float maxHealth) { _bar->value = maxHealth > 0 ? health / maxHealth : 0; }

void Overhead::SetBarColour(BarColour colour) {
    // In the order of BarColour, whose value is the index: Gold is 2 and takes the third.
    constexpr std::string_view Fills[] = {"ui/bar/small_green", "ui/bar/small_red", "ui/bar/small_gold",
                                          "ui/bar/small_orange"};
    _barColour = colour;
    _bar->SetFill(Fills[size_t(colour)]);
}

void Overhead::ShowBar(bool shown) { _bar->Show(shown); }

void Overhead::SetNametags(int tier, int clanTier) {
    // Both plates are made together at the first tier above 0, so testing one answers for both.
    // Later zeros still reach them through SetTier.
    if (!_nametag && (tier > 0 || clanTier > 0)) {
        _nametag = node.Add<VfxNametag>(*this, *_name, "nametag");
        _clanNametag = node.Add<VfxNametag>(*this, *_clan, "clan_nametag");
    }
    if (!_nametag) return;
    _nametag->SetTier(tier);
    _clanNametag->SetTier(clanTier);
    // A clan plate takes the place of the dark strip.
    _clanStrip->SetFill(clanTier > 0 ? Clear : ClanStripColour);
}

void Overhead::ShowNametags(bool shown) {
    if (!_nametag) return;
    _nametag->SetEnabled(shown);
    _clanNametag->SetEnabled(shown);
}

void Overhead::StandOut(float widestName) {
    _standsOut = true;
    _names->SetLimits({}, {widestName, 0});
}

static void Fade(float& opacity, bool shown) {
    constexpr float Seconds = 0.15f;
    // A frame of 0.03 s moves the opacity by 0.2, so a full fade takes five such frames.
    opacity = Clamp01(opacity + (shown ? 1 : -1) * Clock::Delta() / Seconds);
}

void Overhead::Draw(Painter& painter, const View& view) {
    Fade(_names->opacity, _showsName);
    Fade(_bar->opacity, _showsBar);
    WorldCanvas::Draw(painter, view);
}

// The node marks the lower edge, so a middle at 2 puts it at 1.75.
void Overhead::SetHeight(float aboveGround) { node.SetLocalPosition({0, aboveGround - HalfHeight}); }

// Height and size come in canvas units; the node is the middle of the bottom edge.
Rect Overhead::Above(float height, Vec2 size) const {
    constexpr float UnitsPerWorldUnit = PixelsPerUnit * UnitsPerPixel;
    const Vec2 foot = node.Position(), inWorld = size / UnitsPerWorldUnit;
    return {foot.x - inWorld.x / 2, foot.y + height / UnitsPerWorldUnit, inWorld.x, inWorld.y};
}

Rect Overhead::NameBounds() const {
    const Vec2 room = _names->Size();
    // The clan's text is placed within its strip, so the strip's own offset is added.
    const float top = _clan->IsShown() ? _clanStrip->Area().y + _clan->Area().y : _name->Area().y;
    const float bottom = _name->Area().Bottom();
    const float above = _bar->IsShown() ? _bar->Size().y + Gap : 0;
    // Layout runs downwards and the world upwards, hence room.y - bottom. A bar 20 high lifts the
    // name by 24, gap included.
    return Above(above + room.y - bottom, {room.x, bottom - top});
}
// A bar switched off by ShowBar has no width, and NameTags then reserves no ground for it.
Rect Overhead::BarBounds() const { return Above(0, _bar->IsShown() ? _bar->Size() : Vec2()); }
