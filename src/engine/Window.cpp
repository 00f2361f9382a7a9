/*
 * Builds the frame a panel stands in and gives back the box its content goes into. Window puts a
 * veil on the panel's node, a Frame on the veil, and on that the title ribbon, the closing button
 * and a list. Callers add to the list's content, so ribbon and button stay put when it scrolls.
 * Frame limits its own height to the screen and shifts itself by an offset once it was pressed.
 */
#include "engine/Window.h"

#include <algorithm>

#include "engine/Button.h"
#include "engine/Canvas.h"
#include "engine/Commitment.h"
#include "engine/Palette.h"
#include "engine/Pointer.h"
#include "engine/ScrollList.h"
#include "engine/Text.h"

// The veil lies on the panel's own node, so that switching the panel off hides all of it.
static Box& Veil(Component& panel, bool darkens) {
    // A box that is already there stays as it is: `darkens` counts only in the call that makes the
    // veil.
    if (Box* there = panel.node.Get<Box>()) return *there;
    Box& veil = panel.node.Add<Box>(Box::Flow::Screen, BoxOptions{.align = Align::Centre});
    veil.SetAt(At::Everywhere);
    if (darkens) veil.SetFill(Palette::Ink.WithAlpha(0.62f));
    veil.solid = darkens;
    return veil;
}

namespace {

// What is too tall for the screen scrolls in it. Once something in it was pressed, its upper edge stays where it is, or
// the next button would jump away from the finger whenever the content grows. On another screen it begins anew.
class Frame : public Box {
public:
    using Box::Box;

    void OnEnable() override {
        Box::OnEnable();
        Centre();
    }
    void OnFrame() override {
        const Element* hit = Pointer::LastHit();
        // Once set, this stays so until Centre clears it, whatever is pressed later.
        _wasPressed |= hit && hit->node.IsBelow(node);
    }

protected:
    float NaturalHeight(float width) override { return std::min(Box::NaturalHeight(width), Room()); }

    void Arrange(Vec2 size) override {
        Box::Arrange(size);
        if (const Vec2 screen = Canvas::ScreenSize(); screen != _screen) {
            _screen = screen;
            Centre();
        }
        const float top = Area().y, free = std::max(0.0f, Room() - size.y);
        // Half the free height is as far as a centred frame can move and still fit. With 1000 of
        // room, growing from 600 to 700 moves the centred edge by 50; the offset takes that back,
        // as up to 150 is allowed. A frame with an `at` of its own isn't held.
        if (_wasPressed && !GetPlace().at)
            offset.y = std::clamp(_top - top, -free / 2, free / 2);
        else
            _top = top;
    }

private:
    void Centre() {
        _wasPressed = false;
        offset = {};
    }
    float Room() const { return Canvas::ScreenSize().y - Canvas::SafeArea().Height() - GetPlace().margin.Height(); }

    bool _wasPressed = false;
    float _top = 0;
    Vec2 _screen;
};

}  // namespace

Box& Window(Component& panel, Label title, const WindowOptions& options) {
    constexpr float Widest = 1040;
    const Insets inside{36, 80, 36, 36};
    // The ribbon reaches 36 beyond the upper edge and the button 32, so 40 are kept free there. A
    // given margin of all zeros counts as none and gets this room too.
    const Insets ribbonRoom{12, 40, 12, 8};

    Box& frame = Veil(panel, options.darkens)
                     .Add<Frame>({.at = options.at,
                                  .width = options.width == Auto ? Widest : options.width,
                                  .height = options.height,
                                  .margin = options.margin == Insets{} ? ribbonRoom : options.margin,
                                  .name = options.name.empty() ? "window" : options.name},
                                 Box::Flow::Layers, BoxOptions{.frame = "ui/window", .padding = inside});
    frame.solid = true;

    if (!title.IsEmpty()) {
        auto& ribbon = frame.Layers({.frame = "ui/ribbon",
                                     .padding = Insets{124, 8, 124, 32},
                                     .at = At::Top,
                                     .margin = {.top = -36},
                                     .name = "title"});
        ribbon.Text(title,
                    {.size = TextSize::Heading, .bold = true, .lines = 1, .shadow = Palette::DarkRed, .width = Fit});
    }
    if (options.closes) {
        // A given onClose replaces the switching off, so it has to hide the panel itself.
        auto close = options.onClose ? options.onClose : [&panel] { panel.node.SetActive(false); };
        auto& cross = frame.PictureButton(
            "ui/close", close,
            {.commits = true, .at = At::TopRight, .margin = {.top = -32, .right = 4}, .name = "close"});
        // Relies on `commits` above to have put a Commitment on the node.
        cross.node.Get<Commitment>()->onlyCloses = true;
    }
    return frame.List({.gap = options.gap, .align = options.align, .height = options.height == Auto ? Auto : Fill})
        .Content();
}
