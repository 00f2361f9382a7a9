#include "clan/BuildingConfirmCostUI.h"

#include "engine/Numbers.h"
#include "engine/Widgets.h"
#include "protocol/Clan.h"
#include "protocol/ClanTerritory.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Names.h"
#include "ui/Notify.h"
#include "ui/PanelDirectory.h"

void BuildingConfirmCostUI::Ask(const std::string& action, const std::string& objectId,
                                std::function<void()> onConfirm) {
    if (auto* dialog = PanelDirectory::Get<BuildingConfirmCostUI>())
        dialog->AskInternal(action, objectId, std::move(onConfirm));
}

void BuildingConfirmCostUI::AskInternal(const std::string& action, const std::string& objectId,
                                        std::function<void()> onConfirm) {
    _pendingAction = action;
    _pendingObjectId = objectId;
    _pendingConfirm = std::move(onConfirm);
    NetworkSender::SendClanCostQuote(action, objectId);
}

// It waits for a price while it is closed.
void BuildingConfirmCostUI::OnCreate() {
    Listen(NetworkEvents::OnClanCostQuote, &BuildingConfirmCostUI::HandleQuote);
    Listen(NetworkEvents::OnClanKicked, [this](auto&) { Close(); });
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
    const bool isAwaited = !_pendingAction.empty() && quote.action == _pendingAction &&
                           (_pendingObjectId.empty() || quote.objectId == _pendingObjectId);
    if (!isAwaited) return;
    _pendingAction.clear();
    auto onConfirm = std::exchange(_pendingConfirm, nullptr);
    if (!quote.ok) {
        const std::vector<TextArgument> gaps(quote.messageArgs.begin(), quote.messageArgs.end());
        if (!quote.message.empty()) Notify(Filled(L10n::Get(quote.message), gaps));
        return;
    }
    _onConfirm = std::move(onConfirm);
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
    const auto onConfirm = std::exchange(_onConfirm, nullptr);
    Close();
    if (onConfirm) onConfirm();
}
