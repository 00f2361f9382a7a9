/*
 * Shows the quests held by QuestSession and passes the player's actions on to it. The panel keeps
 * no copy of the quests: a new state arrives through OnStateChanged, and HandleStateChanged draws
 * everything from it. What the panel remembers itself bridges the time until then: which quests
 * have a deposit under way, whether the stone harvest was asked for, and which quest the reroll
 * question is about. OnFrame runs the countdown and asks for the new day once the old one is over.
 */
#include "trade/QuestPanelUI.h"

#include "engine/Clock.h"
#include "items/InventoryController.h"
#include "items/PlayerCurrencyManager.h"
#include "items/QuestSession.h"
#include "items/QuestTextBuilder.h"
#include "session/AnswerTo.h"
#include "ui/Durations.h"
#include "ui/L10n.h"
#include "ui/Notify.h"
#include "ui/PromptManager.h"

void QuestPanelUI::OnBuild() {
    auto& box = Window(*this, "ui.quest.title", {.width = 1000, .name = "questPanel"});
    auto& time = box.Row({.frame = "ui/strip", .gap = 12, .width = Fit});
    time.Image("Icons/Inline/clock");
    _resetText = time.Text({.name = "reset"});
    BuildQuests(box);

    auto& actions = box.Row({.gap = 24});
    _stoneHarvestButton = actions.Button("ui.quest.stone_harvest", [this] { OnStoneHarvestClicked(); },
                                         {.style = ButtonStyle::Blue, .name = "stoneHarvest"});
    _claimButton =
        actions.Button([this] { OnClaimClicked(); },
                       {.frame = "ui/button/gold", .padding = Sides(24, 16), .width = Fill, .name = "claim"});
    _claimText = _claimButton->Text({.size = TextSize::Heading,
                                     .minSize = TextSize::Small,
                                     .bold = true,
                                     .align = Align::Centre,
                                     .markup = true,
                                     .lines = 1});
}

void QuestPanelUI::BuildQuests(Box& box) {
    // Makes the widgets of a row, without any quest in them. The deposit and reroll buttons get
    // their handlers in Bind, since a row may come to show another quest.
    _entries.In(box.List({.name = "quests"}), [](Box& list) {
        auto& row = list.Row({.frame = "ui/page", .padding = Sides(28, 20), .gap = 20, .name = "quest"});
        auto& words = row.Column({.gap = 4, .width = Fill});
        auto& name = words.Text({.bold = true, .markup = true, .name = "questName"});
        auto& description = words.Text({.colour = Palette::Quiet, .markup = true, .name = "questDescription"});
        auto& state = row.Column({.gap = 8, .align = Align::Centre, .width = 240});
        auto& progress = state.Text({.size = TextSize::Heading,
                                     .minSize = TextSize::Small,
                                     .align = Align::Centre,
                                     .lines = 1,
                                     .name = "questProgress"});
        auto& done = state.Image("ui/check", {.name = "done"});
        auto& deposit = state.Button("ui.quest.deposit", {}, {.width = 240});
        auto& reroll = row.Button({}, {.frame = "ui/avatar", .width = 104, .height = 104});
        reroll.Image("Icons/Menu/refresh", {.at = At::Centre});
        return QuestEntryView{name, description, progress, done, deposit, reroll};
    });
}

void QuestPanelUI::OnEnable() {
    Listen(QuestSession::OnStateChanged, &QuestPanelUI::HandleStateChanged);
    // An answer that was given up would leave its deposit button locked, so the marks go first,
    // then the rows are redrawn and the true state is asked for.
    Listen(LostAnswers::OnGivenUp, [this] {
        _handedIn.clear();
        RefreshAll();
        QuestSession::Refresh();
    });
    Listen(L10n::OnLanguageChanged, &QuestPanelUI::RefreshAll);
    // Marks left from the last time the panel was open would lock buttons or bring back an old
    // question.
    _stoneHarvestPending = false;
    _handedIn.clear();
    _pendingRerollQuestId.clear();
    RefreshAll();
    QuestSession::Refresh();
    // The state has just been asked for; if the day is already over, OnFrame waits these seconds
    // before it asks again.
    _asksAgainAt = Clock::RealTime() + AskAgainSeconds;
}

