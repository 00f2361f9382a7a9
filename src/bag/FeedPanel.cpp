/*
 * Shows how far a young mount has come and what it wants, and sends the request to feed it or to
 * boost it for diamonds. Whatever happens, be it a click, an answer, a lost answer, a new stage or
 * a changed bag, ends in Refresh, which derives the texts and the state of the buttons from the
 * mount. Both buttons share one request number, so that a second request can't be started while
 * the first is awaited.
 */
#include "bag/FeedPanel.h"

#include "engine/Log.h"
#include "engine/Numbers.h"
#include "items/InventoryController.h"
#include "items/PlayerCurrencyManager.h"
#include "protocol/Breeding.h"
#include "protocol/Mounts.h"
#include "session/LostAnswers.h"
#include "session/NetworkSender.h"
#include "session/SessionCaches.h"
#include "ui/BabyStageHelper.h"
#include "ui/L10n.h"
#include "ui/StatIconRegistry.h"
#include "ui/UIFrontOverlay.h"

void FeedPanel::Setup(Component& owner, const BagEntry& baby) {
    const auto& panel = OpenFor<FeedPanel>(owner, "Feed", baby);
    UIFrontOverlay::Apply(panel.node.element, UIFrontOverlay::STORAGE_SPLIT);
}

void FeedPanel::OnBuild() {
    auto& box = Window(*this, "ui.feed.title", {.width = 880, .name = "feedPanel"});
    auto& page = box.Column({.frame = "ui/page", .padding = All(32), .gap = 20, .align = Align::Centre});
    _statusText = page.Text({.align = Align::Centre, .name = "status"});
    _wanted = page.Row({.gap = 16, .width = Fit});
    _claimRatioText = page.Text({.align = Align::Centre, .name = "claimRatio"});

    _errorMsgText = box.Text({.align = Align::Centre, .width = Fill, .name = "message"});
    auto& answers = box.Row({.gap = 24});
    _useButton = answers.Button("feedquest.btn", [this] { HandleUseButton(); },
                                {.style = ButtonStyle::Green, .name = "feedQuest"});
    _boostButton =
        answers.Button(Literal(L10n::Format("feedboost.btn", FeedBoostCostRd)), [this] { HandleBoostButton(); },
                       {.icon = "Icons/Inline/red_diamond", .name = "feedBoost"});
}

void FeedPanel::OnEnable() {
    Listen(NetworkEvents::OnBabyFeedQuestResult, &FeedPanel::HandleFeedQuestResult);
    // When an answer is given up as lost, this redraw lets the buttons react again; otherwise they
    // would stay locked.
    Listen(LostAnswers::OnGivenUp, &FeedPanel::Refresh);
    Listen(NetworkEvents::OnBabyStageUpdate, [this](const BabyStageUpdateMessage& update) {
        if (update.mountId != _baby.Id()) return;
        // A new stage has its own quest, so a request made for the last stage must no longer hold
        // the buttons back.
        _request = 0;
        Refresh();
    });
    // Once the mount has grown up there is nothing left to feed, and the panel closes by itself.
    Listen(InventoryController::OnInventoryChanged, [this] { _baby.Mount()->IsBaby() ? Refresh() : Close(); });
    _errorMsgText->Hide();
    Refresh();
}

// A mount without a quest counts as not fed.
bool FeedPanel::IsCompleted() const { return _baby.Mount()->baby_quest && _baby.Mount()->baby_quest->fed; }

void FeedPanel::Refresh() {
    const PlayerMount& mount = *_baby.Mount();
    const std::string stage = BabyStageHelper::StageProgressLabel(mount.stage_index, mount.stage_total);
    _statusText->Set(Literal(IsCompleted() ? L10n::Get("ui.baby.complete") + " " + stage : stage));
    // The claim rate depends only on whether this stage's quest is fed, so feeding changes the
    // figure at the next Refresh.
    const float rate = IsCompleted() ? SessionCaches::BabyClaimRateFed : SessionCaches::BabyClaimRateUnfed;
    _claimRatioText->Set(Literal(L10n::Format("ui.baby.claim_ratio", Filled("{0:0.#}", rate))));
    _useButton->SetLabel(IsCompleted() ? "ui.btn.completed" : "feedquest.btn");
    _useButton->reacts = _boostButton->reacts = !IsCompleted() && !LostAnswers::IsAwaited(_request);
    ShowWanted();
}

// Another stage may ask for something else.
void FeedPanel::ShowWanted() {
    constexpr size_t MostShown = 3;
    // Refresh runs often, and without clearing the row first the icons would pile up.
    _wanted->RemoveAll();
    const auto& quest = _baby.Mount()->baby_quest;
    // The quest is tested before its list is read, so a mount without one simply shows an empty
    // row. Of a longer list only the first three are shown.
    for (size_t i = 0; quest && i < std::min(MostShown, quest->required.size()); ++i)
        _wanted->Layers({.frame = "ui/cell/common", .width = 104, .height = 104})
            .Add<Image>({.at = At::Centre}, StatIconRegistry::Get(quest->required[i]));
}

// ---- requests and their answers

void FeedPanel::HandleUseButton() {
    // The number has to be stored before Refresh, which asks whether it is still awaited and locks
    // both buttons if so.
    _request = LostAnswers::NumberOf([this] { NetworkSender::SendBabyFeedQuest(_baby.Id()); });
    Refresh();
}

void FeedPanel::HandleBoostButton() {
    // Too small a balance is told at once, and nothing is sent. A balance of exactly the cost is
    // enough.
    if (PlayerCurrencyManager::Balance(CurrencyType::red_diamond) < FeedBoostCostRd)
        return ShowFeedbackMessage("msg.baby_boost_not_enough_rd", true);
    _request = LostAnswers::NumberOf([this] { NetworkSender::SendBabyFeedBoost(_baby.Id()); });
    Refresh();
}

// Bag and purse have taken what it cost already.
void FeedPanel::HandleFeedQuestResult(const BabyFeedQuestResultMessage& result) {
    if (result.mountId != _baby.Id()) return;
    // Refresh writes the status text too, so it must come before the success text below, which it
    // would otherwise overwrite.
    Refresh();
    if (result.success) {
        _statusText->Set(Literal(L10n::Get("ui.btn.completed") + "!"));
        return ShowFeedbackMessage(result.boosted ? "msg.baby_boost_ok" : "msg.quest_completed", false);
    }
    Log::Warning("[FeedPanel] " + result.message);
    // The server's reason is shown only for a failed boost that names one. Every other failure
    // gets the general message, and its reason goes to the log alone.
    const bool hasReason = result.boosted && !result.message.empty();
    ShowFeedbackMessage(hasReason ? Label(L10n::GetServerMsg("msg", result.message)) : "msg.feed_quest_fail", true);
}

void FeedPanel::ShowFeedbackMessage(Label message, bool isError) {
    constexpr double Seconds = 4;
    // Text and colour are set before the message is shown; it hides again after four seconds.
    _errorMsgText->Set(std::move(message));
    _errorMsgText->SetColour(isError ? Palette::Error : Palette::DarkGreen);
    _errorMsgText->Show();
    Later("message", Seconds, [this] { _errorMsgText->Hide(); });
}
