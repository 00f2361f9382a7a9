/*
 * Shows either an invitation to found a clan or the player's own clan with its figures, land and
 * members. Both halves are built once, and Refresh switches between them and fills the second from
 * ClanCache. Events of the clan lead to Refresh, and those about zones to RefreshZoneUI. Figures
 * are not counted here: events on the land make the view ask the server, after a short delay where
 * many may come together.
 */
#include "clan/ContentClanView.h"

#include <ranges>

#include "clan/BuildingConfirmCostUI.h"
#include "clan/ClanMemberMenu.h"
#include "clan/CreateClanPanel.h"
#include "engine/Numbers.h"
#include "hud/AvatarSnapshotService.h"
#include "protocol/Clan.h"
#include "protocol/ClanPets.h"
#include "protocol/ClanTerritory.h"
#include "session/ClanCache.h"
#include "session/ClanRank.h"
#include "session/ClanZones.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/PanelDirectory.h"
#include "ui/PromptManager.h"

void ContentClanView::OnCreate() {
    auto& page = *node.Get<Box>();
    auto& clanless = page.Column({.frame = "ui/page", .padding = All(48), .gap = 36, .align = Align::Centre});
    clanless.Image("Icons/Menu/clan");
    clanless.Text("clan.none", {.align = Align::Centre});
    clanless.Button("clan.create", [] { PanelDirectory::Get<CreateClanPanel>()->Open(); }, {.width = 480});
    _clanless = clanless;
    auto& clan = page.Column({.height = Fill});
    BuildClan(clan);
    _clan = clan;
}

// The label stays as it is; the text returned is the value, which Refresh or RefreshZoneUI sets
// later.
static Text& AddFigure(Box& column, const char* name) {
    auto& row = column.Row();
    row.Text(name, {.minSize = TextSize::Small, .lines = 1, .width = Fill});
    return row.Text({.colour = Palette::DarkGold, .width = Fit});
}

void ContentClanView::BuildClan(Box& clan) {
    auto& head = clan.Row({.frame = "ui/toast", .padding = Sides(32, 16)});
    _clanName = head.Heading({}, {.colour = Palette::Gold, .lines = 1, .width = Fill, .name = "clanName"});
    auto& figures = clan.Row({.frame = "ui/page", .padding = Sides(28, 16), .gap = 56, .valign = VAlign::Top});
    auto& people = figures.Column({.gap = 4, .width = Fill});
    _memberCount = AddFigure(people, "clan.members");
    _merit = AddFigure(people, "clan.merit");
    _budget = AddFigure(people, "clan.budget");
    _pets = AddFigure(people, "clan.pets");
    _zone = AddFigure(people, "clan.land");
    auto& buildings = figures.Column({.gap = 4, .width = Fill});
    _storages = AddFigure(buildings, "clan.storages");
    _medicals = AddFigure(buildings, "clan.medicals");
    _ballistas = AddFigure(buildings, "clan.ballistas");
    _cannons = AddFigure(buildings, "clan.cannons");
    _foundLand = clan.Button("clan.found_land",
                             [this] {
                                 // Only the button is handed on, not the view, because the
                                 // question may still be open when the view is gone. FoundLand
                                 // therefore tests the button before it uses it.
                                 BuildingConfirmCostUI::Ask(BuildingConfirmCostUI::ActionCreateZone, "",
                                                            [button = _foundLand] { FoundLand(button); });
                             },
                             {.style = ButtonStyle::Green, .width = Fill, .name = "foundLand"});
    _members.In(clan.List({.height = Fill, .name = "members"}), BuildMember);
}

// The button lies under the one that confirms: a hasty second tap would ask again and be refused.
void ContentClanView::FoundLand(Ref<Button> button) {
    // RefreshZoneUI lets it react again, which happens with each zone result, granted or refused.
    if (button) button->reacts = false;
    NetworkSender::SendClanZoneBuild();
}

