/*
 * Shows one building's garden and keeps it in step with the server. Begin clears everything and
 * asks for the state, OnState stores it in _garden, and OnFrame redraws the plots from it against
 * the server's clock. When a plot changes by the clock alone, another request is scheduled.
 * Choices in the menu go out through Send, which remembers the request's number, and OnResult then
 * shows the outcome and closes or refreshes the menu. _objectId ties it together: it goes out with
 * what is sent, and states of other buildings are ignored.
 */
#include "garden/GardenPanelUI.h"

#include <algorithm>
#include <span>

#include "actors/Player.h"
#include "engine/Clock.h"
#include "engine/Widgets.h"
#include "garden/GardenColours.h"
#include "garden/GardenMeadow.h"
#include "garden/GardenPlotMenu.h"
#include "garden/GardenPlotView.h"
#include "garden/GardenSparks.h"
#include "items/InventoryController.h"
#include "items/PotionItem.h"
#include "items/SeedItem.h"
#include "protocol/Clan.h"
#include "protocol/Garden.h"
#include "session/ClanZones.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "session/ServerClock.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/PromptManager.h"

// Four times a second the building is checked and the countdowns are redrawn.
constexpr double CheckSeconds = 0.25;

// ---- opening and closing

void GardenPanelUI::Show(const std::string& objectId) {
    // Set before opening, since Begin looks the building up by it. A panel already open isn't
    // enabled again, so it has to begin by hand.
    _objectId = objectId;
    if (IsOpen())
        Begin();
    else
        Open();
}

void GardenPanelUI::OnEnable() {
    Listen(NetworkEvents::OnGardenState, &GardenPanelUI::OnState);
    Listen(NetworkEvents::OnGardenResult, &GardenPanelUI::OnResult);
    Listen(NetworkEvents::OnClanKicked, [this](auto&) { Close(); });
    Listen(Player::OnDied, [this](auto&) { Close(); });
    Listen(LostAnswers::OnGivenUp, &GardenPanelUI::StartAnew);
    Listen(InventoryController::OnInventoryChanged, [this] { RefreshSeedBag(); });
    // Comes after the listeners, as it sends the request whose answer they wait for.
    Begin();
}

void GardenPanelUI::OnDisable() {
    _menu->Close();
    // Takes back the help, which was opened in this panel's name.
    PromptManager::Withdraw(*this);
    if (!_objectId.empty()) NetworkSender::SendGardenClose(_objectId);
}

// The first press closes the menu, the next one the panel.
void GardenPanelUI::OnBackKey() {
    if (_menu->Selected() >= 0)
        _menu->Close();
    else
        Close();
}

// Also runs when an open panel is shown for another building, so whatever belongs to the former
// garden has to be reset here. Quick watering is left as the player set it, and its button still
// agrees with it.
void GardenPanelUI::Begin() {
    _garden = {};
    _hasState = false;
    _request = 0;
    _menu->Close();
    _toast->Hide();
    const ClanObjectData* building = ClanZones::FindBuilding(_objectId);
    _title->Set(L10n::Format("ui.garden.title", building ? std::max(1, building->level) : 1));
    // A first number from the building's own data; OnState replaces it with the count of plots
    // that really came.
    _sub->Set(L10n::Format("ui.garden.plots", building ? building->gardenPlot : 0));
    _list->ScrollTo(0);
    // The garden is empty now, so this removes the former plots and brings up the loading text.
    RefreshPlots(true);
    RefreshSeedBag();
    RequestState();
}

void GardenPanelUI::OnFrame() {
    const double now = Clock::RealTime();
    if (now >= _toastUntil) _toast->Hide();
    // Stands before the quarter-second limit, so a request that is due doesn't wait for the next
    // check.
    if (_refreshAt && now >= *_refreshAt) RequestState();
    if (now < _nextCheck) return;
    _nextCheck = now + CheckSeconds;
    const ClanObjectData* building = ClanZones::FindBuilding(_objectId);
    // Checked even before a state has come, so the panel doesn't stay open over a building that is
    // gone, collapsed or being rebuilt.
    if (!building || building->state == "collapsed" || ClanZones::IsLocalClanBuildMode()) return Close();
    if (_hasState) RefreshPlots(false);
}

// ---- what it is made of

