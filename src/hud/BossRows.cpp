/*
 * Shows the living bosses as a sideways list of tiles with sprite, name and rounded map position.
 * OnCreate lays out the list and how a row is built; Watch then calls Refresh four times a second,
 * which reads the bosses anew and fills the rows from them. No list of bosses is kept between two
 * passes, so a boss that is gone drops out at the next one.
 */
#include "hud/BossRows.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "engine/TextLayout.h"
#include "engine/Widgets.h"
#include "hud/BossRewardPanelUI.h"
#include "monsters/MonsterSpawnManager.h"
#include "ui/PanelDirectory.h"

static constexpr float Height = 96, Width = 380, Padding = 16;

void BossRows::OnCreate() {
    auto& list = node.Get<Box>()->List(
        {.sideways = true, .showsBar = false, .gap = 8, .align = Align::Left, .height = Height, .name = "bosses"});
    _rows.In(list, [](Box& row) {
        auto& button = row.Button({}, {.width = Width, .height = Height});
        auto& line = button.Row({.gap = 0});
        auto& face = line.Layers({.frame = "ui/avatar", .padding = Insets{}, .width = Height, .height = Height})
                         .Image("", {.at = At::Centre});
        auto& about = line.Column({.frame = "ui/hud", .padding = Sides(Padding, 4), .gap = 0, .margin = {.left = -4}});
        auto& name = about.Text({.colour = Palette::Foe, .minSize = TextSize::Small, .lines = 1, .width = Fill});
        return Row{button, face, name, about.Text({.lines = 1, .width = Fill})};
    });
}

Task<> BossRows::Watch() {
    while (true) {
        Refresh();
        co_await Wait(0.25);
    }
}

// One long name, and all of them are written smaller.
static bool FitsItsRow(const LivingBoss& boss) {
    TextLayout name;
    name.Set(boss.name.Resolved(), {});
    // The face takes 96 of the 380 and the padding 16 on either side, which leaves 252 for the
    // name.
    return name.NaturalWidth() <= Width - Height - 2 * Padding;
}

void BossRows::Refresh() {
    const std::vector<LivingBoss> bosses = MonsterSpawnManager::LivingBosses();
    const float size = std::ranges::all_of(bosses, FitsItsRow) ? TextSize::Normal : TextSize::Small;
    _rows.Show(bosses, [size](Row& row, const LivingBoss& boss) {
        row.button->node.name = "boss_" + boss.monsterId;
        // The tap keeps its own copy of the boss: the list it came from is gone once Refresh
        // returns.
        row.button->onClick = [boss] {
            if (auto* board = PanelDirectory::Get<BossRewardPanelUI>()) board->ShowForBoss(boss.instanceId, boss.name);
        };
        row.face->Set(MonsterSpawnManager::GetMonsterSprite(boss.monsterId));
        row.name->Set(boss.name);
        row.name->SetSize(size);
        row.position->Set(Literal(Filled("{0:F0}, {1:F0}", boss.position.x, boss.position.y)));
    });
}
