/*
 * Shows one pit full screen, with both fighters, a clock and the ways out. Watch picks the pit: a
 * closed banner opens and looks into it from OnEnable, an open one turns to it at once. Either way
 * LookIntoPit moves the camera and marks the fighters as stale, and the next OnFrame fills both
 * sides anew. The clock is instead worked out again in every frame, from what MountBattleArenaView
 * holds for the pit.
 */
#include "mounts/MountBattleBanner.h"

#include <span>
#include <utility>

#include "actors/Player.h"
#include "engine/Widgets.h"
#include "items/StatRowUI.h"
#include "mounts/MountBattleArenaView.h"
#include "mounts/MountBattleCamera.h"
#include "mounts/MountBattleViewButton.h"
#include "session/MountArenaState.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"
#include "world/MapManager.h"

// The key is stored before Open, since OnEnable already reads it. Asking for the pit that is being
// watched does nothing, so the camera's move is not started again.
void MountBattleBanner::Watch(std::string_view pitKey) {
    if (IsOpen() && _pitKey == pitKey) return;
    _pitKey = pitKey;
    IsOpen() ? LookIntoPit() : Open();
}

void MountBattleBanner::LookIntoPit() {
    _isStale = true;
    MountBattleCamera::Show(*this, _pitKey);
}

// News of the fights and of the language only sets the flag, so several in one frame cost a single
// refill. A change of map or a death closes the banner instead, for the pit is then no longer what
// the player should look at.
void MountBattleBanner::OnEnable() {
    LookIntoPit();
    Listen(MountBattleState::OnChanged, [this] { _isStale = true; });
    Listen(L10n::OnLanguageChanged, [this] { _isStale = true; });
    Listen(MapManager::OnMapChanged, [this] { Close(); });
    Listen(Player::OnDied, [this](auto&) { Close(); });
}

// Show has switched off the following of the player, and without this it would stay off after the
// banner is gone.
void MountBattleBanner::OnDisable() { MountBattleCamera::Restore(); }

// ---- what it is made of

void MountBattleBanner::OnBuild() {
    closeOnOutsideClick = false;  // taps on the fight mean nothing
    Box& screen = node.Add<Box>(Box::Flow::Screen);
    screen.SetAt(At::Everywhere);
    screen.solid = true;

    auto& banner = screen.Row({.frame = "ui/hud",
                               .padding = All(12),
                               .gap = 12,
                               .valign = VAlign::Top,
                               .at = At::TopEdge,
                               .margin = {12, 24, 12},
                               .name = "battleBanner"});
    // The left side stands for fighter a and the right one for b; ShowFighters relies on that.
    _left = AddSide(banner);
    auto& middle = banner.Column({.gap = 4, .align = Align::Centre, .width = 140});
    // As low as it can be: on a short screen the upper fighter's name is right below.
    middle.Text("mb.banner.vs", {.colour = Palette::Gold, .size = TextSize::Heading, .bold = true, .width = Fit});
    constexpr float TwoLines = 96;  // as much as it ever takes
    // The height is fixed, so the banner does not grow and shrink as the text changes between a
    // short time and a longer sentence.
    _clock = middle.Text({.align = Align::Centre, .height = TwoLines, .name = "battleClock"});
    _right = AddSide(banner);
    AddControls(screen);
}

// The evolved stat stands above the grid of the other lines. Both get their cells from addCell, so
// they look alike; the grid keeps it as the maker of its rows.
MountBattleBanner::BannerSide MountBattleBanner::AddSide(Box& banner) {
    BannerSide side;
    auto& column = banner.Column({.gap = 8, .align = Align::Centre, .width = Fill});
    side.title = column.Text({.minSize = TextSize::Small, .align = Align::Centre, .lines = 2});
    const auto addCell = [](Box& box) {
        StatRowUI& cell = StatRowUI::In(box, {.padding = Insets{.right = 16}, .gap = 4, .width = Fit});
        cell.ValueText()->SetSize(TextSize::Small);
        return Ref(cell);
    };
    side.page = column.Column({.frame = "ui/page", .padding = All(8), .gap = 4});
    side.evo = addCell(*side.page);
    side.lines.In(side.page->Grid({.gap = 4, .align = Align::Left}), addCell);
    return side;
}

