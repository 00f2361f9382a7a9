/*
 * A small menu beside a tapped plot, on a layer that dims the screen and closes the menu when
 * tapped. Show fills it for one plot, with the player's seeds if it is empty and three actions
 * otherwise, and hands each choice to onSow or onAction, which the owner must have set. ShowStatus
 * renews only the words and the position, so it can run often while the menu is open. _selected is
 * the plot's place, or −1 when closed.
 */
#include "garden/GardenPlotMenu.h"

#include "engine/Widgets.h"
#include "session/ServerClock.h"

GardenPlotMenu::GardenPlotMenu() : Box(Flow::Layers, {.fill = Palette::Ink.WithAlpha(0.3f), .padding = Insets{}}) {
    solid = true;
}

void GardenPlotMenu::OnCreate() {
    constexpr float Width = 528;  // so much room is beside each of six plots in a row
    _menu = Column({.frame = "ui/toast",
                    .padding = All(24),
                    .gap = 12,
                    .align = Align::Centre,
                    .at = At::TopLeft,
                    .width = Width,
                    .name = "plotMenu"});
    // Takes the taps between its buttons, which would otherwise reach the layer and close it.
    _menu->solid = true;
    _title = _menu->Heading({}, {.colour = Palette::Gold, .align = Align::Centre, .markup = true, .lines = 1});
    _status = _menu->Text({.align = Align::Centre, .markup = true, .name = "status"});

    constexpr float MostHeight = 4 * (SeedChip::Height + 8);
    auto& list =
        _menu->List({.columns = 3, .padding = Insets{0, 0, SeedChip::BesideBar, 0}, .gap = 16, .align = Align::Left});
    list.SetLimits({}, {0, MostHeight});
    _seedBox = list;
    _seeds.In(list, SeedChip::In);
    _noSeed = _menu->Text("ui.garden.no_seed_hint", {.colour = Palette::Stone, .align = Align::Centre});

    _actionBox = _menu->Column({.gap = 12});
    // One name serves as text key, icon, button name and the action handed on, so it can't be
    // changed for one of them alone.
    const auto add = [this](const char* name) {
        const std::string text = std::string("ui.garden.action.") + name;
        return Ref(_actionBox->Button(
            text, [this, name] { Act(name); },
            {.icon = std::string("garden/action/") + name, .once = true, .width = Fill, .height = 128, .name = name}));
    };
    _care = add("care"), _harvest = add("harvest"), _remove = add("remove");
    Hide();
}

void GardenPlotMenu::OnClick(const Touch& touch) {
    // Only a tap on the bare layer counts, not one on something inside it.
    if (touch.hit && touch.hit.Get() == this) Close();
}

void GardenPlotMenu::Close() {
    _selected = -1;
    _confirmRemove = false;
    Hide();
}

// ---- what it offers

void GardenPlotMenu::Show(const Garden& garden, int place, Element& plot, bool isBusy) {
    // A refresh for the same plot keeps the question whether to remove it; another plot starts
    // without it.
    if (_selected != place) _confirmRemove = false;
    _selected = place;
    _plot = plot;
    // Not checked here: the caller makes sure that the place is in the grid.
    const GardenPlotData& data = garden.plots[size_t(place)];
    _title->Set(data.IsEmpty() ? "ui.garden.empty" : Garden::PlantName(data.seed));

    const std::vector<OwnedSeed> seeds = data.IsEmpty() ? OwnedSeeds() : std::vector<OwnedSeed>();
    _seeds.Show(seeds, [&](SeedChip& chip, const OwnedSeed& seed) {
        chip.Show(seed);
        chip.button->reacts = !isBusy;
        // The kind is copied, since the list of seeds ends with this method.
        chip.button->onClick = [this, kind = seed.kind] { onSow(kind); };
    });
    _seedBox->Show(!seeds.empty());
    _noSeed->Show(data.IsEmpty() && seeds.empty());
    _actionBox->Show(!data.IsEmpty());
    if (!data.IsEmpty()) ShowActions(data, ServerNowMs(), isBusy);
    Element::Show();
    // Comes last, as the position depends on the menu's size with its new content.
    ShowStatus(garden);
}

void GardenPlotMenu::ShowActions(const GardenPlotData& plot, int64_t now, bool isBusy) {
    const GardenStage stage = Garden::StageOf(plot, now);
    const bool isThirsty = Garden::Thirsty(plot, now), isReady = stage == GardenStage::READY;
    // Due decides the colour, possible whether it reacts: a ripe plot that isn't the player's
    // shows a golden harvest button that can't be pressed.
    const auto show = [isBusy](::Button& button, bool isPossible, bool isDue) {
        button.reacts = isPossible && !isBusy;
        button.SetStyle(isDue ? ButtonStyle::Gold : ButtonStyle::Blue);
    };
    show(*_care, isThirsty, isThirsty);
    show(*_harvest, isReady && plot.mine, isReady);
    // A withered plant may be removed by others too, a living one only if it is the player's.
    show(*_remove, stage == GardenStage::WITHERED || plot.mine, false);
    // Must follow, or the blue just set would hide the red of the question.
    ShowRemoval();
}

void GardenPlotMenu::ShowRemoval() {
    _remove->SetLabel(_confirmRemove ? "ui.garden.action.remove_confirm" : "ui.garden.action.remove");
    _remove->SetStyle(_confirmRemove ? ButtonStyle::Red : ButtonStyle::Blue);
}

void GardenPlotMenu::ShowStatus(const Garden& garden) {
    _status->Set(garden.StatusLine(_selected, ServerNowMs()));
    if (!_plot) return;
    // Measured anew each time, so the menu follows its plot when the list scrolls.
    const Rect plot = _plot->ScreenArea();
    const Vec2 corner = FromScreen(plot.Corner());
    _menu->offset = PlaceNextTo({corner.x, corner.y, plot.width, plot.height}, _menu->Size(), Size());
}

Vec2 GardenPlotMenu::PlaceNextTo(const Rect& plot, Vec2 menu, Vec2 layer) {
    constexpr float Gap = 8;
    const Vec2 last = layer - menu - Vec2{Gap, Gap};
    float x = plot.Right() + Gap;
    // Right of the plot if there is room, else left, else against the right edge. With a layer of
    // 1080 and a menu of 528 the last x is 544: a plot from 600 to 760 puts the menu at 64, one
    // from 400 to 560 leaves no room on either side and gets 544.
    if (x > last.x) x = plot.x - Gap - menu.x >= Gap ? plot.x - Gap - menu.x : last.x;
    const float y = plot.y + plot.height / 2 - menu.y / 2;
    // The upper limit is applied last, so a menu too tall for the layer still shows its top.
    return {std::max(Gap, x), std::max(Gap, std::min(y, last.y))};
}

// A plant is gone for good: removing it takes a second tap.
void GardenPlotMenu::Act(const std::string& action) {
    // The first tap on remove sets this, the second clears it and sends. Another action in between
    // clears it as well.
    _confirmRemove = action == "remove" && !_confirmRemove;
    _confirmRemove ? ShowRemoval() : onAction(action);
}
