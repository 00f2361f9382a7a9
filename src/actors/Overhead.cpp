#include "actors/Overhead.h"

#include "engine/Bar.h"
#include "engine/Palette.h"
#include "engine/Text.h"
#include "ui/YSorter.h"

constexpr Colour ClanNameColor = Colour::Hex(0x85edff);
constexpr float HalfHeight = 0.25f;  // of a name and a bar, in world units

void Overhead::OnCreate() {
    WorldCanvas::OnCreate();
    // A name stays readable whatever stands in front of its figure.
    besideGroup = true;
    order = YSorter::ORDER_MAX + 1;

    Box& column = Content();
    _clan = column.Text({.colour = ClanNameColor, .align = Align::Centre, .wraps = false, .outline = Palette::Ink});
    _name = column.Text({.colour = Palette::Paper, .align = Align::Centre, .wraps = false, .outline = Palette::Ink});
    _bar = column.Bar({.frame = "ui/bar/small_frame", .width = 84, .height = 20});
    _clan->Hide();
    SetBarColour(BarColour::Red);
}

void Overhead::SetName(std::string_view name) { _name->Set(Literal(name)); }

void Overhead::SetNameColour(Colour colour) {
    _name->SetColour(colour);
    _name->SetBold(true);
}

void Overhead::SetClan(std::string_view clanName) {
    _clan->Set(Literal(clanName));
    _clan->Show(!clanName.empty());
}

void Overhead::SetHealth(float health, float maxHealth) { _bar->value = maxHealth > 0 ? health / maxHealth : 0; }

void Overhead::SetBarColour(BarColour colour) {
    constexpr std::string_view Fills[] = {"ui/bar/small_green", "ui/bar/small_red", "ui/bar/small_gold"};
    _bar->SetFill(Fills[size_t(colour)]);
}

void Overhead::ShowBar(bool shown) { _bar->Show(shown); }

void Overhead::ShowName(bool shown) { _name->opacity = shown ? 1 : 0; }

void Overhead::SetHeight(float aboveGround) { node.SetLocalPosition({0, aboveGround - HalfHeight}); }

Vec2 Overhead::Top() const {
    const Rect bounds = Bounds();
    return {bounds.x + bounds.width / 2, bounds.Bottom()};
}
