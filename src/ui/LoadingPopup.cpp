/*
 * Shows one shared popup for as long as covers live. The first cover builds it; each constructor
 * raises a shared count and each destructor lowers it, so covers may overlap and end in any order.
 */
#include "ui/LoadingPopup.h"

#include "engine/Loop.h"
#include "engine/Widgets.h"
#include "ui/CanvasOrder.h"
#include "ui/LoadingProgressUI.h"

namespace {

class Spinner : public Component {
public:
    void OnFrame() override {
        constexpr int Frames = 8;
        constexpr double FramesPerSecond = 12;
        const int frame = int(std::fmod(Clock::RealTime() * FramesPerSecond, Frames));
        node.Get<Image>()->Set("ui/spinner/" + std::to_string(frame));
    }
};

Node& Build() {
    Canvas& canvas = Loop::Kept().AddChild("LoadingPopup", false).Add<Canvas>(CanvasOrder::Loading);
    canvas.SetFill(Palette::Ink.WithAlpha(0.62f));
    canvas.solid = true;
    auto& box = canvas.Row({.frame = "ui/toast", .padding = Sides(40, 24), .gap = 24, .at = At::Centre});
    box.Image("ui/spinner/0").node.Add<Spinner>();
    box.Text("", {.name = "waiting"});
    return canvas.node;
}

}  // namespace

LoadingPopup::Cover::Cover(const char* words) {
    if (!_popup) _popup = Build();
    // Waiting is told by its address, not its letters. The first cover sets its words whatever
    // they are; a later plain wait leaves Reconnecting standing.
    if (_covers++ == 0 || words != Waiting) _popup->GetBelow<Text>()->Set(words);
    _popup->SetActive(true);
    if (words != Waiting) LoadingProgressUI::OnStep(words, 0);  // which lies over the popup while the game loads
}

LoadingPopup::Cover::~Cover() {
    if (--_covers == 0 && _popup) _popup->SetActive(false);
}
