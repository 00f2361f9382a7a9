/*
 * Draws the panel for a new display name, checks the name here and sends it to the server. Opening
 * it runs LoadRenameCount(), and the button does nothing until _renameCount is known, since the
 * price hangs on it. A click or Enter goes through FaultOf() to Rename(), whose result reaches the
 * purse and the name tag through Apply(). RefreshCost() turns _renameCount and _isRequesting into
 * button and price, so it has to follow a change of either.
 */
#include "hud/RenamePanelUI.h"

#include <algorithm>

#include "actors/GamePlayerManager.h"
#include "actors/Player.h"
#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "items/FeatureCostUI.h"
#include "session/GameManager.h"
#include "session/NetworkSender.h"
#include "session/RenameApiClient.h"
#include "ui/L10n.h"
#include "ui/Notify.h"

// Judges whole code points, both while typing and again in FaultOf(), so a letter with an accent
// is refused as one sign and never cut into bytes.
static bool FilterNameChar(char32_t sign) {
    return (sign >= 'A' && sign <= 'Z') || (sign >= 'a' && sign <= 'z') || (sign >= '0' && sign <= '9');
}

void RenamePanelUI::OnBuild() {
    auto& box = Window(*this, "rename.title", {.width = 860});
    box.Text("rename.help", {.align = Align::Centre});
    _nameInput = box.Input({.hint = "rename.hint",
                            .limit = NameMaxLength,
                            .accepts = FilterNameChar,
                            .onSubmit = [this](auto&) { OnChangeNameClicked(); },
                            .name = "newName"});
    auto& cost = box.Row({.align = Align::Centre, .height = 64});  // known a moment later
    _firstIsFree = cost.Text("rename.first_is_free");
    _costUI = FeatureCostUI::In(cost);
    _changeNameButton = box.Button("rename.change", [this] { OnChangeNameClicked(); }, {.once = true, .width = 480});
}

void RenamePanelUI::OnEnable() {
    Listen(PlayerCurrencyManager::OnCurrencyChanged, &RenamePanelUI::RefreshCost);
    _nameInput->SetSilently("");
    _nameInput->Focus();
    // A count from an earlier opening is kept, so a price may show at once while LoadRenameCount()
    // asks anew.
    RefreshCost();
    Run(LoadRenameCount());
}

static void ShowName(const std::string& displayName) {
    if (PlayerObject* player = GameManager::PlayerData()) player->displayName = displayName;
    if (Player* player = GamePlayerManager::LocalPlayer()) player->SetNameTagText(displayName);
}

static std::string TextOf(const GatewayError& error) {
    const std::string usual = error.serverMessage.empty() ? L10n::Get("rename.error.generic") : error.serverMessage;
    // The key's text comes first; the server's own message, or the generic text where that is
    // empty, stands in when the key has none.
    return error.messageKey.empty() ? usual : L10n::GetOrFallback(error.messageKey, usual);
}

// Asks until there is an answer, for without one nothing can be changed.
Task<> RenamePanelUI::LoadRenameCount() {
    constexpr double Pause = 3;
    // Only the first failure is told. The next tries follow every 3 seconds in silence, or a lost
    // connection would bring one notice after another.
    for (bool isFirst = true;; isFirst = false) {
        const auto answer = co_await RenameApiClient::GetAccountInfo();
        if (!answer.record) {
            if (isFirst) Notify(TextOf(answer.error));
            co_await WaitReal(Pause);
            continue;
        }
        // One from before a rename may arrive after it.
        _renameCount = std::max(_renameCount.value_or(0), answer.record->renameCount);
        // A name read while a rename is under way may still be the old one, so showing the outcome
        // is left to Apply().
        if (!answer.record->displayName.empty() && !_isRequesting) ShowName(answer.record->displayName);
        co_return RefreshCost();
    }
}

