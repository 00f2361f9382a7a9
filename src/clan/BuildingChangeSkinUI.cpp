/*
 * Shows the looks a clan building can wear as cards and sends the chosen one to the server.
 * ShowFor opens it for one building and asks for the list; HandleList stores the answer, and
 * cards, notice and button are drawn from it. Applying changes nothing here by itself: the result
 * only leads to a new list. While an apply is awaited, neither another selection nor another apply
 * is accepted. Messages about other buildings are told apart by their object id and ignored.
 */
#include "clan/BuildingChangeSkinUI.h"

#include <algorithm>

#include "engine/Widgets.h"
#include "land/BuildingKind.h"
#include "protocol/Clan.h"
#include "protocol/ClanTerritory.h"
#include "session/ClanZones.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Names.h"

constexpr const char *HERE = "here", *USED = "used";  // states of a won look: on this building, on another one

void BuildingChangeSkinUI::OnBuild() {
    auto& box = Window(*this, "clan.control.tab.skin", {.name = "buildingSkinPanel"});
    _title = box.Heading({}, {.align = Align::Centre, .width = Fill, .name = "skinTitle"});
    _rows.In(box.List({.columns = 2, .gap = 16}), [](Box& grid) {
        auto& button = grid.Button({}, {.frame = "ui/cell/common", .width = 472});
        auto& card = button.Column({.padding = All(12), .gap = 8, .align = Align::Centre, .width = Fill});
        auto& picture = card.Add<Image>({}, nullptr);
        auto& name = card.Text({.minSize = TextSize::Small, .align = Align::Centre, .lines = 1, .width = Fill});
        auto& mark = button.Image("ui/select", {.at = At::Everywhere, .margin = All(-4)});
        // A new row starts without a skin id; ShowRow gives it one.
        return Row{button, picture, mark, name, {}};
    });
    _info = box.Text({.align = Align::Centre, .width = Fill, .name = "skinInfo"});
    _apply = box.Button({}, [this] { HandleApply(); }, {.style = ButtonStyle::Green, .name = "applySkin"});
}

void BuildingChangeSkinUI::ShowFor(const std::string& objectId) {
    // An unknown building leaves the panel as it is.
    const ClanObjectData* building = ClanZones::FindBuilding(objectId);
    if (!building) return;
    _objectId = objectId;
    // List and selection belong to the former building and go before anything is drawn, so Show
    // finds no cards and says that the list is loading or the player offline.
    _list.reset();
    _selectedId.reset();
    Open();
    _title->Set(Literal(L10n::Format("building_skin.title", Names::Building(building->type))));
    Show();
    RequestList();
}

void BuildingChangeSkinUI::OnEnable() {
    Listen(NetworkEvents::OnBuildingSkinList, &BuildingChangeSkinUI::HandleList);
    Listen(NetworkEvents::OnBuildingSkinResult, &BuildingChangeSkinUI::HandleResult);
    Listen(NetworkEvents::OnClanObjectSkin, [this](const std::string& objectId, const std::string&) {
        // While an apply is awaited, its result brings a new list anyway, so none is asked for
        // here.
        if (objectId == _objectId && !IsWaiting()) RequestList();
    });
    Listen(NetworkEvents::OnClanKicked, [this](auto&) { Close(); });
    // Once the wait is given up, the button must come alive again. The list is fetched too, since
    // the server may have carried out the request although its answer was lost.
    Listen(LostAnswers::OnGivenUp, [this] {
        Refresh();
        RequestList();
    });
}

// ---- what can be worn

bool BuildingChangeSkinUI::IsWaiting() const { return LostAnswers::IsAwaited(_request); }

void BuildingChangeSkinUI::RequestList() { NetworkSender::SendBuildingSkinList(_objectId); }

void BuildingChangeSkinUI::HandleList(const BuildingSkinListMessage& list) {
    if (list.objectId != _objectId) return;
    if (list.objectType.empty()) return Close();  // there is no such building any more
    _list = list;
    // The player's selection survives a new list as long as it can still be picked; otherwise it
    // falls back to what is worn. Both calls read _list, so it is stored first.
    if (!IsSelectable(_selectedId)) _selectedId = Worn();
    Show();
}

// Needs a list. There are three outcomes: the id of the skin marked as worn here, an empty string
// for the default look, and no value if the building wears a look that the list doesn't mark.
BuildingChangeSkinUI::SkinId BuildingChangeSkinUI::Worn() const {
    const auto worn = std::ranges::find(_list->skins, HERE, &BuildingSkinEntry::state);
    if (worn != _list->skins.end()) return worn->id;
    return _list->currentSkin.empty() ? SkinId("") : SkinId();
}

