/*
 * Builds a small framed cell with a text in its middle and returns references to both, through
 * which the two Show methods later change frame and text together.
 */
#include "hud/Medal.h"

#include <algorithm>

#include "engine/Numbers.h"

Medal Medal::In(Box& box) {
    constexpr float Size = 80;
    auto& frame = box.Layers({.frame = "ui/cell/common", .padding = Insets{}, .width = Size, .height = Size});
    return {frame, frame.Text({.colour = Palette::Paper,
                               .size = TextSize::Heading,
                               .bold = true,
                               .markup = true,
                               .outline = Palette::Ink,
                               .at = At::Centre,
                               .width = Fit})};
}

void Medal::ShowPlace(int place) const {
    constexpr const char* Metals[] = {"ui/cell/legend", "ui/cell/common", "ui/cell/empty"};
    // Only the frame is clamped: place 5 gets the third frame, but the sign still reads 5.
    frame->SetFrame(Metals[std::clamp(place, 1, 3) - 1]);
    sign->Set(Literal(std::to_string(place)));
}

void Medal::ShowSign(const char* iconName) const {
    frame->SetFrame("ui/cell/rare");
    // Needs the markup option set in In, or the tag would be read as plain words.
    sign->Set(Filled("<sprite name=\"{0}\">", iconName));
}
