/*
 * Shows the arena's board as a scrolling list with a few rows that are used again and again.
 * OnFrame asks the server for the board every five seconds, and Refresh turns what is known into
 * _lines. OnLateFrame then lays the rows over the part in sight and writes the running times. The
 * lines point into _board, so the two must be renewed together, and _first says which line the top
 * row stands for.
 */
#include "mounts/MountArenaListPanel.h"

#include <algorithm>
#include <span>

#include "engine/Clock.h"
#include "items/InventoryController.h"
#include "protocol/MountBattleArena.h"
#include "session/MapRules.h"
#include "session/MountArenaState.h"
#include "session/NetworkSender.h"
#include "session/ServerClock.h"
#include "ui/IconLoader.h"
#include "ui/L10n.h"
#include "ui/Names.h"

// A step is 120 + 12 = 132, so the list is 1584 high and has twelve rows in sight.
static constexpr float RowHeight = 120, Gap = 12, Step = RowHeight + Gap, ListHeight = 12 * Step;

void MountArenaListPanel::OnBuild() {
    auto& box = Window(*this, "ui.mb.list.title", {.name = "arenaList"});
    _list = box.List({.height = ListHeight, .name = "board"});
    // This layer gets the height of the whole list, so scrolling behaves as if each line had its
    // own row. The column inside holds the few real rows and is moved by its margin.
    auto& all = _list->Content().Layers({.width = Fill, .height = ListHeight});
    auto& window = all.Column({.gap = Gap, .at = At::TopEdge});
    _all = all;
    _window = window;
    _rows.In(window, BuildRow);
}

// One mount of a pair. Children stand in the order they are added, so the icon goes in before or
// after the words. False on the left and true on the right bring both icons next to the versus
// text.
MountArenaListPanel::Side MountArenaListPanel::BuildSide(Box& row, bool iconFirst) {
    constexpr float IconSize = 96;
    auto& side = row.Row({.gap = 12, .width = Fill});
    Side made{.all = side};
    const auto addIcon = [&] { made.icon = side.Image("", {.width = IconSize, .height = IconSize}); };
    if (iconFirst) addIcon();
    const Align align = iconFirst ? Align::Left : Align::Right;
    auto& words = side.Column({.gap = 0, .width = Fill});
    made.owner = words.Text({.minSize = TextSize::Small, .align = align, .lines = 1});
    made.tag = words.Text({.colour = Palette::Quiet, .size = TextSize::Small, .align = align, .lines = 1});
    if (!iconFirst) addIcon();
    return made;
}

// A row has the parts for every kind of line, because Show may turn it into another kind as the
// list scrolls.
MountArenaListPanel::Row MountArenaListPanel::BuildRow(Box& list) {
    auto& line = list.Layers({.height = RowHeight, .name = "boardLine"});
    Row row;
    row.header = line.Heading(
        {},
        {.minSize = TextSize::Small, .lines = 1, .at = At::BottomEdge, .margin = {8, 0, 8, 8}, .name = "boardHeader"});
    auto& card = line.Row({.frame = "ui/page", .padding = Sides(20, 8), .gap = 12, .at = At::Everywhere});
    row.card = card;
    row.words = card.Text({.lines = 2, .width = Fill, .name = "boardWords"});
    row.number = card.Text({.colour = Palette::Quiet, .width = 72});
    row.a = BuildSide(card, false);
    row.versus = card.Text("ui.mb.list.versus", {.colour = Palette::DarkGold, .bold = true});
    row.b = BuildSide(card, true);
    row.info = card.Text({.colour = Palette::Quiet, .align = Align::Right, .lines = 2, .width = 300});
    row.clock = card.Text({.colour = Palette::Good, .bold = true, .align = Align::Right, .lines = 1, .width = 180});
    row.outline = line.Image("ui/select", {.at = At::Everywhere, .margin = All(-8)});
    return row;
}

void MountArenaListPanel::OnEnable() {
    Listen(MountArenaState::OnBoardChanged, &MountArenaListPanel::Refresh);
    Listen(InventoryController::OnInventoryChanged, &MountArenaListPanel::Refresh);
    Listen(L10n::OnLanguageChanged, &MountArenaListPanel::Refresh);
    Listen(MapRules::OnChanged, [this] {
        if (!MountBattleArena::IsArenaMap(MapRules::Current().mapId)) Close();
    });
    // Lets the next OnFrame ask at once rather than wait out what is left from an earlier opening.
    _nextAsk = 0;
    Refresh();
}

