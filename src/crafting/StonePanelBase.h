#pragma once
// What the panels of the stone workshop share: the price, the chance, one request at a time, and what came of it. Each
// says what goes in and what is asked of the server.

#include "engine/Widgets.h"
#include "items/FeatureCostUI.h"
#include "items/WorkshopOrders.h"
#include "protocol/Workshops.h"
#include "ui/UIPanelBase.h"

class UIInventoryItem;

class StonePanelBase : public UIPanelBase {
public:
    static constexpr double RequestTimeoutSec = 12;  // without an answer the button comes back

    void OnBuild() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    struct Words {
        const char *op, *title, *action;  // the operation as answers name it, and keys of texts
    };
    explicit StonePanelBase(const Words& words) : _words(words) {}

    virtual void BuildInputs(Box& page) = 0;
    virtual bool HasSelection() const = 0;
    virtual float RatePercent() const { return -1; }  // below 0: none is shown
    virtual std::string RateText() const;             // markup
    virtual int CostGold() const;
    virtual void OnActionClicked() = 0;
    virtual void ClearSelection() = 0;
    virtual void HandleSuccess(const StoneOpResultMessage& result) = 0;
    virtual void HandleFailure(const StoneOpResultMessage&) { ClearSelection(); }

    // What goes into it is gone when it succeeds, whether the panel is still open or not.
    void SendRequest(const std::function<void()>& send, WorkshopOrder order = {});
    // The same once the player has agreed.
    void SendAfterQuestion(Label question, std::function<void()> send, WorkshopOrder order = {});
    void ShowGained(Label title, const std::vector<StoneGain>& stones);  // in place of the last result
    void HideGained() { _result->Hide(); }
    void RefreshAll();
    static void Notify(const std::string& message);

    // A cell that shows what goes in, and lets the player pick it.
    UIInventoryItem& AddPicker(Box& row, const char* name, const std::function<void()>& open);

private:
    void HandleStoneResult(const StoneOpResultMessage& result);
    void Unlock();

    const Words _words;
    bool _inFlight = false;
    Ref<Text> _rateText, _resultTitle;
    Ref<FeatureCostUI> _featureCost;
    Ref<Button> _actionBtn;
    Ref<Element> _result;
    Rows<Ref<UIInventoryItem>> _gained;
};
