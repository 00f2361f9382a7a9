/*
 * Runs the loading screen on a node that outlives scenes and is found by its name at each call.
 * Show makes it on first use and restarts it, OnStep hands over a text and a target, and each
 * frame moves the bar towards that target. Hide starts a fade that switches the node off at its
 * end. Steps told while the screen is inactive are dropped.
 */
#include "ui/LoadingProgressUI.h"

#include "engine/Loop.h"
#include "engine/Widgets.h"
#include "ui/CanvasOrder.h"
#include "ui/GameTitle.h"

namespace {

class Screen : public Component {
public:
    void OnCreate() override {
        Canvas& canvas = *node.Get<Canvas>();
        canvas.SetFill(Palette::Night);
        canvas.solid = true;
        const GameTitle title(canvas);
        auto& frame = canvas.Column({.frame = "ui/window",
                                     .padding = All(36),
                                     .gap = 24,
                                     .align = Align::Centre,
                                     .at = At::Centre,
                                     .width = Fit});
        frame.Image("preview/meadow");
        _progressBar = frame.Bar({.fill = "ui/bar/gold", .value = 0, .width = Fill, .height = 56, .name = "progress"});
        _stepText = frame.Text({.align = Align::Centre, .lines = 1, .width = Fill, .name = "step"});
    }

    void Start() {
        // Ends a FadeOut that still runs, which would otherwise go on to switch off the screen
        // just shown.
        StopTasks();
        node.SetActive(true);
        FadeTo(*node.element, 1, 0);  // a fade that is under way ends, too
        _progressBar->value = _targetProgress = 0;
        _stepText->Set({});
    }

    void SetStep(std::string_view text, float progress) {
        _targetProgress = progress;
        _stepText->Set(std::string(text));
    }

    void OnFrame() override {
        constexpr float SMOOTH_SPEED = 3;  // of the whole bar a second
        const float step = SMOOTH_SPEED * Clock::Delta();
        // The step is limited both ways, so the bar never overshoots. With a frame of 0.02 s the
        // limit is 0.06: from 0 towards 0.5 it goes to 0.06, and from 0.48 it lands on 0.5.
        _progressBar->value += std::clamp(_targetProgress - _progressBar->value, -step, step);
    }

    Task<> FadeOut() {
        constexpr float LastLook = 0.3f, Seconds = 0.5f;
        co_await Wait(LastLook);
        // The node goes off only if the fade reports true.
        if (co_await FadeTo(*node.element, 0, Seconds, {.ease = Ease::Linear})) node.SetActive(false);
    }

private:
    Ref<Bar> _progressBar;
    Ref<Text> _stepText;
    float _targetProgress = 0;
};

Screen* Find() {
    Node* node = Loop::Kept().Find("LoadingProgressUI");
    return node ? node->Get<Screen>() : nullptr;
}

}  // namespace

void LoadingProgressUI::Show() {
    Screen* screen = Find();
    if (!screen) {
        Node& node = Loop::Kept().AddChild("LoadingProgressUI", false);
        node.Add<Canvas>(CanvasOrder::Loading + 1);
        screen = &node.Add<Screen>();
    }
    screen->Start();
}

void LoadingProgressUI::Hide() {
    if (!IsShown()) return;
    Screen& screen = *Find();
    // A second Hide replaces the running fade, so two never work on the same opacity.
    screen.StopTasks();
    screen.Run(screen.FadeOut());
}

void LoadingProgressUI::HideNow() {
    if (Screen* screen = Find()) screen->node.SetActive(false);
}

bool LoadingProgressUI::IsShown() {
    const Screen* screen = Find();
    return screen && screen->node.IsActive();
}

void LoadingProgressUI::OnStep(std::string_view stepKeyOrText, float progress) {
    if (IsShown()) Find()->SetStep(stepKeyOrText, progress);
}
