#pragma once
// Something that is on or off, alone or as one of a group.

#include "engine/Button.h"

class Toggle;

// At most one of its toggles is on. All may be off, unless there must be a choice.
class ToggleGroup {
public:
    explicit ToggleGroup(bool mayBeOff = true) : mayBeOff(mayBeOff) {}
    bool mayBeOff;
    ::Toggle* Chosen() const;

private:
    friend class Toggle;
    std::vector<Ref<::Toggle>> _toggles;
};

class Toggle : public Control {
public:
    Toggle(Label label, std::function<void(bool)> onChange, const ToggleOptions& options = {});

    bool IsOn() const { return _on; }
    void Set(bool on);  // tells onChange, as those of a group that go off for it
    void SetSilently(bool on);
    std::function<void(bool)> onChange;

    void OnCreate() override;
    void OnClick(const Touch& touch) override;

private:
    void Refresh();

    Label _label;
    std::string _frame;
    ToggleGroup* _group;
    Ref<::Image> _mark;
    bool _on;
};
