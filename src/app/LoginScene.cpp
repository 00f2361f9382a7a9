#include "app/LoginScene.h"

#include "app/LoginBackdrop.h"
#include "engine/Widgets.h"
#include "session/AppVersionGate.h"
#include "session/Authenticate.h"
#include "session/LoginUIController.h"
#include "session/ResetPasswordController.h"
#include "session/ServerSelectController.h"
#include "ui/CanvasOrder.h"
#include "ui/SoundManager.h"

namespace {

// The game's name above, the form below, and between them the fire.
class LoginView : public Component {
public:
    void OnCreate() override {
        _backdrop = node.Parent()->AddChild("Backdrop").Add<LoginBackdrop>();
        auto& screen = *node.Get<Canvas>();
        auto& head =
            screen.Column({.gap = 0, .align = Align::Centre, .at = At::Top, .width = Fit, .margin = {.top = 48}});
        head.Image("ui/crest");
        head.Text("game.name", {.colour = Palette::LightGold,
                                .lowerColour = Palette::Gold,
                                .size = TextSize::Large,
                                .bold = true,
                                .outline = Palette::Ink,
                                .shadow = Palette::DarkRed});
        head.Text("game.motto", {.colour = Palette::Paper, .outline = Palette::Ink});
        _head = head;
        node.Add<LoginUIController>();
        _form = node.AddChild("Authenticate").Add<Authenticate>();
    }

    void OnFrame() override {
        const float above = _head->ScreenArea().Bottom(), below = _form->ShownWindow().ScreenArea().y;
        _backdrop->ShowFireAt((above + below) / 2);
    }

private:
    Ref<LoginBackdrop> _backdrop;
    Ref<Element> _head;
    Ref<Authenticate> _form;
};

}  // namespace

void BuildLogin(Node& scene) {
    Node& panels = scene.AddChild("Panels").Add<Canvas>(CanvasOrder::Panels).node;
    panels.AddChild("SelectServer", false).Add<ServerSelectController>();
    panels.AddChild("ResetPassword", false).Add<ResetPasswordController>();
    scene.AddChild("Form").Add<Canvas>(CanvasOrder::Hud).node.Add<LoginView>();
    AppVersionGate::AddTo(scene);
    SoundManager::PlayMusic("login");
}
