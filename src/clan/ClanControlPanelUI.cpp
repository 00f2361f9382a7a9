/*
 * Shows one building or one pet of the clan and keeps the window in step with it. ShowForBuilding
 * and ShowForPet store an id and open the panel; Show looks the id up and hands the object to
 * ShowBuilding or ShowPet, which fill header, stats, special lines, sections and tabs from
 * ClanControlInfo and ClanControlTabs. The listeners set up in OnEnable lead back into Show or a
 * part of it, or close the panel, and a coroutine redraws the tabs every second. The object is
 * held by id and not by pointer, because it can leave the map while the panel is open.
 */
#include "clan/ClanControlPanelUI.h"

#include "clan/ClanLevelSection.h"
#include "clan/ClanStorageSection.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "items/StatRowUI.h"
#include "land/ClanObjectBase.h"
#include "land/ClanZoneManager.h"
#include "monsters/ClanPetController.h"
#include "monsters/ClanPetManager.h"
#include "protocol/Clan.h"
#include "protocol/ClanTerritory.h"
#include "session/ClanZones.h"
#include "session/GameManager.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/StatIconRegistry.h"

using namespace ClanControlInfo;

void ClanControlPanelUI::OnBuild() {
    auto& box = Window(*this, "clan.control.title", {.width = 1020, .name = "clanControlPanel"});
    _name = box.Heading({}, {.align = Align::Centre, .lines = 1, .width = Fill, .name = "clanControlName"});

    auto& about = box.Row({.frame = "ui/page", .padding = All(28), .gap = 28});
    auto& portrait = about.Layers({.frame = "ui/cell/common", .width = 480, .height = 544});
    _picture =
        portrait.Add<Image>({.at = At::Centre, .width = 456, .height = 512}, nullptr, ImageOptions{.fits = true});
    auto& facts = about.Column({.gap = 14});
    // The factory makes an empty pair of texts, a small name above its value; ShowSpecial fills
    // them.
    _special.In(facts.Column({.gap = 10}), [](Box& lines) {
        auto& line = lines.Column({.gap = 0});
        return Special{line.Text({.colour = Palette::Quiet, .size = TextSize::Small, .lines = 1, .width = Fill}),
                       line.Text({.lines = 1, .width = Fill})};
    });

    _statSection = box.Grid({.columns = 2, .frame = "ui/page", .padding = All(24), .gap = 16});
    _stats.In(*_statSection, [](Box& grid) { return Ref(StatRowUI::In(grid, {.gap = 8, .width = 440})); });
    _storage = ClanStorageSection::In(box);
    _level = ClanLevelSection::In(box);

    _tabs.In(box.Grid({.columns = 2, .gap = 16}),
             [](Box& grid) { return Ref(grid.Button({}, nullptr, {.width = 450})); });
}

void ClanControlPanelUI::OnEnable() {
    Listen(ClanZoneManager::OnChanged, [this](const std::string& clanId, const std::string& objectId) {
        // An empty object id means that the change is not about one building, so it concerns this
        // panel too.
        if (!objectId.empty() && objectId != _objectId) return;
        Show();
        const ClanObjectBase* building = ClanObjectBase::Find(_objectId);
        // After a change in the clan that owns the shown building, the level known so far may be
        // out of date, so it is asked for again. Changes in other clans send no request.
        if (building && building->OwnerClanId() == clanId) _level->RequestClanLevel(*building);
    });
    Listen(ClanPetManager::OnPetChanged, [this](const std::string& petId) {
        if (petId == _petId) Show();
    });
    Listen(ClanObjectBase::OnHealthChanged, [this](const ClanObjectBase& building) {
        // Just the stat lines are redrawn here; tabs that depend on whether the building has
        // collapsed follow with the next tick of CountDown.
        if (building.ObjectId() == _objectId) ShowStats(BuildingStatRows(building));
    });
    Listen(NetworkEvents::OnClanLevelState, [this](const ClanLevelStateMessage&) { Show(); });
    Listen(NetworkEvents::OnClanUpkeepState, [this](const ClanUpkeepStateMessage&) { Show(); });
    // _clanName is the clan the player was in when the panel was opened: once he is in another or
    // in none, it no longer matches and the panel closes. The parameter is auto because the two
    // events carry different messages.
    const auto refreshForMember = [this](const auto&) { ClanZones::IsLocalClan(_clanName) ? Show() : Close(); };
    Listen(NetworkEvents::OnClanInfo, refreshForMember);
    Listen(NetworkEvents::OnClanKicked, refreshForMember);
    Listen(L10n::OnLanguageChanged, &ClanControlPanelUI::Show);
    Run(CountDown());
}

void ClanControlPanelUI::ShowForBuilding(const std::string& objectId) {
    const ClanObjectBase* building = ClanObjectBase::Find(objectId);
    if (!building) return;  // it has just gone
    // One id is set and the other cleared: Show tries both, so a pet left over from before would
    // be drawn over the building.
    _objectId = objectId;
    _petId.clear();
    _clanName = GameManager::PlayerData()->clanName;
    Open();
    Show();
    // Show has drawn the level as far as it is known by now; this asks for the current one.
    _level->RequestClanLevel(*building);
}

