#include "crafting/ItemCraftReturnView.h"

#include "bag/UIInventoryItem.h"
#include "engine/Widgets.h"
#include "items/EntryTexts.h"
#include "items/EquipmentManager.h"
#include "items/PlayerStatsUI.h"
#include "items/StatRarity.h"
#include "items/StatRowUI.h"
#include "protocol/NetworkEvents.h"
#include "protocol/Workshops.h"

void ItemCraftReturnView::OnCreate() {
    Listen(NetworkEvents::OnReturnCraftItem, [this](const CraftingResult& result) {
        if (result.Type() == ResultType::Success && result.item) SetUI(*result.item);
    });
}

void ItemCraftReturnView::OnBuild() {
    _box = Window(*this, "ui.crafting.result", {.width = 880, .name = "crafted"}).Column();
}

void ItemCraftReturnView::SetUI(const PlayerItem& item) {
    Open();
    _box->RemoveAll();
    AddHead(item);
    auto& stats = _box->Column({.frame = "ui/page", .padding = All(28), .gap = 12, .name = "craftedStats"});
    for (const Stat& line : item.stats)
        PlayerStatsUI::In(stats).ShowText(line.key, "+" + StatRowUI::FormatValue(line.key, line.value),
                                          StatRarityResolver::GetColor(line.key, line.value));
    stats.Text(GetDescription(BagEntry(item)), {.colour = Palette::Quiet, .markup = true});
}

// With the set's bonus, if it has evolved.
void ItemCraftReturnView::AddHead(const PlayerItem& item) {
    auto& head = _box->Row({.gap = 20});
    head.Add<UIInventoryItem>({.width = 144, .height = 144}).SetData(BagEntry(item));
    auto& names = head.Column({.gap = 8});
    names.Row({.frame = "ui/toast", .padding = Sides(28, 12), .width = Fill})
        .Heading(GetDisplayName(BagEntry(item)), {.colour = Palette::Gold,
                                                  .minSize = TextSize::Normal,
                                                  .markup = true,
                                                  .lines = 1,
                                                  .width = Fill,
                                                  .name = "craftedName"});
    if (item.evolved <= 0) return;
    auto& bonus = names.Row({.gap = 12, .width = Fit, .name = "setBonus"});
    bonus.Text("ui.crafting.evolved", {.colour = Palette::Good, .width = Fit});
    if (item.evoStats.empty()) return;
    StatRowUI& row = StatRowUI::In(bonus, {.gap = 8, .width = Fit});
    row.SetEvolved(item.evoStats.front().key, item.evoStats.front().value, item.activeSet);
    row.SetActivated(EquipmentManager::IsOutfitSetActivated(item));
}