std::vector<BuildingChangeSkinUI::Choice> BuildingChangeSkinUI::Choices() const {
    std::vector<Choice> choices;
    if (!_list) return choices;
    // The default look always comes first, with an empty string as its id. A worn look missing
    // from the list follows without an id, so it is seen but can't be picked. With two skins
    // listed and neither worn here, though currentSkin names one, that makes four cards.
    choices.push_back({"", "", _list->currentSkin.empty() ? HERE : ""});
    if (!Worn()) choices.push_back({{}, _list->currentSkin, HERE});
    for (const BuildingSkinEntry& skin : _list->skins) choices.push_back({skin.id, skin.skinKey, skin.state});
    return choices;
}

bool BuildingChangeSkinUI::IsSelectable(const SkinId& skinId) const {
    // A skin without an id, or used on another building, is refused. The worn one is accepted, so
    // the player can go back to it.
    return skinId && std::ranges::any_of(
                         Choices(), [&](const Choice& choice) { return choice.id == skinId && choice.state != USED; });
}

void BuildingChangeSkinUI::Select(const SkinId& skinId) {
    if (IsWaiting() || !IsSelectable(skinId)) return;
    _selectedId = skinId;
    Refresh();
}

// ---- what is seen of it

void BuildingChangeSkinUI::Show() {
    // ShowRow reads _list without asking; that holds because Choices is empty as long as there is
    // no list.
    _rows.Show(Choices(), [this](Row& row, const Choice& choice) { ShowRow(row, choice); });
    std::string info;
    if (!_list) info = L10n::Get(NetworkSender::IsConnected() ? "building_skin.loading" : "building_skin.offline");
    if (_list && _list->skins.empty()) info = L10n::Get("building_skin.empty");
    // A missing permission is told in addition to an empty list, on a line of its own.
    if (_list && !_list->canApply) info += (info.empty() ? "" : "\n") + L10n::Get("building_skin.no_permission");
    _info->Set(Literal(info));
    _info->Show(!info.empty());
    Refresh();
}

void BuildingChangeSkinUI::ShowRow(Row& row, const Choice& choice) {
    constexpr float usedRowAlpha = 0.4f;
    const std::string& type = _list->objectType;
    const BuildingKind* kind = BuildingKind::Find(type);
    const Sprite* worn = kind ? kind->SkinPicture(choice.skinKey) : nullptr;
    // A look without a picture gets the building's ordinary one. If the kind of building is
    // unknown, there is neither, and the picture is set to null.
    row.picture->Set(worn || !kind ? worn : kind->Picture());

    std::string name =
        choice.skinKey.empty() ? L10n::Get("building_skin.default") : Names::BuildingSkin(choice.skinKey, type);
    if (choice.state == HERE || choice.state == USED)
        name += " (" + L10n::Get("building_skin.state." + choice.state) + ")";
    row.name->Set(Literal(name));

    // Rows are reused. If this one now stands for another skin, a press begun on the old one must
    // not end as a tap on the new.
    if (row.skinId != choice.id) row.button->ForgetPress();
    row.skinId = choice.id;
    row.button->node.name = "skin_" + choice.skinKey;
    row.picture->opacity = choice.state == USED ? usedRowAlpha : 1;  // why it can't be picked stays readable
    // The id is captured by value, as the choice belongs to a list that is gone after Show.
    row.button->onClick = [this, id = choice.id] { Select(id); };
}

void BuildingChangeSkinUI::Refresh() {
    for (int i = 0; i < _rows.Count(); ++i) {
        // Two missing ids are equal, so a worn look without an id is marked too while nothing else
        // is selected.
        const bool isSelected = _rows[i].skinId == _selectedId;
        _rows[i].mark->Show(isSelected);
        _rows[i].name->SetColour(isSelected ? Palette::Gold : Palette::OnDark);
    }
    // Without a list Worn can't be asked, so this counts as worn and keeps the button dead; the
    // label still reads as apply, since the first two labels need a list. With one, the default
    // look is offered as a removal unless it is worn already.
    const bool isWorn = !_list || _selectedId == Worn();
    const bool isPlain = _selectedId == "";
    _apply->SetLabel(_list && isWorn    ? "building_skin.btn.current"
                     : _list && isPlain ? "building_skin.btn.remove"
                                        : "building_skin.btn.apply");
    _apply->reacts = _list && _list->canApply && !isWorn && !IsWaiting();
}

// ---- another look

void BuildingChangeSkinUI::HandleApply() {
    if (IsWaiting() || !_list || !_list->canApply || !_selectedId) return;
    // The number is kept so that IsWaiting can ask after this very request. Only then is the panel
    // refreshed, which locks the button.
    _request = LostAnswers::NumberOf([this] { NetworkSender::SendBuildingSkinApply(_objectId, *_selectedId); });
    Refresh();
}

// The building may have changed before this came, and then its marks are old.
void BuildingChangeSkinUI::HandleResult(const BuildingSkinResultMessage& result) {
    if (result.objectId != _objectId) return;
    // Success and failure take the same way: the button is set anew, and the fresh list shows what
    // the building really wears.
    Refresh();
    RequestList();
}