void ClanControlPanelUI::ShowForPet(const std::string& petId) {
    if (!ClanPetManager::GetPet(petId)) return;  // it has just gone
    _petId = petId;
    _objectId.clear();
    _clanName = GameManager::PlayerData()->clanName;
    Open();
    Show();
}

// What has left the map keeps its last picture until the panel is closed.
void ClanControlPanelUI::Show() {
    if (const ClanObjectBase* building = ClanObjectBase::Find(_objectId)) ShowBuilding(*building);
    if (const ClanPetController* pet = ClanPetManager::GetPet(_petId)) ShowPet(*pet);
}

void ClanControlPanelUI::ShowBuilding(const ClanObjectBase& building) {
    ShowHeader(Names::Building(building.ObjectType()), building.MapPosition(), building.CurrentSprite());
    ShowStats(BuildingStatRows(building));
    ShowSpecial(BuildingSpecialRows(building));
    _storage->ShowFor(&building);
    _level->ShowFor(&building);
    // The stat grid gives way while the level section shows an upgrade for this building.
    _statSection->Show(!ClanLevelSection::ShowsLevelUpgrade(building));
    ShowTabs(ClanControlTabs::OfBuilding(building));
}

void ClanControlPanelUI::ShowPet(const ClanPetController& pet) {
    ShowHeader(pet.Name(), pet.MapPosition(), pet.PortraitSprite());
    ShowStats(PetStatRows(pet));
    ShowSpecial(PetSpecialRows(pet));
    // A pet has neither storage nor clan level. Null tells the sections so; without these calls
    // they would stay on the building shown before.
    _storage->ShowFor(nullptr);
    _level->ShowFor(nullptr);
    // This has to follow ShowStats, which drops lines without an icon: a pet with nothing left to
    // list gets no empty frame.
    _statSection->Show(_stats.Count() > 0);
    ShowTabs(ClanControlTabs::OfPet(pet));
}

void ClanControlPanelUI::ShowHeader(const std::string& name, Vec2 position, const Sprite* picture) {
    // The rounded map position follows the name: 12.3 and 40.8 read "(12, 41)".
    _name->Set(Literal(Filled("{0} ({1}, {2})", name, Rounded(position.x), Rounded(position.y))));
    _picture->Set(picture);
}

// A line without an icon is not for players.
void ClanControlPanelUI::ShowStats(const std::vector<StatRow>& rows) {
    std::vector<StatRow> shown;
    for (const StatRow& row : rows)
        if (StatIconRegistry::Has(row.iconKey)) shown.push_back(row);
    _stats.Show(shown, [](Ref<StatRowUI>& widget, const StatRow& row) {
        // A rarity name outranks the number: a row named "epic" takes that colour whatever its
        // value, and a row without a name is graded by its stat and raw value.
        widget->SetRaw(row.iconKey, row.value,
                       row.rarityName.empty() ? StatRarityResolver::GetColor(row.iconKey, row.raw)
                                              : StatRarityResolver::GetColorFromRarityName(row.rarityName));
    });
}

void ClanControlPanelUI::ShowSpecial(const std::vector<SpecialRow>& rows) {
    _special.Show(rows, [](Special& line, const SpecialRow& row) {
        line.name->Set(Literal(row.name));
        line.value->Set(Literal(row.value));
        // The colour is set in both cases, so that a line used before for something rare can't
        // keep its old one.
        ShowInTierColour(*line.value, row.rarityName.empty()
                                          ? Palette::DarkWood
                                          : StatRarityResolver::GetColorFromRarityName(row.rarityName));
    });
}

void ClanControlPanelUI::ShowTabs(const std::vector<ClanControlTab>& tabs) {
    _tabs.Show(tabs, [this](Ref<Button>& button, const ClanControlTab& row) {
        button->node.name = row.name;
        button->StandFor(row.name);
        button->SetLabel(Literal(row.label));
        button->reacts = row.isEnabled;
        // The tab is copied into the handler, because the list it comes from is a temporary of the
        // caller. Its action runs first; a tab marked as closing, such as the pet's "take" or
        // "put", then shuts the panel.
        button->onClick = [this, row] {
            row.onClick();
            if (row.closes) Close();
        };
    });
}

// Build mode and revival say how long they take.
Task<> ClanControlPanelUI::CountDown() {
    // One second is the smallest unit that FormatCountdown shows.
    constexpr double COUNTDOWN_TICK = 1;
    while (true) {
        co_await Wait(COUNTDOWN_TICK);
        // The tabs are rebuilt whole, so besides the label changing, a button starts to react when
        // its time is up, without any news from the server. If the object has gone, the old tabs
        // stay.
        if (const ClanObjectBase* building = ClanObjectBase::Find(_objectId))
            ShowTabs(ClanControlTabs::OfBuilding(*building));
        if (const ClanPetController* pet = ClanPetManager::GetPet(_petId)) ShowTabs(ClanControlTabs::OfPet(*pet));
    }
}
