/*
 * Moves the button with the finger and, on release, lets it glide to the nearer side edge.
 * SnapToSide does the placing for both the start and the end of a drag, and returns the height
 * that is then stored. PutBack reads side and height again at the start and after each resize,
 * without writing them.
 */
#include "hud/MenuButtonDragger.h"

#include <algorithm>

#include "engine/Canvas.h"
#include "engine/Device.h"
#include "engine/Preferences.h"
#include "engine/Tween.h"

void MenuButtonDragger::OnStart() {
    PutBack();
    // The screen has its new size in the next frame.
    Listen(Device::OnResize, [this] { Later("put back", 0, [this] { PutBack(); }); });
}

// A low window brings it nearer to the middle only for as long as it is low.
void MenuButtonDragger::PutBack() {
    constexpr float UsualY = -320, BelowCounters = 340;
    // Used while no height is stored. A screen 1080 high gives 340 - 540 = -200, which wins over
    // -320; one 1400 high gives -360, so -320 stays.
    const float firstY = std::max(UsualY, BelowCounters - Canvas::ScreenSize().y / 2);
    SnapToSide(Preferences::GetInt(PrefsSide, 1) == 1, true, Preferences::GetFloat(PrefsY, firstY));
}

// A glide still under way would pull against the finger.
void MenuButtonDragger::OnDragBegin(const Touch&) { StopTweens(&node.element->offset); }
void MenuButtonDragger::OnDrag(const Touch& touch) { node.element->offset += touch.moved; }

void MenuButtonDragger::OnDragEnd(const Touch&) {
    const bool right = node.element->ScreenArea().Centre().x >= Canvas::ScreenSize().x / 2;
    // The height returned is where the glide will end; the offset itself is still on its way
    // there.
    Preferences::SetFloat(PrefsY, SnapToSide(right, false));
    Preferences::SetInt(PrefsSide, right);
    Preferences::Save();
}

float MenuButtonDragger::SnapToSide(bool right, bool instant, std::optional<float> overrideY) {
    Element& button = *node.element;
    const Vec2 before = button.ScreenArea().Centre();
    button.SetAt(right ? At::Right : At::Left);
    button.SetMargin(right ? Insets{.right = -peekOffset} : Insets{.left = -peekOffset});
    button.offset = {};
    // Measured again with the new anchor and no offset, so before - middle is the offset at which
    // the button hasn't visibly moved.
    const Vec2 middle = button.ScreenArea().Centre();

    const Insets safe = Canvas::SafeArea();
    // With 1080 high, insets of 40 and 20 and a button of 120, it may lie up to (1080 - 60 - 120)
    // / 2 = 450 from the middle.
    const float reach = (Canvas::ScreenSize().y - safe.top - safe.bottom - button.Size().y) / 2;
    const Vec2 place{0, std::clamp(overrideY.value_or(before.y - middle.y), -reach, reach)};
    if (instant) {
        button.offset = place;
    } else {
        button.offset = before - middle;
        MoveTo(button, place, snapDuration, {.ease = Ease::InOutSine, .realTime = true});
    }
    return place.y;
}
