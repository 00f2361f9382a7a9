#pragma once
// What the panels of the workshops share: the price, the chance, one request at a time, and what came of it. Each says
// what goes in and what is asked of the server.

#include "engine/Widgets.h"
#include "items/FeatureCostUI.h"
#include "items/WorkshopOrders.h"
#include "ui/UIPanelBase.h"

class ServiceErrorDisplay;
class UIInventoryItem;

class WorkshopPanelBase : public UIPanelBase {
public:
    static constexpr double RequestTimeoutSec = WorkshopOrders::PatienceSeconds;  // then the button comes back

    void OnBuild() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    struct Words {
        const char* panel;                // its name in the log
        const char *op, *title, *action;  // the kind of its orders, and keys of texts
        CurrencyType currency = CurrencyType::gold;
        const char* noAnswer = "Server không trả lời — mở khoá nút.";  // for the log
    };
    explicit WorkshopPanelBase(const Words& words) : _words(words) {}

    virtual void BuildInputs(Box& page) = 0;
    virtual void BuildResult(Box& /*result*/) {}  // what it shows below the things that came out
    virtual bool HasSelection() const = 0;
    virtual int Cost() const = 0;  // below 0: not known yet
    virtual CurrencyType Currency() const { return _words.currency; }
    virtual std::string RateText() const = 0;  // the chance, or what will come of it; markup
    virtual void OnActionClicked() = 0;
    virtual void ClearSelection();  // what was picked, and all that follows from it
    virtual void DropWhatIsGone();  // the bag has changed
    void ClearAnswered();           // a late answer leaves alone what was picked since

    // What goes into it is gone when it succeeds, whether the panel is still open or not.
    void SendRequest(const std::function<void()>& send, WorkshopOrder order = {});
    // The same once the player has agreed.
    void SendAfterQuestion(Label question, std::function<void()> send, WorkshopOrder order = {});
    void Unlock();  // the answer has been dealt with, or none will come
    static std::string Refusal(const std::string& message, const char* otherwise);  // in the server's words, if any
    static void NotifyRefusal(const std::string& message, const char* otherwise);

    // What came of the last request, until another one is begun.
    void ShowGained(Label title, const std::vector<BagEntry>& things);
    void ShowError(const std::string& message, float autoDismissSeconds = 0);  // 0: it stays
    void HideOutcome();
    void RefreshAll();

    // A cell that holds what goes in, and lets the player pick it. The picture says what belongs there.
    UIInventoryItem& AddPicker(Box& row, const char* name, const char* picture, const std::function<void()>& open);
    // A cell may also stand for so many of a kind, in whichever rows of the bag they lie.
    static BagEntry StackOf(std::string_view itemType, int evolved, int quantity = 1);
    static int CountOwned(const BagEntry& stack);  // of that kind; 0 for an empty cell

    const Words _words;

private:
    struct Picker {
        Ref<UIInventoryItem> cell;
        Ref<Image> picture;
    };

    bool _inFlight = false;
    std::vector<Picker> _pickers;
    Ref<Text> _rateText, _resultTitle;
    Ref<FeatureCostUI> _featureCost;
    Ref<Button> _actionBtn;
    Ref<ServiceErrorDisplay> _errorDisplay;
    Ref<Element> _result;
    Rows<Ref<UIInventoryItem>> _gained;
};