void GardenPanelUI::OnBuild() {
    closeOnOutsideClick = false;
    Box& screen = node.Add<Box>(Box::Flow::Screen);
    screen.SetAt(At::Everywhere);
    screen.solid = true;
    // What is added later lies further in front: the meadow, then plots, sign and seeds, then the
    // animals, the toast and at last the menu. Moving a line here changes what covers what.
    screen.Add<GardenMeadow>({.at = At::Everywhere});
    BuildPlots(screen);
    BuildSign(screen);
    BuildSeedBag(screen);
    screen.Add<GardenCritters>({.at = At::Everywhere});
    BuildToast(screen);

    _menu = screen.Add<GardenPlotMenu>({.at = At::Everywhere});
    _menu->onSow = [this](int kind) { Send("sow", kind); };
    // Only sowing names a kind of seed; the other actions send −1.
    _menu->onAction = [this](const std::string& action) { Send(action, -1); };
}

// In the middle, or from the top on when there are many.
void GardenPanelUI::BuildPlots(Box& screen) {
    constexpr float AboveTheFirst = 120, BetweenRows = 96;  // room for what is shown over a plot
    _list = screen.List({.width = Fill, .height = Fill, .margin = {0, GardenMeadow::Top, 0, GardenMeadow::Bottom}});
    Box& content = _list->Content();
    content.Space();
    Box& field = content.Layers({.padding = Insets{0, AboveTheFirst, 0, 0}});
    content.Space();
    _grid = field.Grid({.gap = 24});
    _plots.In(*_grid, [this](Box& grid) {
        // The next place is the number of views already there, so nothing but plots may be added
        // to this grid. The click handler keeps its own copy of the number.
        const int place = int(grid.node.Children().size());
        return Ref(grid.Add<GardenPlotView>({.width = GardenPlotView::Width,
                                             .height = GardenPlotView::Height,
                                             .margin = {.bottom = BetweenRows},
                                             .name = "Plot_" + std::to_string(place)},
                                            [this, place] { OnPlotClicked(place); }));
    });
    // Shares the field with the grid, so sparks scroll along with the plots, and TopOf can give
    // places in the field's measure.
    _sparks = field.Add<GardenSparks>({.at = At::Everywhere});
    _loading = screen.Text("ui.garden.loading",
                           {.align = Align::Centre, .outline = Palette::Ink, .at = At::Centre, .width = Fit});
}

void GardenPanelUI::BuildSign(Box& screen) {
    Box& sign = screen.Column(
        {.frame = "ui/page", .gap = 0, .align = Align::Centre, .at = At::Top, .width = 620, .margin = {.top = 32}});
    _title = sign.Heading({}, {.minSize = TextSize::Small, .align = Align::Centre, .lines = 1});
    _sub = sign.Text({.colour = Palette::Quiet, .align = Align::Centre, .lines = 1});
    // Belongs to the screen, not to the sign, so that it sits in the corner.
    screen.PictureButton("ui/close", [this] { Close(); },
                         {.at = At::TopRight, .margin = {.top = 32, .right = 24}, .name = "close"});
}

void GardenPanelUI::BuildSeedBag(Box& screen) {
    constexpr float Height = 288, ButtonsWidth = 240;
    Box& row = screen.Row({.gap = 12, .at = At::BottomEdge, .height = Height, .margin = {24, 0, 24, 24}});
    Box& bag = row.Column({.frame = "ui/page", .gap = 4, .width = Fill, .height = Fill});
    bag.Text("ui.garden.seedbag", {.colour = Palette::Quiet, .lines = 1});
    _seedBag.In(
        bag.List({.sideways = true, .padding = Insets{0, 0, 0, SeedChip::BesideBar}, .gap = 24, .align = Align::Left}),
        SeedChip::In);
    _noSeed = bag.Text("ui.garden.no_seed_hint", {.align = Align::Centre, .name = "noSeed"});

    Box& buttons = row.Column({.gap = 12, .width = ButtonsWidth, .height = Fill});
    buttons.Button(Literal("?"), [this] { OpenHelp(); }, {.width = Fill, .height = 104, .name = "help"});
    _quickWaterButton = buttons.Button([this] { ToggleQuickWater(); }, {.frame = "ui/button/gold",
                                                                        .commits = true,
                                                                        .once = true,
                                                                        .width = Fill,
                                                                        .height = Fill,
                                                                        .name = "quickWater"});
    _quickWaterButton->Image("garden/action/care", {.at = At::Top, .margin = {.top = 12}});
    _quickWaterText = _quickWaterButton->Text(
        "ui.garden.quick_water", {.align = Align::Centre, .lines = 1, .at = At::BottomEdge, .margin = {.bottom = 12}});
}

void GardenPanelUI::BuildToast(Box& screen) {
    _toast = screen.Row({.frame = "ui/toast",
                         .gap = 20,
                         .align = Align::Centre,
                         .at = At::Top,
                         .width = Fit,
                         .margin = {.top = GardenMeadow::Top + 16},
                         .name = "toast"});
    _toastText = _toast->Text({.name = "toastText"});
    _gainRow = _toast->Row({.gap = 20, .width = Fit});
    // Each row hands back its picture and text, which ShowGainToast fills anew for each harvest.
    _gains.In(*_gainRow, [](Box& row) {
        Box& gain = row.Row({.gap = 8, .width = Fit});
        return Gain{gain.Image(""), gain.Text({.markup = true})};
    });
}