// The new day begins on the server, and its news may take a while or get lost.
void QuestPanelUI::OnFrame() {
    ShowCountdown();
    // While the day lasts, the time is held at 0, so the first request goes out as soon as it
    // ends. Each further wait is twice as long: requests follow after 0, 5, 15 and 35 seconds,
    // until a state with a new day sets both values back.
    if (!QuestSession::IsDayOver()) {
        _asksAgainAt = 0;
        _patience = AskAgainSeconds;
    } else if (Clock::RealTime() >= _asksAgainAt) {
        _asksAgainAt = Clock::RealTime() + _patience;
        _patience *= 2;
        QuestSession::Refresh();
    }
}

void QuestPanelUI::ShowCountdown() {
    const auto seconds = int64_t(QuestSession::SecondsToReset());
    // Called every frame, but the text is written only when the whole second has changed.
    if (seconds == _shownCountdown) return;
    _shownCountdown = seconds;
    _resetText->Set(L10n::Format("ui.quest.reset_in", HoursMinutesSeconds(seconds)));
}

// ---- what there is

void QuestPanelUI::HandleStateChanged() {
    // Any new state ends the waiting, whichever request it answers. The marks must be cleared
    // before RefreshAll, because Bind and RefreshClaim read them to lock the buttons.
    _stoneHarvestPending = false;
    _handedIn.clear();
    RefreshAll();
    RefreshRerollConfirm();
}

void QuestPanelUI::RefreshAll() {
    // No countdown is expected to be -1, so the text is written again even within the same second,
    // as a change of language needs.
    _shownCountdown = -1;
    ShowCountdown();
    _entries.Show(QuestSession::State().quests,
                  [this](QuestEntryView& view, const QuestEntryData& quest) { Bind(view, quest); });
    RefreshClaim();
}

void QuestPanelUI::Bind(QuestEntryView& view, const QuestEntryData& quest) {
    const bool isSubmit = QuestKinds::IsSubmit(quest.kind);
    view.questName->Set(QuestTextBuilder::BuildName(quest));
    view.description->Set(QuestTextBuilder::BuildDescription(quest));
    view.progressText->Set(Literal(Filled("{0}/{1}", quest.progress, quest.target)));
    // A quest to hand things in for shows no "0/10", just its button; from "3/10" on both are
    // there. Once done, the check replaces them.
    view.progressText->Show(!quest.done && (!isSubmit || quest.progress > 0));
    view.iconDone->Show(quest.done);
    view.depositButton->Show(!quest.done && isSubmit);
    view.depositButton->reacts = !_handedIn.contains(quest.id);
    view.depositButton->node.name = "deposit_" + quest.kind;
    view.depositButton->StandFor(quest.id);
    // The handler keeps a copy of the id, not the quest, since the state may be replaced before
    // the press. OpenDepositPicker looks the quest up again.
    view.depositButton->onClick = [this, id = quest.id] { OpenDepositPicker(id); };
    view.rerollButton->Show(!quest.done && QuestSession::State().rerollCost >= 0);  // nobody pays an unknown price
    view.rerollButton->node.name = "reroll_" + quest.kind;
    view.rerollButton->StandFor(quest.id);
    view.rerollButton->onClick = [this, id = quest.id] { OpenRerollConfirm(id); };
}

void QuestPanelUI::RefreshClaim() {
    const QuestStateMessage& state = QuestSession::State();
    _claimText->Set(state.claimed
                        ? L10n::Get("ui.quest.claim_success")
                        : L10n::Format("ui.quest.claim_point", QuestTextBuilder::QuestPointToken(), state.claimPoint));
    const bool isReady = state.claimable || state.claimed;
    _claimButton->SetFace(isReady ? "ui/button/green" : "ui/button/gold");
    _claimText->SetColour(isReady ? Palette::Paper : Palette::DarkWood);
    _claimText->SetShadow(isReady ? Palette::DarkGreen : Clear);

    // A request under way counts as on, so the button locks and changes its label before the
    // server has answered.
    const bool isOn = state.stoneHarvest || _stoneHarvestPending;
    _stoneHarvestButton->Show(state.claimed);
    _stoneHarvestButton->reacts = !isOn;
    _stoneHarvestButton->SetLabel(isOn ? "ui.quest.stone_harvest_on" : "ui.quest.stone_harvest");
}

// ---- what can be done

