#include "hud/InfoPanel.h"

#include <algorithm>

#include "engine/Widgets.h"
#include "hud/InfoPanelMiddle.h"
#include "items/PlayerStatsManager.h"
#include "protocol/Cosmetics.h"
#include "protocol/NetworkEvents.h"
#include "session/Cosmetics.h"
#include "session/GameManager.h"
#include "ui/PanelDirectory.h"

void InfoPanel::OnCreate() {
    Listen(NetworkEvents::OnLoadPlayerItem, [this](const std::vector<PlayerItem>& items) {
        _items = items;
        if (IsOpen()) ShowEquipment();
    });
    Listen(NetworkEvents::OnLoadPlayerMount, [this](const std::vector<PlayerMount>& mounts) {
        _mounts = mounts;
        if (IsOpen()) ShowEquipment();
    });
}

void InfoPanel::OnBuild() {
    auto& box = Window(*this, "character.title", {.name = "character"});
    auto& head = box.Row({.gap = 12});
    _usernameText = head.Row({.frame = "ui/toast", .padding = Sides(32, 16), .width = Fill})
                        .Heading({}, {.colour = Palette::Gold, .lines = 1, .width = Fill, .name = "characterName"});
    auto& rename = head.Button(
        [this] {
            Close();
            PanelDirectory::Open("rename");
        },
        {.frame = "ui/button/gold", .width = 112, .height = 100, .name = "rename"});
    rename.Image("Icons/Menu/edit", {.margin = {.bottom = 8}});

    std::vector<Label> titles{"character.equipment", "character.stats"};
    for (const MoreTab& tab : *_moreTabs) titles.emplace_back(tab.title);
    _tabs = box.Tabs(std::move(titles));
    _equipment = InfoPanelMiddle::In(box);
    _stats = PlayerStatsManager::In(box);
    std::vector<Element*> pages{_equipment->node.element, _stats->node.element};
    for (const MoreTab& tab : *_moreTabs) {
        pages.push_back(&box.Column());
        tab.fill(static_cast<Box&>(*pages.back()));
    }
    for (size_t i = 0; i < pages.size(); ++i) {
        constexpr float Height = 880;  // of all, or the window would jump
        pages[i]->SetHeight(Height);
        _tabs->Shows(int(i), *pages[i]);
    }
}

void InfoPanel::OnEnable() {
    Listen(NetworkEvents::OnPlayerDataLoaded, &InfoPanel::Refresh);
    _tabs->SelectSilently(0);
    Refresh();
    ShowEquipment();
}

void InfoPanel::Refresh() {
    const PlayerObject* player = GameManager::PlayerData();
    if (!player) return;
    _usernameText->Set(Literal(player->DisplayNameOrUsername()));
    _stats->ApplySnapshot(*player);
}

static bool IsOutfitOwned(const std::string& outfitId) {
    const auto* outfits = Cosmetics::CachedPlayerOutfits();
    return outfits && std::ranges::find(*outfits, outfitId, &PlayerOutfitData::id) != outfits->end();
}

void InfoPanel::ShowEquipment() {
    std::vector<PlayerItem> items = _items;
    for (PlayerItem& item : items) item.owned = item.owned || IsOutfitOwned(item.outfitId);
    _equipment->Show(GameManager::Username(), std::move(items), _mounts, true);
}
