/*
 * Takes a code, sends it to the server and tells what came of it. The button and the submit key
 * both lead to HandleConfirm, which starts Redeem; that holds _redeeming while it waits for the
 * answer. RefreshConfirmInteractable is the one place that decides whether the button reacts, so
 * it has to be called after each change of the text or of _redeeming.
 */
#include "hud/GiftcodeController.h"

#include "engine/Utf8.h"
#include "engine/Widgets.h"
#include "protocol/Rankings.h"
#include "session/AnswerTo.h"
#include "session/NetworkSender.h"
#include "ui/L10n.h"
#include "ui/Names.h"

void GiftcodeController::OnBuild() {
    auto& box = Window(*this, "ui.giftcode.title", {.width = 860});
    _codeInput = box.Input({.hint = "ui.giftcode.hint",
                            .onChange = [this](auto&) { RefreshConfirmInteractable(); },
                            .onSubmit = [this](auto&) { HandleConfirm(); },
                            .name = "code"});
    _resultText = box.Text({.align = Align::Centre, .width = Fill, .name = "result"});
    _resultText->SetLimits({0, 2 * 48}, {});  // two lines, so that an answer moves nothing
    _confirmButton = box.Button("ui.giftcode.redeem", [this] { HandleConfirm(); }, {.once = true, .width = 480});
}

void GiftcodeController::OnEnable() {
    _codeInput->SetSilently("");
    _codeInput->Focus();
    Say(L10n::Get("msg.giftcode.hint"), Palette::Quiet);
    RefreshConfirmInteractable();
}

// Length check and request both use this trimmed text, so blanks cannot make up the minimum
// length.
std::string GiftcodeController::Code() const { return std::string(Utf8::Trimmed(_codeInput->Value())); }

void GiftcodeController::RefreshConfirmInteractable() {
    _confirmButton->reacts = !_redeeming && Utf8::Utf16Length(Code()) >= CODE_MIN_LEN;
}

void GiftcodeController::Say(const std::string& text, Colour colour) {
    _resultText->Set(Literal(text));
    _resultText->SetColour(colour);
}

static std::string RewardName(const GiftcodeRewardLine& reward) {
    if (reward.kind == "currency") return Names::Thing("currency", reward.key);
    if (reward.kind == "item") return Names::Item(reward.key, reward.evolved);
    if (reward.kind == "skin") return L10n::Format("tradenpc.skin.result", Names::Item(reward.key), reward.evolved);
    if (reward.kind == "mount") return Names::Mount(reward.key, reward.evolved);
    if (reward.kind == "skin_set") return L10n::Format("ui.giftcode.skin_set", reward.evolved);
    if (reward.kind == "mount_pair")
        return L10n::Format("ui.giftcode.mount_pair", Names::Mount(reward.key, reward.evolved));
    return reward.key;
}

static std::string BuildRewardText(const std::vector<GiftcodeRewardLine>& rewards) {
    std::string text = L10n::Get("msg.giftcode.success");
    for (const auto& reward : rewards) {
        // Compares addresses to find the first reward, so the loop must go by reference: a copy
        // would never match, and the list would open with a comma.
        text += &reward == &rewards.front() ? " " : ", ";
        text += RewardName(reward) + " ×" + std::to_string(reward.quantity);
    }
    return text;
}

static std::string ResultText(const GiftcodeResultMessage& result) {
    // A success without rewards falls through to the server's message, with a fallback text for
    // each outcome.
    if (result.success && !result.rewards.empty()) return BuildRewardText(result.rewards);
    return L10n::GetServerMsg("msg", result.message, result.success ? "msg.giftcode.redeemed" : "msg.giftcode.failed");
}

void GiftcodeController::HandleConfirm() {
    // Submitting from the field does not go through the button, so its state is checked here too:
    // a short code or a request under way stops both.
    if (_confirmButton->reacts) Run(Redeem(Code()));
}

// The code is taken by value because the coroutine goes on after the caller's temporary is gone.
Task<> GiftcodeController::Redeem(std::string code) {
    std::optional<GiftcodeResultMessage> result;
    {
        // Released at the end of this block, before the refresh below; held any longer, it would
        // leave the button dead.
        const auto hold = _redeeming.Take();
        RefreshConfirmInteractable();
        Say(L10n::Get("msg.giftcode.checking"), Palette::Quiet);
        result = co_await AnswerTo(NetworkEvents::OnGiftcodeResult, [&] { NetworkSender::SendRedeemGiftcode(code); });
    }
    // A refused code stays in the field to be corrected.
    if (result && result->success) _codeInput->SetSilently("");
    RefreshConfirmInteractable();
    if (result)
        Say(ResultText(*result), result->success ? Palette::Good : Palette::Error);
    else
        Say(L10n::Get("msg.giftcode.hint"), Palette::Quiet);
}
