/*
 * Shows the arena's base stats in a grid that OnBuild leaves empty and Refresh fills, once when
 * the panel opens and again whenever MountBattleState reports a change.
 */
#include "mounts/MountArenaBasePanel.h"

#include "actors/StaticNpcController.h"
#include "engine/Numbers.h"
#include "items/StatRowUI.h"
#include "session/MountArenaState.h"

void MountArenaBasePanel::OnBuild() {
    auto& box = Window(*this, "ui.mb.base.title", {.width = 960, .name = "arenaBase"});
    box.Text("ui.mb.base.intro", {.align = Align::Centre});
    auto& stats = box.Grid({.columns = 3, .frame = "ui/page", .padding = All(28), .gap = 16});
    // This only says how a row is made. How many there are follows from the list that Refresh
    // hands to Show.
    _stats.In(stats, [](Box& grid) {
        auto& row = StatRowUI::In(grid, {.frame = "ui/strip", .padding = Sides(24, 12), .gap = 16, .width = 264});
        row.ValueText()->SetSize(TextSize::Heading);
        return Ref(row);
    });
    box.Text("ui.mb.base.rules", {.colour = Palette::Quiet, .margin = {12, 0, 12, 16}});
}

void MountArenaBasePanel::OnEnable() {
    StaticNpcController::NotifyServiceOpened();
    Listen(MountBattleState::OnChanged, &MountArenaBasePanel::Refresh);
    // The event tells of later changes, so the first filling has to be done here.
    Refresh();
}

void MountArenaBasePanel::Refresh() {
    const MountBattleSnapshot* current = MountBattleState::Current();
    // Without a snapshot, or with one whose list is empty, the built-in defaults are shown, so the
    // grid needn't wait.
    const bool isTold = current && !current->baseStats.empty();
    _stats.Show(isTold ? current->baseStats : MountBattleSnapshot::DefaultBaseStats,
                [](Ref<StatRowUI>& row, const MountBattleLine& line) {
                    row->SetRaw(line.k, std::to_string(Rounded(line.v)), Palette::OnDark);
                });
}