// The whole row is a button, so a tap anywhere on it opens the member's menu. The parts are
// returned in the order of the fields of ClanMemberRow.
ContentClanView::ClanMemberRow ContentClanView::BuildMember(Box& list) {
    auto& button = list.Button({}, {.frame = "ui/page", .padding = Sides(20, 8), .width = Fill, .name = "member"});
    auto& row = button.Row();
    auto& onlineIcon = row.Image("ui/radio");
    auto& avatar = AvatarView::InFrame(row);
    auto& who = row.Column({.gap = 0, .width = Fill});
    auto& name = who.Text({.minSize = TextSize::Small, .lines = 1});
    auto& rank = who.Text({.colour = Palette::Quiet, .lines = 1});
    auto& contribution = row.Text({.colour = Palette::DarkGold, .width = Fit});
    row.Image("Icons/Inline/star");
    return {button, onlineIcon, avatar, name, rank, contribution};
}

void ContentClanView::OnEnable() {
    // IsShown asks the view that was enabled last.
    _latest = this;
    Listen(NetworkEvents::OnClanInfo, [this](auto&) { Refresh(); });
    Listen(NetworkEvents::OnClanResult, [this](auto&) { Refresh(); });
    Listen(NetworkEvents::OnClanKicked, [this](auto&) { Refresh(); });
    Listen(L10n::OnLanguageChanged, &ContentClanView::Refresh);
    ListenToLand();
    // What the cache holds is shown at once, before the server is asked for newer figures.
    Refresh();
    NetworkSender::SendGetPlayerClanForce();  // nothing else tells whether the clan still has its land
}

// The clan's figures change with what happens on its land. A raid brings many events: the server is asked when they
// end.
void ContentClanView::ListenToLand() {
    // Events passed to this one schedule a refresh whoever the land belongs to; refreshForOwn lets
    // through only those that name the player's clan.
    const auto refresh = [this](auto&) { ScheduleStatsRefresh(); };
    const auto refreshForOwn = [this](const std::string& clanId) {
        if (clanId == ClanCache::ClanId()) ScheduleStatsRefresh();
    };
    const auto refreshForOwnPet = [refreshForOwn](const ClanPetData& pet) { refreshForOwn(pet.clanId); };
    Listen(NetworkEvents::OnClanObjectAdded,
           [refreshForOwn](const std::string& clanId, auto&) { refreshForOwn(clanId); });
    Listen(NetworkEvents::OnClanObjectDestroyed, refresh);
    Listen(NetworkEvents::OnClanObjectCollapsed, refresh);
    Listen(NetworkEvents::OnClanObjectRestored, refresh);
    Listen(NetworkEvents::OnClanPetSpawned, refreshForOwnPet);
    Listen(NetworkEvents::OnClanPetUpdated, refreshForOwnPet);
    Listen(NetworkEvents::OnClanPetDespawned, refresh);
    Listen(NetworkEvents::OnClanZoneList, [this](auto&) { RefreshZoneUI(); });
    Listen(NetworkEvents::OnClanZoneUpsert, [this, refreshForOwn](const ClanZoneData& zone) {
        // The land's own line is redrawn right away from the zones known here. The other figures
        // have to come from the server and wait for the delay.
        RefreshZoneUI();
        refreshForOwn(zone.clanId);
    });
    Listen(NetworkEvents::OnClanZoneRemoved, [this](const std::string& clanId) {
        RefreshZoneUI();
        // Whether the clan still has land is for the server to say, so losing it is asked about
        // without delay.
        if (clanId == ClanCache::ClanId()) NetworkSender::SendGetPlayerClanForce();
    });
    Listen(NetworkEvents::OnClanZoneResult, &ContentClanView::OnClanZoneResultReceived);
}

void ContentClanView::ScheduleStatsRefresh() {
    // The name lets a later call take the place of a waiting one. Events at 0, 0.1 and 0.2 seconds
    // thus end in a single request at 0.5.
    Later("refresh", STATS_REFRESH_DELAY, NetworkSender::SendGetPlayerClanForce);
}

// ---- what is shown