void RenamePanelUI::RefreshCost() {
    // The optional is asked whether it holds a number, not which: a count of 0 is known and lets
    // the button react.
    _changeNameButton->reacts = _renameCount && !_isRequesting;
    _firstIsFree->Show(IsNextRenameFree());
    // An empty optional isn't equal to 0, so without a count CurrentCost() would say 100 even to
    // someone whose first rename is free. Hence no price is shown at all.
    if (_renameCount)
        _costUI->SetCost(CurrentCost(), CurrencyType::red_diamond);
    else
        _costUI->Hide();
}

// ---- the request

std::string RenamePanelUI::FaultOf(const std::string& name) const {
    const PlayerObject* player = GameManager::PlayerData();
    // The first fault found is the one told, so the order decides the message: an empty name is
    // "required", not "too short".
    if (name.empty()) return "rename.error.required";
    if (Utf8::Utf16Length(name) < NameMinLength) return "rename.error.too_short";
    if (Utf8::Utf16Length(name) > NameMaxLength) return "rename.error.too_long";
    if (!std::ranges::all_of(Utf8::Decoded(name), FilterNameChar)) return "rename.error.invalid_chars";
    // Without player data this check and the next are passed over, and the answer is the server's.
    // With a count of 0 the cost is 0 and no purse is too small; from 1 on it takes 100.
    if (player && name == player->DisplayNameOrUsername()) return "rename.error.same_name";
    if (player && player->red_diamond < CurrentCost()) return "rename.error.not_enough_red_diamond";
    return {};
}

void RenamePanelUI::OnChangeNameClicked() {
    // Enter in the input comes here without touching the button, so its state is asked again;
    // otherwise a second request could start beside the first, or one before the price is known.
    if (!_changeNameButton->reacts) return;
    const std::string name(Utf8::Trimmed(_nameInput->Value())), fault = FaultOf(name);
    if (fault.empty())
        RunBeyondClosing(Rename(name));
    else
        Notify(L10n::Get(fault));
}

// Although nobody has said so, the account may have the name.
static Task<std::optional<RenameResponse>> FindRename(std::string name) {
    const auto account = co_await RenameApiClient::GetAccountInfo();
    // Only the very name that was asked for counts as proof. In all other cases Rename() goes on
    // to tell the first error.
    if (!account.record || account.record->displayName != name) co_return std::nullopt;
    NetworkSender::SendRequestReplay();  // for the purse
    co_return RenameResponse{.displayName = name, .renameCount = account.record->renameCount};
}

Task<> RenamePanelUI::Rename(std::string name) {
    _isRequesting = true;
    RefreshCost();
    // Read before the request goes out, because news of the purse may arrive during the wait;
    // Apply() hands it on to Pay().
    const int purse = PlayerCurrencyManager::TimesTold();
    const auto answer = co_await RenameApiClient::Rename(name);
    std::optional<RenameResponse> done = answer.record;
    if (!done && answer.error.MayHideSuccess()) done = co_await FindRename(name);
    _isRequesting = false;
    if (done) {
        Apply(*done, purse);
    } else {
        Notify(TextOf(answer.error));
        if (answer.error.MayHideSuccess()) {  // then the next one has another price
            // The rename may have gone through all the same. With an old count of 0 kept, the
            // panel would offer a free one that costs 100, so the button rests until the server
            // has told the count again.
            _renameCount.reset();
            Run(LoadRenameCount());
        }
    }
    RefreshCost();
}

void RenamePanelUI::Apply(const RenameResponse& response, int purse) {
    _renameCount = response.renameCount;
    ShowName(response.displayName);
    // A negative redDiamond means that the answer doesn't say what is left, so the price is paid
    // off here. Otherwise the server's total is taken over, unless nothing was paid.
    if (response.redDiamond < 0)
        PlayerCurrencyManager::Pay(CurrencyType::red_diamond, response.costPaid, purse);
    else if (response.costPaid > 0)
        PlayerCurrencyManager::ApplyServiceCost(CurrencyType::red_diamond, response.redDiamond);
    _nameInput->SetSilently("");
    Notify(L10n::Get("rename.success"));
}