void QuestPanelUI::OnClaimClicked() {
    if (_isClaiming) return;
    if (QuestSession::State().claimable) return Run(Claim());
    if (QuestSession::State().claimed) return Notify(L10n::Get("msg.quest.already_claimed"), "info");
    Notify(L10n::Format("msg.quest.need_all", QuestSession::DoneCount(), QuestSession::TotalCount()), "info");
}

// The second press of a double tap would be refused, over the reward that has just come.
Task<> QuestPanelUI::Claim() {
    // The hold lasts until the coroutine ends, so OnClaimClicked ignores presses during the
    // request and for the length of a double click after it.
    const auto hold = _isClaiming.Take();
    co_await AnswerTo(NetworkEvents::OnQuestState, QuestSession::Claim);
    co_await WaitReal(Pointer::DoubleClickSeconds);
}

void QuestPanelUI::OnStoneHarvestClicked() {
    if (_stoneHarvestPending || QuestSession::State().stoneHarvest) return;
    _stoneHarvestPending = true;
    RefreshClaim();
    QuestSession::ActivateStoneHarvest();
}

// Money is paid at once, of things the player chooses one.
void QuestPanelUI::OpenDepositPicker(const std::string& questId) {
    const QuestEntryData* quest = QuestSession::GetQuest(questId);
    if (!quest || quest->done) return;
    if (quest->kind == QuestKinds::SUBMIT_CURRENCY) {
        const auto currency = PlayerCurrencyManager::TypeOf(quest->currency);
        // Only the rest is due: with a target of 100 and 40 paid, the purse must hold 60. If it
        // falls short, nothing is sent. A currency that TypeOf doesn't know skips this check and
        // is left to the server.
        if (currency && PlayerCurrencyManager::IsShortOf(*currency, quest->target - quest->progress)) return;
        return HandIn(questId, "");
    }
    // The quest isn't marked as handed in until an item is chosen, so its button stays usable
    // while the player is still looking.
    InventoryController::Instance->ShowInventoryUIOnly(
        {.filter = Filter<QuestSubmitFilter>(*quest),
         .onItemSelected = [this, questId](const BagEntry& item) { HandIn(questId, item.Id()); }});
}

// Until the server has answered, a second press would pay once more.
void QuestPanelUI::HandIn(const std::string& questId, const std::string& itemId) {
    // Marked before Submit, so that a state arriving during the call can clear the mark again; the
    // redraw then locks the button if the mark still stands.
    _handedIn.insert(questId);
    QuestSession::Submit(questId, itemId, 0);
    RefreshAll();
}

// ---- another quest in place of one

void QuestPanelUI::OpenRerollConfirm(const std::string& questId) {
    _pendingRerollQuestId = questId;
    // Without this, asking again for the same quest after a refusal would give the same text, and
    // RefreshRerollConfirm would take it for a question already on show.
    _rerollQuestion.clear();
    RefreshRerollConfirm();
}

// The question follows the quest while it stands: what is done needs no other.
void QuestPanelUI::RefreshRerollConfirm() {
    if (_pendingRerollQuestId.empty()) return;
    const QuestEntryData* quest = QuestSession::GetQuest(_pendingRerollQuestId);
    // The quest may have been finished or exchanged since the question was put; the id goes first,
    // then the prompt.
    if (!quest || quest->done) {
        _pendingRerollQuestId.clear();
        return PromptManager::Withdraw(*this);
    }
    std::string question =
        L10n::Format("ui.quest.reroll_confirm",
                     QuestTextBuilder::CurrencyAmountToken("green_diamond", QuestSession::State().rerollCost));
    if (quest->progress > 0) question += "\n" + L10n::Get("ui.quest.reroll_progress_lost");
    // A state that changes neither the price nor the warning about lost progress leaves the open
    // prompt as it is.
    if (question == _rerollQuestion) return;
    _rerollQuestion = question;
    PromptManager::ShowConfirm(
        *this, "ui.quest.reroll", question, [this] { OnRerollConfirmed(); }, [this] { _pendingRerollQuestId.clear(); },
        "ui.quest.reroll_ok");
}

void QuestPanelUI::OnRerollConfirmed() {
    // The id is taken out before Reroll, so the next state finds no question to renew. The quest
    // is checked once more, as it may have been done in the meantime.
    const std::string questId = std::exchange(_pendingRerollQuestId, {});
    const QuestEntryData* quest = QuestSession::GetQuest(questId);
    if (quest && !quest->done) QuestSession::Reroll(questId);
}
