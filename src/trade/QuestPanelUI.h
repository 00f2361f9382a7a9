#pragma once
// The day's quests: what is to be done, handed in or changed for another, and the reward for all of them.

#include <set>
#include <string>

#include "engine/Task.h"
#include "engine/Widgets.h"
#include "protocol/Quests.h"
#include "ui/UIPanelBase.h"

class QuestPanelUI : public UIPanelBase {
public:
    static constexpr double AskAgainSeconds = 5;  // for the new day, and ever less often until the server has it

    QuestPanelUI() { closeOnOutsideClick = false; }

    void OnBuild() override;
    void OnEnable() override;
    void OnFrame() override;

    // ---- used nowhere else

    void Toggle() { IsOpen() ? Close() : Open(); }

private:
    struct QuestEntryView {
        Ref<Text> questName, description, progressText;
        Ref<Image> iconDone;
        Ref<Button> depositButton, rerollButton;
    };

    void BuildQuests(Box& box);
    void Bind(QuestEntryView& view, const QuestEntryData& quest);
    void RefreshAll();
    void RefreshClaim();
    void ShowCountdown();
    void HandleStateChanged();

    void OnClaimClicked();
    Task<> Claim();
    void OnStoneHarvestClicked();
    void OpenDepositPicker(const std::string& questId);
    void HandIn(const std::string& questId, const std::string& itemId);

    void OpenRerollConfirm(const std::string& questId);
    void RefreshRerollConfirm();
    void OnRerollConfirmed();

    int64_t _shownCountdown = -1;
    double _asksAgainAt = 0, _patience = AskAgainSeconds;
    bool _stoneHarvestPending = false;
    Busy _isClaiming;
    std::set<std::string> _handedIn;                     // quests that something is on its way for
    std::string _pendingRerollQuestId, _rerollQuestion;  // no id: nothing is asked

    Rows<QuestEntryView> _entries;
    Ref<Text> _resetText, _claimText;
    Ref<Button> _claimButton, _stoneHarvestButton;
};
