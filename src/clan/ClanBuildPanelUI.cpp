/*
 * Lists the buildings the server offers, with their costs coloured by what the bag holds, and
 * sends the request to build one. OnEnable subscribes first and then asks for the catalogue;
 * HandleCatalog fills the rows and keeps item and need in each Cost, from which RefreshCostColors
 * redraws the cells whenever the inventory changes. Leaving build mode closes the panel, and so
 * does choosing a building.
 */
#include "clan/ClanBuildPanelUI.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "items/InventoryController.h"
#include "land/BuildingKind.h"
#include "land/ClanZoneManager.h"
#include "protocol/ClanTerritory.h"
#include "protocol/NetworkEvents.h"
#include "session/ClanZones.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "ui/Names.h"

void ClanBuildPanelUI::OnBuild() {
    auto& box = Window(*this, "clan.build.title", {.width = 1000, .name = "clanBuildPanel"});
    // The lambda lays out one row and returns handles to its widgets; picture, name, costs and
    // click handler stay empty until HandleCatalog fills them.
    _rows.In(box.List(), [](Box& list) {
        auto& row = list.Row({.frame = "ui/page", .padding = All(24), .gap = 24});
        Building building;
        building.picture = row.Add<Image>({.width = 400, .height = 312}, nullptr);
        auto& about = row.Column({.gap = 12});
        building.name = about.Heading({}, {.width = Fill});
        building.costs.In(about.Grid({.gap = 8, .align = Align::Left}),
                          [](Box& costs) { return Cost{MaterialCell::In(costs)}; });
        building.build = about.Button("clan.build.build", nullptr, {.style = ButtonStyle::Green});
        return building;
    });
    box.Text("clan.build.finish_hint", {.colour = Palette::Quiet, .align = Align::Centre, .width = Fill});
}

void ClanBuildPanelUI::OnEnable() {
    Listen(NetworkEvents::OnClanBuildCatalog, &ClanBuildPanelUI::HandleCatalog);
    Listen(InventoryController::OnInventoryChanged, &ClanBuildPanelUI::RefreshCostColors);
    Listen(ClanZoneManager::OnChanged, [this](const std::string&, const std::string&) {
        // Whichever clan or building the change names, the mode is read afresh.
        if (!ClanZones::IsLocalClanBuildMode()) Close();
    });
    // An answer due on the old connection may not come, so the catalogue is asked for again.
    Listen(NetworkEvents::OnRoomReconnected, [] { NetworkSender::SendClanBuildCatalog(); });
    NetworkSender::SendClanBuildCatalog();
}

void ClanBuildPanelUI::HandleCatalog(const ClanBuildCatalogMessage& catalog) {
    if (catalog.buildings.empty())
        Log::Warning(
            "[ClanBuild] Server trả bảng công trình RỖNG — kiểm tra setting.ClanBuildConfig trên DB (và server đã "
            "restart chưa).");
    _rows.Show(catalog.buildings, [this](Building& row, const ClanBuildEntryData& entry) {
        row.name->Set(Literal(Names::Building(entry.type)));
        const BuildingKind* kind = BuildingKind::Find(entry.type);
        row.picture->Set(kind ? kind->Picture() : nullptr);
        // Item and need are just stored here; the cells are drawn by RefreshCostColors once the
        // rows are there.
        row.costs.Show(entry.requirements, [](Cost& cost, const ClanBuildCostData& requirement) {
            cost.itemType = requirement.itemType;
            cost.need = requirement.quantity;
        });
        row.build->node.name = "build_" + entry.type;
        row.build->StandFor(entry.type);
        // The type is copied into the handler, since the catalogue is a reference that need not
        // outlive this call.
        row.build->onClick = [this, type = entry.type] {
            NetworkSender::SendClanBuildObject(type);
            LostAnswers::ExpectItems();
            Close();
        };
    });
    RefreshCostColors();
}

// Whether it can be paid is the server's to say: the button always works.
void ClanBuildPanelUI::RefreshCostColors() {
    const auto bag = InventoryController::Instance;
    for (int i = 0; i < _rows.Count(); ++i)
        for (int k = 0; k < _rows[i].costs.Count(); ++k) {
            Cost& cost = _rows[i].costs[k];
            // With a need of 50, 30 of one tier and 20 of another are enough. Without a bag no
            // cost counts as met.
            const bool isEnough = bag && bag->GetTotalQuantity(cost.itemType) >= cost.need;  // of all tiers together
            cost.cell.Show(cost.itemType, std::to_string(cost.need), isEnough);
        }
}
