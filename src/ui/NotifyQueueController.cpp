#include "ui/NotifyQueueController.h"

#include "engine/Widgets.h"
#include "protocol/NetworkEvents.h"
#include "ui/CanvasOrder.h"
#include "ui/MainHudElement.h"
#include "ui/SoundManager.h"

// One notice: slides in, stays, fades out and is gone.
class NotifyItemView : public Component {
public:
    explicit NotifyItemView(std::string message) : message(std::move(message)) {}

    const std::string message;

    void OnCreate() override { node.element->opacity = 0; }
    void OnStart() override { Run(Live()); }

private:
    Task<> Live() {
        constexpr float FadeInSeconds = 0.4f, DisplaySeconds = 3.5f, FadeOutSeconds = 1;
        Element& element = *node.element;
        co_await FadeTo(element, 1, FadeInSeconds);
        co_await Wait(DisplaySeconds);
        co_await FadeTo(element, 0, FadeOutSeconds);
        Destroy(node);
    }
};

void NotifyQueueController::OnCreate() {
    Canvas& canvas = node.Add<Canvas>(CanvasOrder::Notices);
    canvas.catches = false;
    Listen(NetworkEvents::OnNotifyReceived, &NotifyQueueController::HandleNotifyReceived);
}

// Where the line ends that is typed over the world; 0 without one.
static float BelowTyping() {
    constexpr float Gap = 16;
    const Input* line = Input::Focused();
    return line ? line->ScreenArea().Bottom() - Canvas::SafeArea().top + Gap : 0;
}

static constexpr float Highest = 96, BelowHud = 540;

// Above it where the HUD has left the screen's corners, otherwise below it: its title and what is in it stay free. In a
// window as tall as the screen they lie right below the title.
static float BesideWindow(const Element& window) {
    constexpr float Notice = 84, Ribbon = 36, RibbonEnd = 72, Gap = 8;
    const Rect area = window.ScreenArea();
    const Insets safe = Canvas::SafeArea();
    const float above = area.y - safe.top - Ribbon - Gap - Notice, below = area.Bottom() - safe.top + Gap;
    if (!MainHudElement::IsHudSeen() && above >= Gap) return std::min(above, Highest);
    const float end = Canvas::ScreenSize().y - safe.top - safe.bottom;
    return below + Notice <= end ? below : area.y - safe.top + RibbonEnd;
}

// Below the HUD's corners, unless a panel is open. One without a window, such as a fight that is watched, has its own
// things up there.
void NotifyQueueController::OnFrame() {
    const UIPanelBase* panel = UIPanelBase::AnyOpen(UIPanelBase::Covers::BagPage);
    const bool isTopFree = !panel && !MainHudElement::IsHudSeen();
    const float top = panel && panel->childPanel ? BesideWindow(*panel->childPanel)
                      : isTopFree                ? Highest
                                                 : std::max(BelowHud, BelowTyping());
    if (top != std::exchange(_top, top)) MoveToSlots();
}

void NotifyQueueController::HandleNotifyReceived(const std::string&, const std::string& message) {
    if (message.empty()) return;
    std::erase_if(_activeItems, [](auto& item) { return !item; });
    for (auto& item : _activeItems)
        if (item->message == message) return;
    while (_activeItems.size() >= MaxNotifications) {
        Destroy(_activeItems.back()->node);
        _activeItems.pop_back();
    }

    constexpr float StartsAbove = 50, Widest = 960;
    Box& toast = node.Get<Canvas>()->Layers(
        {.frame = "ui/toast", .padding = Sides(40, 20), .at = At::Top, .width = Fit, .name = "toast"});
    toast.SetLimits({}, {Widest, 0});
    toast.Text(Literal(message), {.align = Align::Centre, .lines = 4, .name = "notice"});
    toast.offset.y = _top - StartsAbove;
    _activeItems.insert(_activeItems.begin(), toast.node.Add<NotifyItemView>(message));
    MoveToSlots();
    SoundManager::PlaySound("Notice", 1, SoundManager::LoudSfxScale);
}

// Each goes to where it belongs, wherever an earlier move has left it.
void NotifyQueueController::MoveToSlots() {
    constexpr float Spacing = 8, SlideInSeconds = 0.4f, PushSeconds = 0.3f;
    float slot = _top;
    for (auto& item : _activeItems) {
        if (!item) continue;
        Element& element = *item->node.element;
        MoveTo(element, {0, slot}, item == _activeItems.front() ? SlideInSeconds : PushSeconds);
        slot += element.Size().y + Spacing;
    }
}
