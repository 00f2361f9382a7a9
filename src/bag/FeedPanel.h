#pragma once
// Feeds a hungry young mount: with what its quest asks for, or for red diamonds. What it gets decides how likely it
// keeps its stat lines.

#include "engine/Widgets.h"
#include "items/BagEntry.h"
#include "protocol/Breeding.h"
#include "ui/PanelForOnce.h"

class FeedPanel : public PanelForOnce {
public:
    static constexpr int FeedBoostCostRd = 5;

    static void Setup(Component& owner, const BagEntry& baby);

    explicit FeedPanel(BagEntry baby) : _baby(std::move(baby)) {}

    void OnBuild() override;
    void OnEnable() override;

private:
    void Refresh();
    void ShowWanted();
    void HandleUseButton();
    void HandleBoostButton();
    void HandleFeedQuestResult(const BabyFeedQuestResultMessage& result);
    void ShowFeedbackMessage(Label message, bool isError);
    bool IsCompleted() const;

    const BagEntry _baby;
    int _request = 0;

    Ref<Box> _wanted;
    Ref<Text> _statusText, _claimRatioText, _errorMsgText;
    Ref<Button> _useButton, _boostButton;
};
