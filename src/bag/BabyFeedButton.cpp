/*
 * Runs a button that shows a young mount's stage and remaining time and opens FeedPanel. OnEnable
 * starts from the time the bag knows, asks the server and starts Count, which lowers the shown
 * time by one each second. Answers come back through HandleBabyStageUpdate to TakeStage, which
 * sets the time anew. Show draws from the mount's record and the counted seconds.
 */
#include "bag/BabyFeedButton.h"

#include "bag/FeedPanel.h"
#include "engine/Button.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "protocol/Breeding.h"
#include "protocol/Mounts.h"
#include "protocol/NetworkEvents.h"
#include "session/NetworkSender.h"
#include "ui/BabyStageHelper.h"
#include "ui/L10n.h"

void BabyFeedButton::OnCreate() {
    _button = node.Get<Box>()->Button({}, [this] { FeedPanel::Setup(*this, _baby); },
                                      {.style = ButtonStyle::Green, .width = Fill, .name = "feed"});
}

void BabyFeedButton::OnEnable() {
    Listen(NetworkEvents::OnBabyStageUpdate, &BabyFeedButton::HandleBabyStageUpdate);
    Listen(NetworkEvents::OnRoomReconnected, [this] { Ask(); });  // the answer may be lost
    TakeStage(_baby.Mount()->countdown_seconds);
    Ask();  // what the bag knows may be old
    Run(Count());
}

void BabyFeedButton::HandleBabyStageUpdate(const BabyStageUpdateMessage& update) {
    // Updates for other mounts arrive here too; those and failed ones must not touch this
    // countdown.
    if (update.mountId != _baby.Id() || !update.success) return;
    TakeStage(update.countdown_seconds);
}

void BabyFeedButton::TakeStage(int secondsRemaining) {
    _secondsRemaining = secondsRemaining;
    // Set here alone and not in Count: when the shown time reaches 0, the button still reacts
    // until an update says that no time is left.
    _hasTime = secondsRemaining > 0;
    const PlayerMount& mount = *_baby.Mount();
    Log::Info(Filled("[FeedButton] id={0} stage={1}/{2} phase={3} seconds={4}", mount.id, mount.stage_index,
                     mount.stage_total, mount.phase, secondsRemaining));
    Show();
}

void BabyFeedButton::Show() {
    const PlayerMount& mount = *_baby.Mount();
    if (!mount.IsBaby()) return _button->Hide();
    const bool isFed = mount.baby_quest && mount.baby_quest->fed;
    if (mount.stage_total <= 0) {
        _button->SetLabel("ui.baby.loading");
    } else {
        const std::string time = " (" + BabyStageHelper::FormatSeconds(_secondsRemaining) + ")";
        const std::string stage = BabyStageHelper::StageProgressLabel(mount.stage_index, mount.stage_total);
        _button->SetLabel(Literal(stage + (isFed ? " " + L10n::Get("ui.baby.complete") : "") + time));
    }
    // Feeding needs all four: a known stage, not fed yet, a phase for feeding, and time left by
    // the last word of the server.
    _button->reacts = mount.stage_total > 0 && !isFed && BabyStageHelper::IsFeedPhase(mount.phase) && _hasTime;
}

// At the end it asks once a second until the stage is another. A grown mount has none.
Task<> BabyFeedButton::Count() {
    while (true) {
        co_await WaitReal(1);
        if (!_baby.Mount()->IsBaby()) co_return _button->Hide();
        // While the stage is unknown it neither counts nor asks; the loop still waits a second
        // before it looks again.
        if (_baby.Mount()->stage_total <= 0) continue;
        if (_secondsRemaining > 0) --_secondsRemaining;
        Show();
        if (_secondsRemaining == 0) Ask();
    }
}

void BabyFeedButton::Ask() const { NetworkSender::SendBabyStageCheckUpdate(_baby.Id()); }
