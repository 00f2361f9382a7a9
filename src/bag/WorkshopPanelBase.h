#pragma once
// What the panels of the workshops share: the price, the chance, one request at a time, and what came of it. Each says
// what goes in and what is asked of the server.

#include "engine/Widgets.h"
#include "items/FeatureCostUI.h"
#include "items/Orders.h"
#include "session/AnswerTo.h"
#include "ui/UIPanelBase.h"

class ServiceErrorDisplay;
class UIInventoryItem;

class WorkshopPanelBase : public UIPanelBase {
public:
    void OnBuild() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    struct Words {
        const char* panel;                    // its name in the log
        const char *window, *title, *action;  // its window's name, and keys of texts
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

    // One request at a time. What goes into it is gone when it succeeds, whether the panel is still open or not; `take`
    // shows what came of it if it is.
    template <class Panel, class Result>
    void SendRequest(Event<const Result&>& answers, void (Panel::*take)(const Result&), std::function<void()> send,
                     Order order = {}) {
        if (!_inFlight) Run(Exchange(&answers, take, std::move(send), std::move(order)));
    }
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

    void Begin(Order& order);
    void End(bool isAnswered);

    template <class Panel, class Result>
    Task<> Exchange(Event<const Result&>* answers, void (Panel::*take)(const Result&), std::function<void()> send,
                    Order order) {
        std::optional<Result> result;
        {
            const auto hold = _inFlight.Take();
            Begin(order);
            result = co_await AnswerTo(*answers, [send, order] { Orders::Place(send, order); });
        }
        if (result) (static_cast<Panel*>(this)->*take)(*result);
        End(result.has_value());
    }

    Busy _inFlight;
    std::vector<Picker> _pickers;
    Ref<Text> _rateText, _resultTitle;
    Ref<FeatureCostUI> _featureCost;
    Ref<Button> _actionBtn;
    Ref<ServiceErrorDisplay> _errorDisplay;
    Ref<Element> _result;
    Rows<Ref<UIInventoryItem>> _gained;
};
