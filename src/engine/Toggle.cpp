/*
 * Switches a mark between two pictures and, in a group, turns off the toggle that was on before. A
 * click goes through Set, which tells onChange; SetSilently changes state and mark but leaves the
 * rest of the group alone. OnCreate makes the mark that Refresh needs, so it has to come before
 * either.
 */
#include "engine/Toggle.h"

#include "engine/Commitment.h"
#include "engine/Image.h"
#include "engine/Text.h"

Toggle* ToggleGroup::Chosen() const {
    for (auto& toggle : _toggles)
        if (toggle && toggle->IsOn()) return toggle.Get();
    return nullptr;
}

Toggle::Toggle(Label label, std::function<void(bool)> change, const ToggleOptions& options)
    : Control(Flow::Row, {.padding = Sides(0, 12)}),
      onChange(std::move(change)),
      _label(std::move(label)),
      _frame(options.frame),
      _group(options.group),
      _on(options.on) {
    SetLimits({0, Pointer::SmallestTarget}, {});
}

void Toggle::OnCreate() {
    node.Add<Commitment>();
    if (_group) _group->_toggles.emplace_back(*this);
    _mark = Image(_frame);
    if (!_label.IsEmpty()) Text(_label);
    Refresh();
}

void Toggle::Refresh() { _mark->Set(_on ? _frame + "_on" : _frame); }

void Toggle::SetSilently(bool on) {
    _on = on;
    Refresh();
}

void Toggle::Set(bool on) {
    if (on == _on) return;
    // Looked up before this one goes on, or Chosen could return this very toggle.
    const Ref<::Toggle> before = on && _group ? _group->Chosen() : nullptr;
    SetSilently(on);
    // The other toggle's onChange may destroy this one, so that is checked before its own is told.
    const Ref<::Toggle> alive(*this);
    if (before) before->Set(false);
    if (alive) Tell(onChange, on);
}

void Toggle::OnClick(const Touch&) {
    if (!Reacts()) return;
    // Binds clicks alone; Set(false) can still leave the group without a choice.
    const bool mustStay = _on && _group && !_group->mayBeOff;
    if (!mustStay) Set(!_on);
}
