#include "engine/Dropdown.h"

#include <algorithm>

#include "engine/Canvas.h"
#include "engine/Painter.h"
#include "engine/Palette.h"
#include "engine/ScrollList.h"
#include "engine/Text.h"

Dropdown::Dropdown(std::vector<Label> choices, std::function<void(int)> change, const DropdownOptions& options)
    : Control(Flow::Row, {.padding = Insets{24, 0, 84, 0}}),
      onChange(std::move(change)),
      _choices(std::move(choices)),
      _selected(options.selected) {
    _widthInRow = Fill;
}

void Dropdown::OnCreate() {
    _text = Text({.colour = Palette::OnPaper, .minSize = TextSize::Small, .lines = 1, .width = Fill});
    SelectSilently(_selected);
}

void Dropdown::SelectSilently(int choice) {
    _selected = choice;
    const bool isThere = choice >= 0 && choice < int(_choices.size());
    _text->Set(isThere ? _choices[size_t(choice)] : Label());
}

void Dropdown::Select(int choice) {
    if (choice == _selected) return;
    SelectSilently(choice);
    Tell(onChange, choice);
}

// ---- the list

void Dropdown::Open() {
    if (_list || _choices.empty()) return;
    constexpr float Tallest = 640;
    constexpr At Below{{0, 1}, {1, 1}, {0.5f, 0}}, Above{{0, 0}, {1, 0}, {0.5f, 1}};
    ScrollList& list = List({.frame = "ui/page", .padding = All(12), .gap = 0, .at = Below, .name = "choices"});
    list.SetLimits({}, {0, Tallest});
    list.SetOrder(Order() + 1);
    for (int i = 0; i < int(_choices.size()); ++i) {
        auto& choice =
            list.Content().Button([this, i] { Close(), Select(i); }, {.padding = Sides(16, 20), .width = Fill});
        choice.node.name = _choices[size_t(i)].LastWord();
        if (i == _selected) choice.SetFill(Palette::LightEarth);
        choice.Text(_choices[size_t(i)], {.minSize = TextSize::Small, .lines = 1});
    }
    _list = list;
    const Rect area = list.ScreenArea();
    if (area.Bottom() > Canvas::ScreenSize().y - Canvas::SafeArea().bottom) list.SetAt(Above);
}

void Dropdown::Close() {
    if (_list) Destroy(_list->node);
}

void Dropdown::OnClick(const Touch&) {
    if (!Reacts()) return;
    if (_list)
        Close();
    else
        Open();
}

void Dropdown::OnFrame() {
    if (!_list || !Pointer::BeganThisFrame()) return;
    const Vec2 at = Pointer::Position();
    if (!_list->Contains(at) && !Contains(at)) Close();
}

void Dropdown::OnDisable() {
    Close();
    Control::OnDisable();
}

void Dropdown::Draw(Painter& painter, const Rect& pixels) {
    const Sprite& frame = Sprites::Get("ui/dropdown");
    // The arrow would be torn apart by any other height.
    const float height = float(frame.height), top = pixels.y + std::floor((pixels.height - height) / 2);
    painter.DrawNineSlice(frame, {pixels.x, top, pixels.width, height}, IsDrawnReacting() ? White : Palette::Stone);
}
