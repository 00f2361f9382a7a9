#pragma once
// One choice out of a list that opens below (or above) it.

#include "engine/Button.h"

class Dropdown : public Control {
public:
    Dropdown(std::vector<Label> choices, std::function<void(int)> onChange, const DropdownOptions& options = {});

    void Select(int choice);  // tells onChange when it is another
    void SelectSilently(int choice);
    std::function<void(int)> onChange;

    void Open();
    void Close();

    void OnCreate() override;
    void OnFrame() override;  // closes on a press elsewhere
    void OnDisable() override;
    void OnClick(const Touch& touch) override;

protected:
    float NaturalWidth() override { return 360; }
    float NaturalHeight(float) override { return Pointer::SmallestTarget; }
    void Draw(Painter& painter, const Rect& pixels) override;

private:
    std::vector<Label> _choices;
    int _selected;
    Ref<::Text> _text;
    Ref<Box> _list;
};