// ---- the server

void GardenPanelUI::RequestState() {
    // The time is noted for the shortest pause between requests in RefreshPlots, and a planned
    // request is dropped, as this one takes its place.
    _lastRefresh = Clock::RealTime();
    _refreshAt.reset();
    NetworkSender::SendGardenOpen(_objectId);
}

// It may have forgotten who watches, and whatever it answered meanwhile is lost.
void GardenPanelUI::StartAnew() {
    // Whether an answer is still awaited may have changed, and the menu's buttons depend on it.
    RefreshMenu();
    RequestState();
}

void GardenPanelUI::OnState(const GardenStateMessage& state) {
    // A late answer for a garden shown before must not replace this one.
    if (state.objectId != _objectId) return;
    _garden.Take(state);
    _hasState = true;
    _sub->Set(L10n::Format("ui.garden.plots", _garden.plots.size()));
    // Plots come before the menu, because RefreshMenu hands the menu the view of its plot. It
    // counts as news, so changes neither spark nor cause another request.
    RefreshPlots(true);
    RefreshMenu();
}

void GardenPanelUI::OnResult(const GardenResultMessage& result) {
    // A refusal has a general text to fall back on; a success falls back on an empty one, and then
    // no toast appears.
    const std::string said = L10n::GetServerMsg("msg", result.message, result.ok ? "" : "msg.refused");
    if (result.action == "open" && !result.ok) {
        // The toast would vanish with the panel, so a refused opening is told elsewhere.
        Notify(said);
        return Close();
    }
    if (result.action == "harvest" && result.ok)
        ShowGainToast(result);
    else if (!said.empty())
        Toast(said, !result.ok);

    // What was watered with a tap has no menu: the one that is open waits for another answer. After a lost one only the
    // plot tells which it is.
    if (result.ok && (LostAnswers::Answers(_request) || result.plot == _menu->Selected()))
        _menu->Close();
    else
        RefreshMenu();
}

void GardenPanelUI::Send(const std::string& action, int seed) {
    // One action at a time: a second tap before the answer does nothing.
    if (LostAnswers::IsAwaited(_request)) return;
    // The plot is the one whose menu is open. The number must be stored before RefreshMenu, which
    // uses it to hold the buttons still.
    _request =
        LostAnswers::NumberOf([&] { NetworkSender::SendGardenAction(_objectId, _menu->Selected(), action, seed); });
    RefreshMenu();
}

// ---- the plots

// When a countdown has run out, the server knows more: it is asked a little later, and not too often.
void GardenPanelUI::RefreshPlots(bool isNews) {
    constexpr double Later = 0.5, Seldom = 1;
    const int64_t now = ServerNowMs();
    bool hasChanged = false;
    _grid->SetColumns(_garden.cols);
    _plots.Show(_garden.plots, [&](Ref<GardenPlotView>& view, const GardenPlotData&, int place) {
        // Read before the view is shown anew, since Show overwrites what the comparison below
        // needs.
        const GardenStage stage = view->Stage();
        const bool wasThirsty = view->IsThirsty();
        view->Show(_garden, place, now);
        const bool isOther = view->Stage() != stage || view->IsThirsty() != wasThirsty;
        // Only what the clock has changed counts. With news, even a view just made would look
        // changed.
        if (!isNews && isOther) {
            hasChanged = true;
            const GardenBonus bonus = _garden.BonusOf(place, now);
            if (bonus.tier >= 0) _sparks->Burst(TopOf(place), GardenColours::TierSpark);
            if (bonus.yld >= 0) _sparks->Burst(TopOf(place), GardenColours::YieldSpark);
        }
    });
    // A request already planned isn't pushed back. With the last one at 10.0, a change at 10.2 is
    // asked about at 11.0, because the pause of one second outweighs the half second; a change at
    // 12.0 at 12.5.
    if (hasChanged && !_refreshAt) _refreshAt = std::max(Clock::RealTime() + Later, _lastRefresh + Seldom);
    _loading->Show(!_hasState);
    _sparks->Show(_garden.CrossesNow(now), [this](int plot) { return TopOf(plot); }, now);
    // Keeps the open menu's countdown running. The selected plot may be missing from a shorter
    // list until RefreshMenu has closed the menu.
    if (_menu->Selected() >= 0 && _garden.InGrid(_menu->Selected())) _menu->ShowStatus(_garden);
}