// A new board changes what the lines say, but not where the player has scrolled to.
void MountArenaListPanel::Refresh() {
    const MountArenaBoard* board = MountArenaState::Board();
    // The lines point into this copy, so they stay valid whatever becomes of the state's own
    // board. A missing board is still passed on as null below, or it would read as empty rather
    // than loading.
    _board = board ? *board : MountArenaBoard();
    _lastPhase = MountArenaState::Sched().Phase();
    _lines = MountArenaLines(board ? &_board : nullptr, MountArenaState::Sched(), InventoryController::MyEntryId());
    // The last row has no gap after it: three lines give 3 * 132 - 12 = 384. There is at least one
    // line, so the height stays above zero.
    _all->SetHeight(float(_lines.size()) * Step - Gap);
    // Has the rows filled again even when the top line keeps its place.
    _isStale = true;
}

void MountArenaListPanel::OnFrame() {
    constexpr double REFRESH_S = 5;
    if (Clock::RealTime() >= _nextAsk) {
        _nextAsk = Clock::RealTime() + REFRESH_S;
        NetworkSender::RequestMountArenaList();
    }
    // The phase can change without a new board, and the headers depend on it.
    if (MountArenaState::Sched().Phase() != _lastPhase) Refresh();
}

void MountArenaListPanel::OnLateFrame() {
    // This must come first: ShowTimes relies on _first and on the rows filled here, and it gives
    // the schedule line the text that Show leaves empty.
    ShowLinesInSight();
    ShowTimes();
}

// ---- the rows

void MountArenaListPanel::ShowLinesInSight() {
    // Twelve rows fit, and two more cover the edges when the top one is partly scrolled out: 14.
    constexpr size_t InSight = size_t(ListHeight / Step) + 2;
    const size_t count = std::min(_lines.size(), InSight);
    // At position 300 the first line is 300 / 132, cut to 2. With 40 lines it can't pass 40 - 14 =
    // 26, which keeps the rows from running over the end. A position below 0 counts as 0.
    const size_t first = std::min(size_t(std::max(0.0f, _list->Position()) / Step), _lines.size() - count);
    // Filling the rows is left out while the same lines stay in sight.
    if (first == _first && !_isStale) return;
    _first = first;
    _isStale = false;
    _window->SetMargin({.top = float(first) * Step});
    _rows.Show(std::span(_lines).subspan(first, count), [](Row& row, const MountArenaLine& line) { Show(row, line); });
}

void MountArenaListPanel::Show(Side& side, const MountArenaBoardEntry* entry) {
    const Sprite* icon = entry ? IconLoader::LoadMountIconByType(entry->type, entry->tier) : nullptr;
    side.icon->Set(icon);
    side.icon->Show(icon != nullptr);
    side.owner->Set(Literal(entry ? entry->owner : "?"));
    side.tag->Show(entry != nullptr);
    // A mount that isn't on the board keeps the question mark, with neither icon nor tag.
    if (!entry) return;
    const std::string tag = "[" + MountBattleState::ServerTag(entry->tenant) + "]";
    // Without an icon the mount's name joins the tag, or its kind couldn't be told.
    side.tag->Set(Literal(icon ? tag : tag + " (" + Names::Mount(entry->type, entry->tier) + ")"));
}

void MountArenaListPanel::Show(Row& row, const MountArenaLine& line) {
    using Kind = MountArenaLine::Kind;
    const bool isPair = line.kind == Kind::Pair, isEntry = line.kind == Kind::Entry;
    // Parts are switched off as well as on, since the row may have shown another kind of line
    // before.
    row.header->Show(line.kind == Kind::Header);
    row.header->Set(Literal(line.text));
    row.card->Show(line.kind != Kind::Header);
    constexpr Colour MineRow{255, 220, 120};
    row.card->SetFrame("ui/page", line.mine ? MineRow : White);
    row.outline->Show(line.mine);
    row.words->Show(line.kind == Kind::Words || line.kind == Kind::Sched);
    row.words->Set(Literal(line.text));
    row.number->Show(isEntry);
    row.number->Set(Literal("#" + std::to_string(line.number)));
    row.a.all->Show(isPair);
    row.versus->Show(isPair);
    row.b.all->Show(isPair || isEntry);
    if (isPair) Show(row.a, line.a);
    // A waiting entry has its mount in a, but is shown on the right side, where the icon comes
    // before the words.
    if (isPair || isEntry) Show(row.b, isPair ? line.b : line.a);
    row.info->Show(isEntry);
    if (isEntry) row.info->Set(L10n::Format("ui.mb.list.entry_info", line.a->lines, line.a->wins, line.a->losses));
    row.clock->Show(line.fight != nullptr);
}

void MountArenaListPanel::ShowTimes() {
    // Taken once, so the clocks in sight agree with each other.
    const int64_t now = ServerNowMs();
    for (int i = 0; i < _rows.Count(); ++i) {
        const MountArenaLine& line = _lines[_first + size_t(i)];
        if (line.fight) _rows[i].clock->Set(Literal(FightClock(*line.fight, now)));
        if (line.kind == MountArenaLine::Kind::Sched)
            _rows[i].words->Set(Literal(MountArenaState::Sched().StatusLine()));
    }
}
