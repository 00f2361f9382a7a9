/*
 * Builds the login scene and keeps its picture in balance. LoginView makes backdrop, title and
 * form, then measures the gap between the game's name and the form's window each frame and places
 * the fire in it. The backdrop is a sibling of the form's canvas, and the panels for server choice
 * and password reset have a canvas of their own.
 */
#include "app/LoginScene.h"

#include "app/LoginBackdrop.h"
#include "engine/Widgets.h"
#include "login/AppVersionGate.h"
#include "login/Authenticate.h"
#include "login/LoginUIController.h"
#include "login/ResetPasswordController.h"
#include "login/ServerSelectController.h"
#include "ui/CanvasOrder.h"
#include "ui/GameTitle.h"
#include "ui/SoundManager.h"

namespace {

// The game's name above, the form below, and between them the fire.
class LoginView : public Component {
public:
    void OnCreate() override {
        _backdrop = node.Parent()->AddChild("Backdrop").Add<LoginBackdrop>();
        auto& screen = *node.Get<Canvas>();
        _title.emplace(screen);
        node.Add<LoginUIController>();
        _form = screen.Layers({.at = At::Everywhere, .name = "Authenticate"}).node.Add<Authenticate>();
    }

    void OnFrame() override {
        constexpr float RoomForPeople = 320, RoomForFire = 100, RoomForMotto = 400;
        const float above = _title->name->ScreenArea().Bottom(), below = _form->ShownWindow().ScreenArea().y;
        _title->motto->Show(below - above > RoomForMotto);
        // The middle of the gap, but at least 320 under the name and, above all, 100 over the
        // form: with edges at 300 and 650, the middle 475 becomes 620 and then 550.
        _backdrop->ShowFireAt(std::min(std::max((above + below) / 2, above + RoomForPeople), below - RoomForFire));
    }

private:
    Ref<LoginBackdrop> _backdrop;
    std::optional<GameTitle> _title;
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
