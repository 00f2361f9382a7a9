/*
 * Builds a row of buttons and draws a marker that glides from the previous tab to the chosen one.
 * A press runs Select, which leaves the change to SelectSilently and then tells onChange. Refresh
 * recolours the names and shows or hides pages, while Draw places the marker from `_before`,
 * `_selected` and `_slid`. The tabs exist only after OnCreate, so Shows and Lock must come later,
 * with a valid index.
 */
#include "engine/Tabs.h"

#include "engine/Button.h"
#include "engine/Painter.h"
#include "engine/Palette.h"
#include "engine/Text.h"

Tabs::Tabs(std::vector<Label> names, std::function<void(int)> change, const TabsOptions& options)
    : Box(Flow::Row, {.gap = 12}),
      onChange(std::move(change)),
      _names(std::move(names)),
      _selected(options.selected),
      _before(options.selected) {}

void Tabs::OnCreate() {
    for (int i = 0; i < int(_names.size()); ++i) {
        const Label& name = _names[size_t(i)];
        auto& button = Button([this, i] { Select(i); }, {.padding = Insets{24, 12, 24, 12}, .name = name.LastWord()});
        auto& text = button.Text(name, {.minSize = TextSize::Small, .lines = 1});
        _tabs.push_back({button, text, {}});
    }
    Refresh();
}

void Tabs::Refresh() {
    for (int i = 0; i < int(_tabs.size()); ++i) {
        const bool isChosen = i == _selected;
        _tabs[size_t(i)].text->SetColour(isChosen ? Palette::OnPaper : Palette::OnDark);
        _tabs[size_t(i)].text->SetShadow(isChosen ? Clear : Palette::Wood);
        for (auto& page : _tabs[size_t(i)].pages)
            if (page) page->Show(isChosen);
    }
}

void Tabs::Shows(int tab, Element& page) {
    _tabs[size_t(tab)].pages.emplace_back(page);
    page.Show(tab == _selected);
}

void Tabs::SelectSilently(int tab) {
    // The chosen tab and any index outside the row change nothing, so the marker does not slide
    // again.
    if (tab == _selected || tab < 0 || tab >= int(_tabs.size())) return;
    _before = _selected;
    _selected = tab;
    Refresh();
    constexpr float SlideSeconds = 0.15f;
    Animate(*this, SlideSeconds, [this](float way) { _slid = way; }, {.realTime = true}, &_slid);
}

void Tabs::Select(int tab) {
    // Comparing afterwards keeps onChange quiet when SelectSilently refused the tab.
    const int before = _selected;
    SelectSilently(tab);
    if (_selected != before) Tell(onChange, _selected);
}

void Tabs::Lock(int tab, bool isLocked) {
    constexpr float Faint = 0.5f;
    ::Button& button = *_tabs[size_t(tab)].button;
    button.reacts = !isLocked;
    button.opacity = isLocked ? Faint : 1;
}

void Tabs::Draw(Painter& painter, const Rect& pixels) {
    const Sprite &tab = Sprites::Get("ui/tab"), &marker = Sprites::Get("ui/tab_on");
    auto areaOf = [&](int i) {
        // Turns the button's units into pixels, then moves them by the corner of this row.
        const Rect area = _tabs[size_t(i)].button->Area() / UnitsPerPixel;
        return Rect{pixels.x + area.x, pixels.y + area.y, area.width, area.height};
    };
    if (_tabs.empty()) return;
    for (int i = 0; i < int(_tabs.size()); ++i) {
        const Rect area = areaOf(i);
        // The button's `reacts` is the only record of a lock.
        const Colour tint = _tabs[size_t(i)].button->reacts ? White : Palette::Stone;
        painter.DrawNineSlice(tab, {area.x, area.y + 1, area.width, area.height - 2}, tint);
    }
    const Rect from = areaOf(_before), to = areaOf(_selected);
    // From x 10 to 110 with `_slid` at 0.5 the marker stands at 60; rounding keeps it on whole
    // pixels.
    const float x = std::round(Lerp(from.x, to.x, _slid)), width = std::round(Lerp(from.width, to.width, _slid));
    painter.DrawNineSlice(marker, {x, to.y, width, to.height});
}