void GardenPanelUI::RefreshMenu() {
    const int selected = _menu->Selected();
    if (selected < 0) return;
    if (_garden.InGrid(selected))
        _menu->Show(_garden, selected, *_plots[selected], LostAnswers::IsAwaited(_request));
    else
        _menu->Close();  // a shorter list came
}

void GardenPanelUI::OnPlotClicked(int place) {
    if (!_garden.InGrid(place)) return;
    // With quick watering on, a plot that isn't thirsty still opens its menu.
    if (!_quickWater || !Garden::Thirsty(_garden.plots[size_t(place)], ServerNowMs()))
        return _menu->Show(_garden, place, *_plots[place], LostAnswers::IsAwaited(_request));
    // No waiting for an answer, or nobody could make two neighbours ripen within a second.
    NetworkSender::SendGardenAction(_objectId, place, "care", -1);
    // Shows at once that the tap was taken; the plot itself stays thirsty until a new state comes.
    _sparks->Burst(TopOf(place), GardenColours::Thirst);
}

Vec2 GardenPanelUI::TopOf(int place) {
    // The plot's area is measured within the grid and the grid's within the field, so both corners
    // are added.
    const Rect plot = _plots[place]->Area();
    return _grid->Area().Corner() + plot.Corner() + Vec2{plot.width / 2, 0};
}

// ---- below them

void GardenPanelUI::RefreshSeedBag() {
    const std::vector<OwnedSeed> seeds = OwnedSeeds();
    _seedBag.Show(seeds, [](SeedChip& chip, const OwnedSeed& seed) { chip.Show(seed); });
    _noSeed->Show(seeds.empty());
}

// Known to this panel alone: the server is told nothing until a plot is tapped.
void GardenPanelUI::ToggleQuickWater() {
    _quickWater = !_quickWater;
    _quickWaterButton->SetFace(_quickWater ? "ui/button/blue" : "ui/button/gold");
    _quickWaterText->SetColour(_quickWater ? Palette::OnDark : Palette::OnPaper);
    Toast(L10n::Get(_quickWater ? "ui.garden.quick_on" : "ui.garden.quick_off"), false);
}

void GardenPanelUI::OpenHelp() {
    // The menu would otherwise stay open behind the help.
    _menu->Close();
    PromptManager::ShowMessage("ui.garden.help.title", _garden.HelpBody(), this);
}

// ---- notices

void GardenPanelUI::Toast(const std::string& text, bool isError) {
    // A new toast replaces the one before and starts its time again. The row of gains is hidden
    // here, so whoever wants it must show it afterwards.
    constexpr double Seconds = 2.4;
    _toastText->Set(text);
    _toastText->SetColour(isError ? Palette::Foe : Palette::OnDark);
    _toastText->Show(!text.empty());
    _gainRow->Hide();
    _toast->Show();
    _toastUntil = Clock::RealTime() + Seconds;
}

void GardenPanelUI::ShowGainToast(const GardenResultMessage& result) {
    constexpr double Seconds = 3;
    constexpr size_t Most = 4;
    const bool isCross = result.message == "msg.garden.harvest_cross";
    const bool tellsOfSeeds = isCross || result.message == "msg.garden.harvested_no_seed";
    // Goes first, because it sets the colour and time and hides the row, all of which the next
    // lines change. An ordinary harvest passes no text, and only its gains are seen.
    Toast(tellsOfSeeds ? L10n::Get(result.message) : "", false);
    _toastText->SetColour(GardenColours::TierBonus);
    _toastUntil = Clock::RealTime() + Seconds;
    _gainRow->Show();
    // first() must not ask for more than there is: three gains give three, six give four.
    const auto gains = std::span(result.gains).first(std::min(result.gains.size(), Most));
    _gains.Show(gains, [isCross](Gain& shown, const GardenGain& gain) {
        const bool isSeed = gain.itemType == "seed";
        shown.icon->Set(IconLoader::LoadItemIconByType(gain.itemType, gain.evolved));
        shown.text->SetColour(isSeed && isCross ? GardenColours::TierBonus : Palette::OnDark);
        // One number, evolved, holds both tier and yield of a seed, shown as value and yield in
        // brackets. For a herb it leads to what it heals, followed by the quantity.
        shown.text->Set(isSeed ? "+" + std::to_string(SeedItem::Value(SeedItem::Tier(gain.evolved))) + " " +
                                     Coloured(Filled("({0})", SeedItem::Yield(gain.evolved)), SeedItem::YieldColor)
                               : Filled("+{0} x{1}", PotionItem::HerbHp(gain.evolved), gain.quantity));
    });
}
