#pragma once
// What the panels of the stone workshop share beside what all workshops do: one kind of answer, which names the
// operation, and the stones that come of it.

#include "bag/WorkshopPanelBase.h"
#include "protocol/Workshops.h"

class StonePanelBase : public WorkshopPanelBase {
protected:
    using WorkshopPanelBase::WorkshopPanelBase;

    virtual float RatePercent() const { return -1; }  // below 0: none is shown
    virtual void HandleSuccess(const StoneOpResultMessage& result) = 0;
    virtual void HandleFailure(const StoneOpResultMessage&) { ClearSelection(); }

    int Cost() const override;
    std::string RateText() const override;
    void Send(std::function<void()> send, Order order = {});
    void SendAfterQuestion(Label question, std::function<void()> send, Order order = {});
    void ShowStones(const char* title, const std::vector<StoneGain>& stones);

private:
    void HandleStoneResult(const StoneOpResultMessage& result);
};