// One below the other at the edge, where no fighter comes.
void MountBattleBanner::AddControls(Box& screen) {
    auto& controls = screen.Column({.gap = 20,
                                    .align = Align::Centre,
                                    .at = At::BottomRight,
                                    .width = 152,
                                    .margin = {.right = 16, .bottom = 48}});
    const auto look = [](const char* name = "") {
        return ButtonOptions{.frame = "ui/round", .width = 136, .height = 136, .name = name};
    };
    // The negative margin pulls a caption up to its button: of the column's gap of 20, 16 are
    // taken back and 4 remain.
    const auto addCaption = [&](const char* text) {
        controls.Text(text, {.align = Align::Centre, .lines = 1, .outline = Palette::Ink, .margin = {.top = -16}});
    };
    // These two get no name here, because MountBattleViewButton::In sets one from the pit's key.
    MountBattleViewButton::In(controls, MountBattleArena::VIEW_WEST, look());
    addCaption("ui.mb.pit.west");
    MountBattleViewButton::In(controls, MountBattleArena::VIEW_EAST, look());
    addCaption("ui.mb.pit.east");
    // The banner is closed first, so that the list does not open over a pit that is still being
    // watched.
    const auto showList = [this] {
        Close();
        PanelDirectory::Open("arenaList");
    };
    controls.Button(showList, look("battle-list")).Image("Icons/Menu/leaderboard");
    addCaption("ui.mb.ctrl.list");
    controls.Button([this] { Close(); }, look("battle-exit")).Image("Icons/Menu/logout");
    addCaption("ui.mb.ctrl.exit");
}

// ---- what it says

void MountBattleBanner::OnFrame() {
    // The flag is cleared before the sides are filled, so a change that is announced meanwhile is
    // kept for the next frame.
    if (std::exchange(_isStale, false)) ShowFighters();
    _clock->Set(Literal(ClockText()));
}

// Without a pit both sides get an empty fighter, which shows as a dash. The fighter passed on is a
// temporary that lives only until FillSide returns, so FillSide must not keep a reference to it.
void MountBattleBanner::ShowFighters() {
    const auto* pit = MountBattleArenaView::Find(_pitKey);
    FillSide(_left, pit ? pit->data.a : MountBattleFighter());
    FillSide(_right, pit ? pit->data.b : MountBattleFighter());
}

// Serves for an empty fighter, too: the title becomes a dash, and the page is hidden when there is
// neither an evolved stat nor a line.
void MountBattleBanner::FillSide(BannerSide& side, const MountBattleFighter& fighter) {
    constexpr size_t Most = 12;
    side.title->Set(Literal(fighter.IsEmpty() ? "—" : MountBattleArenaView::Label(fighter)));
    side.evo->node.SetActive(!fighter.evoKey.empty());
    side.evo->SetMountEvolved(fighter.evoKey, fighter.evoValue, fighter.evoRarity);
    // Of 15 lines the first 12 are shown, of 5 all. The smaller number has to be taken, as a span
    // must not be asked for more than it holds.
    side.lines.Show(std::span(fighter.lines).first(std::min(fighter.lines.size(), Most)),
                    [](Ref<StatRowUI>& row, const MountBattleLine& line) { row->Set(line.k, line.v); });
    side.page->Show(!fighter.evoKey.empty() || !fighter.lines.empty());
}

// The order of the cases matters: no fight, not begun, over, running. At -4200 ms it announces a
// start in "0:05"; at 12500 ms, 47500 are left and it shows "0:48".
std::string MountBattleBanner::ClockText() const {
    using namespace MountBattleReplay;
    const auto* pit = MountBattleArenaView::Find(_pitKey);
    if (!pit || !pit->HasFight()) return L10n::Get("mb.banner.waiting");
    const float elapsedMs = pit->ElapsedMs();
    if (elapsedMs < 0) return L10n::Format("mb.banner.starts_in", Mmss(-elapsedMs));
    // The time is checked as well as the progress, so the end is told even if the replay has not
    // yet been moved on to it.
    if (pit->progress.isFinished || elapsedMs >= pit->data.endMs) return L10n::Get("mb.banner.finished");
    return Mmss(MAX_FIGHT_MS - elapsedMs);
}
