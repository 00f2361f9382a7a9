/*
 * Keeps one entry for each kind of work and shows the first running one in a single frame. Show()
 * and Hide() change only their own entry and then let Refresh() choose again, so a catch that was
 * hidden behind drinking comes back with its latest text and progress once drinking ends.
 */
#include "hud/HudProgress.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "engine/Widgets.h"

void HudProgress::OnSingletonAwake() {
    _frame = node.Get<Box>()->Column(
        {.frame = "ui/hud", .padding = Sides(16, 12), .gap = 4, .align = Align::Centre, .name = "progress"});
    _frame->solid = true;
    _text = _frame->Text({.align = Align::Centre, .lines = 1, .name = "progressText"});
    _bar = _frame->Bar({.width = Fill, .height = 48});
    _frame->Hide();
}

void HudProgress::Show(Work work, std::string text, float progress) {
    if (!Instance) return;
    Instance->_works[work] = {true, std::move(text), Clamp01(progress)};
    Instance->Refresh();
}

void HudProgress::Hide(Work work) {
    if (!Instance) return;
    Instance->_works[work].runs = false;
    Instance->Refresh();
}

void HudProgress::Refresh() {
    const auto shown = std::ranges::find_if(_works, &Shown::runs);
    _frame->Show(shown != _works.end());
    if (shown == _works.end()) return;
    // One fill for each Work, in the order of the enum, since the position in _works picks it:
    // PickingUp is 1 and gets blue.
    constexpr const char* Fills[] = {"ui/bar/green", "ui/bar/blue", "ui/bar/gold"};
    _text->Set(Literal(shown->text));
    _bar->SetFill(Fills[shown - _works.begin()]);
    _bar->value = shown->progress;
    _bar->SetLabel(Literal(std::to_string(Rounded(shown->progress * 100)) + "%"));
}
