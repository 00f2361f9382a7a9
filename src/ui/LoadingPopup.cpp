#include "ui/LoadingPopup.h"

#include "engine/Loop.h"
#include "engine/Widgets.h"
#include "ui/CanvasOrder.h"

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

void ShowWith(std::string_view text) {
    Node* popup = Loop::Kept().Find("LoadingPopup");
    Node& shown = popup ? *popup : Build();
    shown.GetBelow<Text>()->Set(std::string(text));
    shown.SetActive(true);
}

}  // namespace

void LoadingPopup::Show() {
    if (!IsShown()) ShowWith("loading.wait");
}

void LoadingPopup::ShowReconnecting() { ShowWith("network.reconnecting"); }

void LoadingPopup::Hide() {
    if (Node* popup = Loop::Kept().Find("LoadingPopup")) popup->SetActive(false);
}

bool LoadingPopup::IsShown() {
    const Node* popup = Loop::Kept().Find("LoadingPopup");
    return popup && popup->IsActive();
}
