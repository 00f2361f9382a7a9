/*
 * Builds the character window and feeds it from the player's data and the equipment. OnBuild()
 * lays out the two own tabs and then those that AddTab() has collected; OnEnable() subscribes to
 * changes and fills everything once. The name and total stats go through Refresh(), the worn
 * pieces through ShowEquipment(), so a change in the bag redraws only the latter.
 */
#include "hud/InfoPanel.h"

#include <algorithm>

#include "engine/Widgets.h"
#include "hud/InfoPanelMiddle.h"
#include "hud/StarterStatsController.h"
#include "items/EquipmentManager.h"
#include "items/PlayerStatsManager.h"
#include "protocol/NetworkEvents.h"
#include "session/GameManager.h"
#include "ui/PanelDirectory.h"

void InfoPanel::OnBuild() {
    auto& box = Window(*this, "character.title", {.name = "character"});
    auto& head = box.Row({.gap = 12});
    _usernameText = head.Row({.frame = "ui/toast", .padding = Sides(32, 16), .width = Fill})
                        .Heading({}, {.colour = Palette::Gold, .lines = 1, .width = Fill, .name = "characterName"});
    AddWayTo("rename", "Icons/Menu/edit", head);
    AddWayTo("wardrobe", "ItemIcons/cloak/cloak_3", head);

    std::vector<Label> titles{"character.equipment", "character.stats"};
    // Read once, while the window is built: a tab added later gets no page here. Titles and pages
    // must keep the same order, since they are matched by index alone.
    for (const MoreTab& tab : *_moreTabs) titles.emplace_back(tab.title);
    _tabs = box.Tabs(std::move(titles));
    _equipment = InfoPanelMiddle::In(box);
    auto& stats = box.Column();
    _stats = PlayerStatsManager::In(stats);
    _stats->node.element->SetHeight(Fill);
    stats.Column({.frame = "ui/page", .padding = Sides(8, 12)}).node.Add<StarterStatsController>();
    std::vector<Element*> pages{_equipment->node.element, &stats};
    for (const MoreTab& tab : *_moreTabs) {
        pages.push_back(&box.Column());
        pages.back()->Hide();  // it works from its first showing on
        // The cast holds because every page added in this loop is a Column, which is a Box.
        tab.fill(static_cast<Box&>(*pages.back()));
    }
    for (size_t i = 0; i < pages.size(); ++i) {
        constexpr float Height = 880;  // of all, or the window would jump
        pages[i]->SetHeight(Height);
        _tabs->Shows(int(i), *pages[i]);
    }
}

// Another panel takes this one's place.
void InfoPanel::AddWayTo(const char* panel, const char* icon, Box& head) {
    const auto go = [this, panel] {
        Close();
        PanelDirectory::Open(panel);
    };
    head.Button(go, {.frame = "ui/button/gold", .width = 112, .height = 100, .name = panel})
        .Image(icon, {.margin = {.bottom = 8}});
}

void InfoPanel::OnEnable() {
    Listen(NetworkEvents::OnPlayerDataLoaded, &InfoPanel::Refresh);
    Listen(InventoryController::OnInventoryChanged, &InfoPanel::ShowEquipment);
    _tabs->SelectSilently(0);
    Refresh();
    ShowEquipment();
}

void InfoPanel::OpenTab(std::string_view title) {
    Open();
    const auto tab = std::ranges::find(*_moreTabs, title, &MoreTab::title);
    // The added tabs follow the own ones: the second of them has index 1 and is selected as 2 + 1
    // = 3. A title that nobody has added changes no selection.
    if (tab != _moreTabs->end()) _tabs->Select(OwnTabs + int(tab - _moreTabs->begin()));
}

void InfoPanel::Refresh() {
    const PlayerObject* player = GameManager::PlayerData();
    // Without player data the old texts stay; OnPlayerDataLoaded calls this again.
    if (!player) return;
    _usernameText->Set(Literal(player->DisplayNameOrUsername()));
    _stats->ApplySnapshot(*player);
}

void InfoPanel::ShowEquipment() {
    std::vector<PlayerItem> items;
    std::vector<PlayerMount> mounts;
    for (const char* slot : EquipmentManager::Slots) {
        const BagEntry worn = EquipmentManager::GetSlotByType(slot);
        if (worn.Mount()) mounts.push_back(*worn.Mount());
        if (!worn.Item()) continue;
        items.push_back(*worn.Item());
        // A piece also counts as owned when its whole outfit is. This matters for the bonus, which
        // InfoPanelMiddle shows as activated only on owned pieces.
        items.back().owned = items.back().owned || EquipmentManager::IsOutfitOwned(items.back().outfitId);
    }
    _equipment->Show(GameManager::Username(), std::move(items), std::move(mounts), true);
}
