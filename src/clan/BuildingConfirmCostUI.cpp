/*
 * Turns a question about a building or the land into a priced dialog, and runs the caller's
 * callback once it is confirmed. Ask stores the action, id and callback and sends for a quote;
 * HandleQuote takes the answer that matches them, opens the window and fills it. While it is open,
 * a change of the level or land size behind the price sends for a new quote and blocks the button
 * until that arrives. _isAwaited ties the steps together: a quote that comes while it is false is
 * dropped.
 */
#include "clan/BuildingConfirmCostUI.h"

#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "land/ClanZoneManager.h"
#include "protocol/Clan.h"
#include "protocol/ClanTerritory.h"
#include "session/ClanZones.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/Notify.h"
#include "ui/PanelDirectory.h"

void BuildingConfirmCostUI::Ask(const std::string& action, const std::string& objectId,
                                std::function<void()> onConfirm) {
    auto* dialog = PanelDirectory::Get<BuildingConfirmCostUI>();
    if (!dialog) return;
    dialog->_action = action;
    dialog->_objectId = objectId;
    dialog->_onConfirm = std::move(onConfirm);
    dialog->AskForPrice();
}

// Until it is told, the old one can't be confirmed.
void BuildingConfirmCostUI::AskForPrice() {
    _isAwaited = true;
    // _confirm is set in OnBuild, so it is left alone while the dialog is closed; HandleQuote sets
    // reacts again from canAfford.
    if (IsOpen()) _confirm->reacts = false;
    NetworkSender::SendClanCostQuote(_action, _objectId);
}

// It waits for a price while it is closed.
void BuildingConfirmCostUI::OnCreate() {
    Listen(NetworkEvents::OnClanCostQuote, &BuildingConfirmCostUI::HandleQuote);
    Listen(NetworkEvents::OnClanKicked, [this](auto&) { Close(); });
}

void BuildingConfirmCostUI::OnEnable() {
    Listen(ClanZoneManager::OnChanged, [this](const std::string&, const std::string&) {
        // A change that leaves the level or size as it was keeps the price. A level of 4 now
        // against 3 when the quote came asks for a new one.
        if (PricedSize() != _pricedSize) AskForPrice();
    });
}

// Who closes it wants no other price either.
void BuildingConfirmCostUI::Close() {
    // A Close that comes before the dialog has opened leaves the wait as it is, so the price asked
    // for can still open it.
    if (IsOpen()) _isAwaited = false;
    UIPanelBase::Close();
}

// The level of the building or the extent of the land, on which the price depends; 0 when there is none.
float BuildingConfirmCostUI::PricedSize() const {
    if (_objectId.empty()) {
        const ClanZoneData* land = ClanZones::OwnZone();
        return land ? land->size : 0;
    }
    const ClanObjectData* building = ClanZones::FindBuilding(_objectId);
    return building ? float(building->level) : 0;
}

void BuildingConfirmCostUI::OnBuild() {
    auto& box = Window(*this, "clan.cost.title", {.width = 880, .name = "clanCostPanel"});
    _title = box.Heading({}, {.align = Align::Centre, .width = Fill, .name = "costTitle"});
    _materials = box.Grid({.frame = "ui/page", .padding = All(28), .gap = 16});
    _cells.In(*_materials, MaterialCell::In);
    _confirm = box.Button({}, [this] { HandleConfirm(); }, {.style = ButtonStyle::Green, .name = "confirmCost"});
}

static std::string TitleOf(const ClanCostQuoteMessage& quote) {
    const std::string key = "clan.cost.title." + quote.action;
    if (quote.action == BuildingConfirmCostUI::ActionExpandZone) return L10n::Format(key, quote.level);
    if (quote.action == BuildingConfirmCostUI::ActionCreateZone) return L10n::Get(key);
    return L10n::Format(key, Names::Building(quote.objectType), quote.level);
}

void BuildingConfirmCostUI::HandleQuote(const ClanCostQuoteMessage& quote) {
    // For the land the id is empty and the action alone has to match; for a building both must, so
    // a late answer about another building is dropped.
    const bool isMeant = quote.action == _action && (_objectId.empty() || quote.objectId == _objectId);
    if (!_isAwaited || !isMeant) return;
    _isAwaited = false;
    if (!quote.ok) {
        const std::vector<TextArgument> gaps(quote.messageArgs.begin(), quote.messageArgs.end());
        if (!quote.message.empty()) Notify(Filled(L10n::Get(quote.message), gaps));
        return Close();
    }
    // Noted when the quote arrives, as the base that later changes on the map are compared with.
    _pricedSize = PricedSize();
    if (IsOpen()) _confirm->ForgetPress();  // it meant the old one
    Open();
    _title->Set(Literal(TitleOf(quote)));
    _cells.Show(quote.lines, [](MaterialCell& cell, const ClanCostLineData& line) {
        cell.Show(line.itemType, Filled("x{0}", line.quantity), line.have >= line.quantity);
    });
    _materials->Show(!quote.lines.empty());  // it may cost nothing
    _confirm->SetLabel("clan.cost.action." + quote.action);
    _confirm->reacts = quote.canAfford;
}

void BuildingConfirmCostUI::HandleConfirm() {
    // The callback is moved out before closing, so a second press finds null and sends nothing,
    // and a callback that calls Ask again doesn't have its new one cleared afterwards.
    const auto onConfirm = std::exchange(_onConfirm, nullptr);
    Close();
    if (!onConfirm) return;
    onConfirm();
    LostAnswers::ExpectItems();
}