void ContentClanView::Refresh() {
    // Only one of the two halves is visible. Without a clan the figures keep their old texts,
    // which are hidden and written anew before they matter.
    _clanless->Show(!ClanCache::HasClan());
    _clan->Show(ClanCache::HasClan());
    if (!ClanCache::HasClan()) return;
    // Of a clan that was founded just now only the name is known.
    const ClanInfoMessage* told = ClanCache::LastInfo();
    // Without a message, or with one that carries no clan, default values stand in, and the
    // figures can be written without further tests.
    const ClanInfoMessage info = told ? *told : ClanInfoMessage();
    const ClanData clan = info.clan.value_or(ClanData());
    _clanName->Set(Literal(ClanCache::ClanName()));
    _memberCount->Set(Literal(Filled("{0}/{1}", clan.memberCount, clan.maxSlots)));
    _merit->Set(Literal(Grouped(clan.clanWarMerit)));
    _budget->Set(Literal(Grouped(clan.budget)));
    _pets->Set(Literal(Filled("{0}/{1}", clan.petCount, clan.petCapacity)));
    _storages->Set(Literal(std::to_string(clan.storageCount)));
    _medicals->Set(Literal(std::to_string(clan.medicalCount)));
    _ballistas->Set(Literal(std::to_string(clan.ballistaCount)));
    _cannons->Set(Literal(std::to_string(clan.cannonCount)));
    RefreshZoneUI();
    // Of a longer list the first 200 are shown, in the order in which the server sent them.
    _members.Show(info.members | std::views::take(MOST_MEMBERS), [](ClanMemberRow& row, const ClanMemberData& member) {
        row.onlineIcon->Set(member.isOnline ? "ui/radio_on" : "ui/radio");
        AvatarSnapshotService::RenderInto(member.avatar, member.username, *row.avatar);
        row.row->node.name = member.username;
        row.name->Set(Literal(member.DisplayNameOrUsername()));
        row.rank->Set(Literal(ClanRank::Localized(member.rank)));
        row.contribution->Set(Literal(Grouped(member.contributionPoints)));
        // The member is copied into the handler, as info is a local copy that ends with this
        // function.
        row.row->onClick = [member] { PanelDirectory::Get<ClanMemberMenu>()->Show(member); };
    });
}

// Known is the land on this map; the clan may have its own on another one.
void ContentClanView::RefreshZoneUI() {
    // There are three cases. Land on this map shows its rounded centre, so 12.6 and 40.2 read
    // 13,40. Land that only the cache knows of is said to be elsewhere. A clan without any shows
    // 0,0.
    const ClanZoneData* zone = ClanZones::TryGetZoneData(ClanCache::ClanId());
    // Founding is offered only when neither source knows of land, and not to the rank "member".
    _foundLand->Show(!zone && !ClanCache::HasClanZone() && !ClanCache::HasRank({"member"}));
    // Undoes what FoundLand switched off, so that a refused attempt can be repeated.
    _foundLand->reacts = true;
    if (!zone && ClanCache::HasClanZone()) return _zone->Set("clan.land.elsewhere");
    _zone->Set(Literal(zone ? Filled("{0},{1}", Rounded(zone->centerX), Rounded(zone->centerY)) : "0,0"));
}

// ---- what the server says

// What went well needs no words, a refusal does.
void ContentClanView::OnClanZoneResultReceived(const ClanZoneResultMessage& result) {
    // A text of our own for the code is preferred, then the server's message. The general refusal
    // is the last resort and is given only when the request failed; a success without any text
    // stays silent.
    const std::string key = "clan.zone." + result.code;
    const std::string said =
        L10n::HasKey(key) ? L10n::Get(key) : L10n::GetServerMsg("msg", result.message, result.ok ? "" : "msg.refused");
    if (!said.empty()) PromptManager::ShowMessage("character.clan", Literal(said));
    RefreshZoneUI();
    // The cached clan does not change by this result alone, so it is asked for again.
    if (result.ok) NetworkSender::SendGetPlayerClanForce();
}
