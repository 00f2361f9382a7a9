/*
 * Makes a round button that opens the banner on its pit, and keeps its look up to date. In builds
 * the button and puts this component on the same node; from then on OnFrame asks in every frame
 * whose fight is on and where the camera looks, so nobody has to tell it of changes.
 */
#include "mounts/MountBattleViewButton.h"

#include <cmath>

#include "engine/Clock.h"
#include "engine/Widgets.h"
#include "mounts/MountBattleArenaView.h"
#include "mounts/MountBattleBanner.h"
#include "mounts/MountBattleCamera.h"
#include "ui/PanelDirectory.h"

// The key is kept as a view by the click and the component, so its text must outlive the button. A
// name given in the options is overwritten.
Button& MountBattleViewButton::In(Box& box, std::string_view pitKey, ButtonOptions options) {
    options.name = "view-" + std::string(pitKey);
    auto& button = box.Button([pitKey] { PanelDirectory::Get<MountBattleBanner>()->Watch(pitKey); }, options);
    button.node.Add<MountBattleViewButton>(pitKey);
    return button;
}

// Needs the Button on its own node, which In has made before adding this.
void MountBattleViewButton::OnCreate() {
    Button& button = *node.Get<Button>();
    _icon = button.Image("Icons/Menu/pit_" + std::string(_pitKey));
    _badge = button.Text(Literal("!"), {.colour = Palette::Gold,
                                        .size = TextSize::Large,
                                        .bold = true,
                                        .wraps = false,
                                        .outline = Palette::Ink,
                                        .at = At::TopRight,
                                        .margin = {.top = -20, .right = 4}});
    _badge->Hide();
}

void MountBattleViewButton::OnFrame() {
    constexpr Colour activeTint{255, 217, 115};
    const bool isMine = MountBattleArenaView::IsMyMountOnPit(_pitKey);
    _icon->tint = isMine || MountBattleCamera::ActiveView() == _pitKey ? activeTint : White;
    _badge->Show(isMine);
    // The size swings between 0.85 and 1.15, one beat in about 1.05 seconds (2π / 6).
    _badge->scale = Vec2{1, 1} * (1 + 0.15f * float(std::sin(6 * Clock::RealTime())));
}
