/*
 * Asks for a clan's name, shows the price and sends the request to found it.
 * RefreshConfirmAffordability decides whether the button reacts, and is run again whenever name,
 * currency or the state of the request changes. OnClanResultReceived closes the panel and tells
 * how it went.
 */
#include "clan/CreateClanPanel.h"

#include <algorithm>

#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "items/FeatureCostUI.h"
#include "protocol/Clan.h"
#include "session/ClanCache.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/PromptManager.h"

// What a keyboard without accents has, but for the space.
static bool IsClanNameChar(char32_t sign) { return sign >= 33 && sign <= 126; }

// The length is counted in bytes. That equals the number of signs in every name that passes, since
// the accepted signs take one byte each; an accented letter fails the second test.
bool CreateClanPanel::IsNameValid(std::string_view name) {
    const int length = int(name.size());
    return length >= ClanNameMinLen && length <= ClanNameMaxLen &&
           std::ranges::all_of(Utf8::Decoded(name), IsClanNameChar);
}

// The answer counts, too, when the panel was closed meanwhile.
void CreateClanPanel::OnCreate() { Listen(NetworkEvents::OnClanResult, &CreateClanPanel::OnClanResultReceived); }

void CreateClanPanel::OnBuild() {
    auto& box = Window(*this, "clan.create.title", {.width = 860});
    box.Text("clan.create.help", {.align = Align::Centre});
    _clanNameInput = box.Input({.hint = "clan.create.hint",
                                .limit = ClanNameMaxLen,
                                .accepts = IsClanNameChar,
                                .onChange = [this](auto&) { RefreshConfirmAffordability(); },
                                .onSubmit = [this](auto&) { OnConfirmClicked(); },
                                .name = "newClanName"});
    _price = FeatureCostUI::In(box);
    _confirm = box.Button("clan.create.confirm", [this] { OnConfirmClicked(); }, {.width = 480, .name = "foundClan"});
}

void CreateClanPanel::OnEnable() {
    Listen(PlayerCurrencyManager::OnCurrencyChanged, &CreateClanPanel::RefreshConfirmAffordability);
    Listen(LostAnswers::OnGivenUp, &CreateClanPanel::RefreshConfirmAffordability);
    Listen(NetworkEvents::OnClanInfo, [this](auto&) {  // the answer may have been lost
        if (ClanCache::HasClan()) Close();
    });
    _clanNameInput->SetSilently("");
    _clanNameInput->Focus();
    // Needed although the field was just emptied: set silently, it does not call onChange.
    RefreshConfirmAffordability();
}

std::string CreateClanPanel::Name() const { return std::string(Utf8::Trimmed(_clanNameInput->Value())); }

void CreateClanPanel::RefreshConfirmAffordability() {
    const bool isAffordable = _price->SetCost(CreateClanCost, CurrencyType::green_diamond);
    // While a request is awaited the button stays off, so the same clan is not asked for twice.
    _confirm->reacts = !LostAnswers::IsAwaited(_request) && isAffordable && IsNameValid(Name());
}

void CreateClanPanel::OnConfirmClicked() {
    // Submitting from the field gets here without the button, so the button's state is tested for
    // both ways.
    if (!_confirm->reacts) return;
    // The number is kept to tell whether this request is still awaited. Only afterwards can the
    // refresh below switch the button off.
    _request = LostAnswers::NumberOf([this] { NetworkSender::SendCreateClan(Name(), ""); });
    RefreshConfirmAffordability();
}

void CreateClanPanel::OnClanResultReceived(const ClanResultMessage& result) {
    if (IsOpen()) Close();
    if (result.success) {
        // The result may come without a clan; the name is then empty.
        const Literal name(result.clan ? result.clan->name : "");
        PromptManager::ShowMessage("character.clan", L10n::Format("createclan.msg", name));
        // The message above needs only the name; members and figures have to be asked for.
        NetworkSender::SendGetPlayerClanForce();
    } else if (result.action != "create" || !ClanCache::HasClan()) {
        // A refused creation is passed over when the player has a clan by now. Refusals of other
        // actions are shown in either case.
        PromptManager::ShowMessage("character.clan", Literal(L10n::GetServerMsg("msg", result.message, "msg.refused")));
    }
}
